namespace Pawnhollow.Rules;

/// <summary>How a king stands.</summary>
public enum KingState
{
    Safe,
    Check,
    CheckMate,
}
