using System.Numerics;

namespace Pawnhollow;

/// <summary>Marks the child's own piece and remembers where it last stood in safety.</summary>
[Stored("BoardPiecePlayer")]
public sealed class BoardPiecePlayer : Component
{
    private readonly Handlers<BoardPiecePlayer> validatedPositionChanged = new();

    [Self] public BoardPiece BoardPiece { get; private set; } = null!;

    public event Action<BoardPiecePlayer> ValidatedPositionChanged
    {
        add => validatedPositionChanged.Add(value);
        remove => validatedPositionChanged.Remove(value);
    }

    [Stored("validatedPosition")]
    public Vector2 ValidatedPosition
    {
        get;
        set
        {
            var moved = Vector2.DistanceSquared(field, value) >= 1e-10f;
            field = value;
            if (moved) validatedPositionChanged.Raise(this);
        }
    }

    [Stored("originalPosition")] public Vector2 OriginalPosition { get; set; }

    [Stored("originalPositionInitialized")] public bool OriginalPositionInitialized { get; set; }
}
