namespace Pawnhollow.Rules;

/// <summary>What a fight is about. It changes the music, the banner and the end.</summary>
public enum BattleMode
{
    Battle = 0,

    /// <summary>A piece runs away and has to be caught.</summary>
    Hunt = 1,

    Match = 2,
}
