namespace Pawnhollow.Rules;

/// <summary>The kind of a battle. It determines the music, the banner and the ending.</summary>
public enum BattleMode
{
    Battle = 0,

    /// <summary>A piece runs away and must be caught.</summary>
    Hunt = 1,

    Match = 2,
}
