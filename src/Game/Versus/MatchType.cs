namespace Pawnhollow;

/// <summary>Who sits before the game in a match.</summary>
public enum MatchType
{
    HumanVsHuman,
    HumanVsAI,
    AIVsAI,
}
