using Pawnhollow.ChessEngine;

namespace Pawnhollow.Tests;

internal static class Positions
{
    /// <summary>A position with castling for both sides, promotions, en passant, pins and checks, all within a few moves.</summary>
    public const string Busy = "r3k2r/p1ppqpb1/bn2pnp1/3PN3/1p2P3/2N2Q1p/PPPBBPPP/R3K2R w KQkq - 0 1";

    public static Board Load(string fen)
    {
        var board = new Board();
        board.LoadPosition(fen);
        return board;
    }

    public static void Play(this Board board, params string[] names)
    {
        foreach (var name in names)
        {
            var move = MoveUtility.MoveFromName(name, board);
            Assert.Contains(move, new MoveGenerator().GenerateMoves(board));
            board.MakeMove(move, inSearch: false);
        }
    }

    /// <summary>Returns the whole state of a position as text, to compare it before and after a test.</summary>
    public static string Describe(this Board board) => string.Join(
        ' ',
        [
            FenUtility.CurrentFen(board), board.CurrentGameState, board.PlyCount, board.Repetitions, board.AllGameMoves.Count,
            board.IsInCheck(), .. board.PieceBitboards.ToArray(), .. board.ColourBitboards.ToArray(),
        ]);
}
