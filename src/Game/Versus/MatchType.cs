namespace Pawnhollow;

/// <summary>Who plays in a match: children at the screen, rivals who think, or one of each.</summary>
public enum MatchType
{
    HumanVsHuman,
    HumanVsAI,
    AIVsAI,
}
