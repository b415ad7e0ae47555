namespace Pawnhollow.Rules;

/// <summary>A piece as the movement rules see it: one that stands on a board, or a copy with which moves are tried out.</summary>
public interface IBoardPiece
{
    BoardPieceType? Type { get; }

    /// <summary>Chess pieces have one letter: k, q, r, b, n, p.</summary>
    string PieceName { get; }

    /// <summary>Pieces of one team never take each other.</summary>
    string Team { get; }

    Cell Cell { get; }

    /// <summary>Others can stop on its cell.</summary>
    bool Walkable { get; }

    bool Eatable { get; }

    bool HasMoved { get; }
}
