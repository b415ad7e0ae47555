namespace Pawnhollow;

/// <summary>How a king stands.</summary>
public enum KingState
{
    Safe,
    Check,
    CheckMate,
}
