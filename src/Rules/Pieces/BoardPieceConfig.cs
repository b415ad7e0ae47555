namespace Pawnhollow.Rules;

/// <summary>What makes a piece a rook or a pawn: its rules, its name, its looks.</summary>
public sealed record BoardPieceConfig
{
    public required string PieceName { get; init; }

    public required string Team { get; init; }

    public BoardPieceType? Type { get; init; } = BoardPieceType.Chess;

    public IReadOnlyList<BoardPieceMoveProvider> MoveProviders { get; init; } = [];

    public IReadOnlyList<BoardPieceMoveProvider> AttackProviders { get; init; } = [];

    public bool Traversable { get; init; }

    public bool Eatable { get; init; } = true;

    /// <summary>Makes the body: the objects below the piece, with its animator and all that it wears.</summary>
    public Func<IEnumerable<GameObject>> Body { get; init; } = () => [];
}
