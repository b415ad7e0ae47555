namespace Pawnhollow.ChessEngine;

/// <summary>Pieces as numbers: the type in the lower three bits, the colour in the fourth. 0 is an empty square.</summary>
public static class Piece
{
    public const int None = 0;
    public const int Pawn = 1;
    public const int Knight = 2;
    public const int Bishop = 3;
    public const int Rook = 4;
    public const int Queen = 5;
    public const int King = 6;

    public const int White = 0;
    public const int Black = 8;

    /// <summary>Size of a table with an entry for each piece: the highest piece number plus one.</summary>
    internal const int TableSize = 15;

    /// <summary>The letters of the piece types, indexed by type.</summary>
    internal const string Letters = " pnbrqk";

    public static int MakePiece(int pieceType, int pieceColour) => pieceType | pieceColour;

    public static int MakePiece(int pieceType, bool pieceIsWhite) => MakePiece(pieceType, pieceIsWhite ? White : Black);

    public static int PieceType(int piece) => piece & 7;

    /// <summary>The lower-case letter of the piece type, such as "k"; a space for an empty square.</summary>
    public static string Letter(int piece) => Letters[PieceType(piece)].ToString();

    public static bool IsWhite(int piece) => IsColour(piece, White);

    public static bool IsColour(int piece, int colour) => piece != None && (piece & Black) == colour;

    /// <summary>Index of the piece's colour in tables with one entry for each side.</summary>
    internal static int ColourIndex(int piece) => piece >> 3;
}
