namespace Pawnhollow.Rules;

/// <summary>The kind of a battle. It determines the music, the title on the banner and the celebration.</summary>
public enum BattleMode
{
    Battle = 0,

    /// <summary>A piece runs away and must be captured.</summary>
    Hunt = 1,

    Match = 2,
}
