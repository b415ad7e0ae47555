namespace Pawnhollow.Shelf;

/// <summary>What the first games kept of a child beside what all games of their kind did.</summary>
[Stored("ChessProfileUserData")]
public sealed record ChessProfileUserData
{
    [Stored("assistModeActivated")] public bool AssistModeActivated { get; set; }
}
