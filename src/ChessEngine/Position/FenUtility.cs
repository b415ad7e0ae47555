/*
 * Converts positions from FEN text to a PositionInfo and from a Board back to text. Reading starts
 * with the placement, which is checked strictly and throws a FormatException when it is wrong. The
 * later fields never throw: castling rights and the en passant file are compared with the squares
 * already read and dropped if they do not fit, and unreadable counters become 0. Writing walks the
 * board in the same order as the text and appends the fields from the current game state. No state
 * is kept between calls.
 */
using System.Globalization;
using System.Text;

namespace Pawnhollow.ChessEngine;

/// <summary>
/// Reads and writes positions as FEN text: placement, side to move, castling rights, en passant and the two move counters.
/// </summary>
public static class FenUtility
{
    /// <summary>The position in which every game of chess begins.</summary>
    public const string StartPosition = "rnbqkbnr/pppppppp/8/8/8/8/PPPPPPPP/RNBQKBNR w KQkq - 0 1";

    /// <summary>Reads a position. Fields that are missing after the placement are read as none, false or 0.</summary>
    /// <exception cref="FormatException">The placement is not one that a game of chess can have.</exception>
    public static PositionInfo PositionFromFen(string fen)
    {
        // Split returns at least one element, so fields[0] exists even for an empty text, which
        // then fails the rank count.
        var fields = fen.Split(' ');
        var squares = ReadPlacement(fen, fields[0]);
        // Only a lower-case "w" means White; any other text, or a missing field, gives Black the
        // move.
        var whiteToMove = Field(1) == "w";
        return new PositionInfo(
            squares,
            whiteToMove,
            ReadCastlingRights(Field(2), squares),
            ReadEnPassantFile(Field(3), squares, whiteToMove),
            ReadCounter(Field(4)),
            ReadCounter(Field(5)));

        string Field(int index) => index < fields.Length ? fields[index] : "";
    }

    /// <summary>Writes the position of a board. Includes the en passant square only if a pawn can capture there.</summary>
    public static string CurrentFen(Board board)
    {
        var fen = new StringBuilder();
        // FEN starts with rank 8, but index 0 is a1, so ranks run downwards while files run
        // upwards.
        for (var rank = 7; rank >= 0; rank--)
        {
            var empty = 0;
            for (var file = 0; file < 8; file++)
            {
                var piece = board.Square[BoardHelper.IndexFromCoord(file, rank)];
                if (piece == Piece.None)
                {
                    empty++;
                    continue;
                }
                // A run of empty squares is written only when a piece or the end of the rank
                // closes it: a lone white pawn on the e-file gives "4P3".
                if (empty > 0) fen.Append(empty);
                empty = 0;
                var letter = Piece.Letters[Piece.PieceType(piece)];
                fen.Append(Piece.IsWhite(piece) ? char.ToUpperInvariant(letter) : letter);
            }
            if (empty > 0) fen.Append(empty);
            if (rank > 0) fen.Append('/');
        }

        var state = board.CurrentGameState;
        fen.Append(board.IsWhiteToMove ? " w " : " b ");
        if (state.CastlingRights == CastlingRights.None) fen.Append('-');
        if (state.HasKingsideCastleRight(white: true)) fen.Append('K');
        if (state.HasQueensideCastleRight(white: true)) fen.Append('Q');
        if (state.HasKingsideCastleRight(white: false)) fen.Append('k');
        if (state.HasQueensideCastleRight(white: false)) fen.Append('q');
        // The pawn that can be captured belongs to the side not to move, so the square it passed
        // is on rank 6 when White moves, else on rank 3. File 5 with White to move gives 5 * 8 + 4
        // = 44, e6. For file 0 the result is meaningless, and the next line does not use it.
        var passed = BoardHelper.IndexFromCoord(state.EnPassantFile - 1, board.IsWhiteToMove ? 5 : 2);
        fen.Append(' ').Append(state.EnPassantFile > 0 ? BoardHelper.SquareNameFromIndex(passed) : "-");
        // Two plies make one move: ply counts 0 and 1 both give move 1, and 2 gives move 2.
        return fen.Append(CultureInfo.InvariantCulture, $" {state.FiftyMoveCounter} {board.PlyCount / 2 + 1}").ToString();
    }

