namespace Pawnhollow.ChessEngine;

/// <summary>A square by file and rank, both from 0; also a step from one square to another.</summary>
public readonly record struct Coord(int FileIndex, int RankIndex)
{
    public Coord(int squareIndex) : this(BoardHelper.FileIndex(squareIndex), BoardHelper.RankIndex(squareIndex))
    {
    }

    public bool IsValidSquare => FileIndex is >= 0 and < 8 && RankIndex is >= 0 and < 8;

    public int SquareIndex => BoardHelper.IndexFromCoord(this);

    public static Coord operator +(Coord a, Coord b) => new(a.FileIndex + b.FileIndex, a.RankIndex + b.RankIndex);

    public static Coord operator -(Coord a, Coord b) => new(a.FileIndex - b.FileIndex, a.RankIndex - b.RankIndex);

    public static Coord operator *(Coord a, int times) => new(a.FileIndex * times, a.RankIndex * times);
}
