using System.Numerics;

namespace Pawnhollow;

/// <summary>Marks an enemy that roams the world and remembers where it stood after its last turn.</summary>
[Stored("BoardPieceEnemy")]
public sealed class BoardPieceEnemy : Component
{
    [Self] public BoardPiece BoardPiece { get; private set; } = null!;

    [Stored("validatedPosition")] public Vector2 ValidatedPosition { get; set; }

    [Stored("originalPosition")] public Vector2 OriginalPosition { get; set; }

    [Stored("originalPositionInitialized")] public bool OriginalPositionInitialized { get; set; }
}
