namespace Pawnhollow.Rules;

/// <summary>Defines a kind of piece, such as a rook or a pawn: its movement rules, name and body.</summary>
public sealed record BoardPieceConfig
{
    public required string PieceName { get; init; }

    public required string Team { get; init; }

    public BoardPieceType? Type { get; init; } = BoardPieceType.Chess;

    public IReadOnlyList<BoardPieceMoveProvider> MoveProviders { get; init; } = [];

    public IReadOnlyList<BoardPieceMoveProvider> AttackProviders { get; init; } = [];

    public bool Traversable { get; init; }

    public bool Eatable { get; init; } = true;

    /// <summary>Creates the game objects below the piece, with its animator and outfit.</summary>
    public Func<IEnumerable<GameObject>> Body { get; init; } = () => [];
}
