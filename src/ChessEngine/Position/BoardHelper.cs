namespace Pawnhollow.ChessEngine;

/// <summary>Converts between the three notations of a square: index (a1 is 0, b1 is 1, h8 is 63), file and rank, and name.</summary>
public static class BoardHelper
{
    private const string Files = "abcdefgh";
    private const string Ranks = "12345678";

    internal static readonly Coord[] RookDirections = [new(-1, 0), new(1, 0), new(0, 1), new(0, -1)];
    internal static readonly Coord[] BishopDirections = [new(-1, 1), new(1, 1), new(1, -1), new(-1, -1)];

    public static int RankIndex(int squareIndex) => squareIndex >> 3;

    public static int FileIndex(int squareIndex) => squareIndex & 7;

    public static int IndexFromCoord(int fileIndex, int rankIndex) => rankIndex * 8 + fileIndex;

    public static int IndexFromCoord(Coord coord) => IndexFromCoord(coord.FileIndex, coord.RankIndex);

    public static Coord CoordFromIndex(int squareIndex) => new(squareIndex);

    public static string SquareNameFromIndex(int squareIndex) => $"{Files[FileIndex(squareIndex)]}{Ranks[RankIndex(squareIndex)]}";

    public static int SquareIndexFromName(ReadOnlySpan<char> name) => IndexFromCoord(Files.IndexOf(name[0]), Ranks.IndexOf(name[1]));

    /// <summary>1 to 8 for the letter of a file, 0 for any other character.</summary>
    internal static int FileNumber(char letter) => Files.IndexOf(letter) + 1;
}
