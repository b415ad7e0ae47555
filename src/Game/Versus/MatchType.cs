namespace Pawnhollow;

/// <summary>The kinds of players in a match.</summary>
public enum MatchType
{
    HumanVsHuman,
    HumanVsAI,
    AIVsAI,
}