    private static int[] ReadPlacement(string fen, string placement)
    {
        var ranks = placement.Split('/');
        if (ranks.Length != 8) throw Wrong($"it has {ranks.Length} ranks, expected 8 with \"/\" between them");

        var squares = new int[64];
        for (var row = 0; row < 8; row++)
        {
            var rank = 7 - row;
            var file = 0;
            foreach (var letter in ranks[row])
            {
                if (letter is >= '1' and <= '8')
                {
                    file += letter - '0';
                    continue;
                }
                // The position in Letters is the type number. Unknown characters, including '0'
                // and '9', give -1 and fail the check below.
                var type = Piece.Letters.IndexOf(char.ToLowerInvariant(letter));
                if (type < Piece.Pawn) throw Wrong($"rank {rank + 1} has '{letter}', expected one of pnbrqk, PNBRQK or 1 to 8");
                if (type == Piece.Pawn && rank is 0 or 7) throw Wrong($"rank {rank + 1} has a pawn, expected pawns on ranks 2 to 7");
                // Squares past the h-file are counted but not stored, so the error below can
                // report the real number. Stored, a ninth piece on rank 7 would land on a8.
                if (file < 8) squares[BoardHelper.IndexFromCoord(file, rank)] = Piece.MakePiece(type, char.IsUpper(letter));
                file++;
            }
            if (file != 8) throw Wrong($"rank {rank + 1} has {file} squares, expected 8");
        }

        CheckArmy("white", Piece.White);
        CheckArmy("black", Piece.Black);
        // CheckArmy must run first: it ensures one king for each side, so neither search returns
        // -1, which would be an invalid index into KingMoves.
        var whiteKing = Array.IndexOf(squares, Piece.King | Piece.White);
        var blackKing = Array.IndexOf(squares, Piece.King | Piece.Black);
        if (BitBoardUtility.ContainsSquare(BitBoardUtility.KingMoves[whiteKing], blackKing))
            throw Wrong("the kings stand side by side, expected a square between them");
        return squares;

        void CheckArmy(string side, int colour)
        {
            int Count(int type) => squares.Count(piece => piece == Piece.MakePiece(type, colour));

            if (Count(Piece.King) != 1) throw Wrong($"{side} has {Count(Piece.King)} kings, expected 1");
            // Pieces beyond the starting set must be promoted pawns. Two queens and three knights
            // make 2, which leaves room for at most 6 pawns.
            var promoted = Math.Max(0, Count(Piece.Queen) - 1) + Math.Max(0, Count(Piece.Rook) - 2)
                + Math.Max(0, Count(Piece.Bishop) - 2) + Math.Max(0, Count(Piece.Knight) - 2);
            if (Count(Piece.Pawn) + promoted > 8)
                throw Wrong($"{side} has {Count(Piece.Pawn)} pawns and {promoted} promoted pieces, expected at most 8 together");
        }

        FormatException Wrong(string what) => new($"The placement (first field) of the FEN \"{fen}\" is wrong: {what}.");
    }

    /// <summary>Ignores a castling right unless king and rook are on their start squares. Otherwise castling would create a rook.</summary>
    private static CastlingRights ReadCastlingRights(string field, int[] squares)
    {
        return Right('K', CastlingRights.WhiteKingside, "e1", "h1") | Right('Q', CastlingRights.WhiteQueenside, "e1", "a1")
            | Right('k', CastlingRights.BlackKingside, "e8", "h8") | Right('q', CastlingRights.BlackQueenside, "e8", "a8");

        CastlingRights Right(char letter, CastlingRights right, string king, string rook)
        {
            // The case of the letter selects the colour, as it does in the placement.
            var colour = char.IsUpper(letter) ? Piece.White : Piece.Black;
            var atHome = squares[BoardHelper.SquareIndexFromName(king)] == (Piece.King | colour)
                && squares[BoardHelper.SquareIndexFromName(rook)] == (Piece.Rook | colour);
            return field.Contains(letter) && atHome ? right : CastlingRights.None;
        }
    }

    /// <summary>Returns the file of the en passant field; 0 if there is no pawn on it that can have just moved two squares.</summary>
    private static int ReadEnPassantFile(string field, int[] squares, bool whiteToMove)
    {
        // Only the file letter is read; the rank follows from the side to move. "-" gives 0.
        var file = field.Length > 0 ? BoardHelper.FileNumber(field[0]) : 0;
        if (file == 0) return 0;
        // With White to move, "e6" gives file 5, the black pawn on 36 (e5) and the passed square
        // 44 (e6), which must be empty.
        var pawn = BoardHelper.IndexFromCoord(file - 1, whiteToMove ? 4 : 3);
        var passed = pawn + (whiteToMove ? 8 : -8);
        return squares[pawn] == Piece.MakePiece(Piece.Pawn, !whiteToMove) && squares[passed] == Piece.None ? file : 0;
    }

    /// <summary>
    /// NumberStyles.None accepts digits only, so a sign, a space or a number too large for an int
    /// gives 0.
    /// </summary>
    private static int ReadCounter(string field) =>
        int.TryParse(field, NumberStyles.None, CultureInfo.InvariantCulture, out var count) ? count : 0;
}
