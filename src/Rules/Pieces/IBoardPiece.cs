namespace Pawnhollow.Rules;

/// <summary>A piece for the movement rules: a real <see cref="BoardPiece"/>, or a copy with which moves are tried out.</summary>
public interface IBoardPiece
{
    BoardPieceType? Type { get; }

    /// <summary>One letter for chess pieces: k, q, r, b, n, p.</summary>
    string PieceName { get; }

    /// <summary>Pieces of the same team never capture each other.</summary>
    string Team { get; }

    Cell Cell { get; }

    /// <summary>Whether other pieces can stop on its cell.</summary>
    bool Walkable { get; }

    /// <summary>Whether pieces of other teams can capture it.</summary>
    bool Eatable { get; }

    bool HasMoved { get; }
}
