namespace Pawnhollow.Shelf;

/// <summary>Chess-specific data in a legacy profile.</summary>
[Stored("ChessProfileUserData")]
public sealed record ChessProfileUserData
{
    [Stored("assistModeActivated")] public bool AssistModeActivated { get; set; }
}
