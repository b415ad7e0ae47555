/*
 * Tests how FEN text becomes a board and is written back, and how move names turn into moves.
 * Positions.Load sets up a board and Play adds moves after checking that they are legal. The
 * results are compared as text: CurrentFen shows what a FEN holds, while Describe also covers
 * bitboards, ply count and history. Invalid FENs are loaded over a game in progress, because a
 * failed LoadPosition must leave that game as it was.
 */
using Pawnhollow.ChessEngine;

namespace Pawnhollow.Tests;

public sealed class FenTests
{
    /// <summary>
    /// Null means that the FEN must come back unchanged. The other cases show what loading
    /// normalises: castling rights without a rook and en passant squares that no pawn can use
    /// become "-", and a counter that is missing or not a number becomes 0, so "soon 12" turns into
    /// "0 12".
    /// </summary>
    [Theory]
    [InlineData(FenUtility.StartPosition, null)]
    [InlineData("r3k2r/8/8/8/8/8/8/R3K2R b Kq - 37 81", null)]
    [InlineData("4k3/8/8/2pP4/8/8/8/4K3 w - c6 0 2", null)]
    [InlineData("4k3/8/8/K1pP3r/8/8/8/8 w - c6 0 2", "4k3/8/8/K1pP3r/8/8/8/8 w - - 0 2")] // Capturing would open the rank of the king.
    [InlineData("4k3/8/8/8/8/8/8/4K3 w KQkq e6 0 1", "4k3/8/8/8/8/8/8/4K3 w - - 0 1")] // No rook to castle with, no pawn to capture.
    [InlineData("4k3/8/8/8/8/8/8/4K2R w K -", "4k3/8/8/8/8/8/8/4K2R w K - 0 0")]
    [InlineData("4k3/8/8/8/8/8/8/4K2R w K - soon 12", "4k3/8/8/8/8/8/8/4K2R w K - 0 12")]
    public void Fen_is_loaded_and_written_back(string fen, string? expected) =>
        Assert.Equal(expected ?? fen, FenUtility.CurrentFen(Positions.Load(fen)));

    [Fact]
    public void Fen_has_en_passant_square_only_if_pawn_can_capture()
    {
        var board = Positions.Load(FenUtility.StartPosition);
        board.Play("e2e4");
        // No black pawn stands on d4 or f4, so the double step leaves "-" instead of e3.
        Assert.Equal("rnbqkbnr/pppppppp/8/8/4P3/8/PPPP1PPP/RNBQKBNR b KQkq - 0 1", FenUtility.CurrentFen(board));
        // Now the white pawn on e5 stands beside d5 and can capture in passing, so the FEN names
        // d6.
        board.Play("a7a6", "e4e5", "d7d5");
        Assert.Equal("rnbqkbnr/1pp1pppp/p7/3pP3/8/8/PPPP1PPP/RNBQKBNR w KQkq d6 0 3", FenUtility.CurrentFen(board));
    }

    /// <summary>
    /// The expected text is only a part of the message. With eight pawns and two queens, one queen
    /// must be promoted, and 8 + 1 exceeds 8. In the last case the rook on e1 attacks the king on
    /// e8 although white is to move.
    /// </summary>
    [Theory]
    [InlineData("", "placement (first field) of the FEN \"\" is wrong: it has 1 ranks, expected 8")]
    [InlineData("4k3/8/8/8/8/8/4K3 w - - 0 1", "7 ranks, expected 8")]
    [InlineData("4k3/8/8/9/8/8/8/4K3 w - - 0 1", "rank 5 has '9', expected one of pnbrqk, PNBRQK or 1 to 8")]
    [InlineData("4k3/8/8/8/4x3/8/8/4K3 w - - 0 1", "rank 4 has 'x', expected one of pnbrqk, PNBRQK or 1 to 8")]
    [InlineData("4k3/8/7/8/8/8/8/4K3 w - - 0 1", "rank 6 has 7 squares, expected 8")]
    [InlineData("4k3/8/8/8/8/8/7PP/4K3 w - - 0 1", "rank 2 has 9 squares, expected 8")]
    [InlineData("4k3/8/8/8/8/8/8/4K2P w - - 0 1", "rank 1 has a pawn, expected pawns on ranks 2 to 7")]
    [InlineData("4k3/8/8/8/8/8/8/8 w - - 0 1", "white has 0 kings, expected 1")]
    [InlineData("4k2k/8/8/8/8/8/8/4K3 w - - 0 1", "black has 2 kings, expected 1")]
    [InlineData("4k3/8/8/8/8/8/PPPPPPPP/QQ2K3 w - - 0 1", "white has 8 pawns and 1 promoted pieces, expected at most 8 together")]
    [InlineData("8/8/8/3k4/4K3/8/8/8 w - - 0 1", "the kings stand side by side, expected a square between them")]
    [InlineData("4k3/8/8/8/8/8/8/4RK2 w - - 0 1", "side to move (second field)")]
    public void LoadPosition_rejects_invalid_fen_and_keeps_board(string fen, string expected)
    {
        var board = Positions.Load(Positions.Busy);
        // Castling gives the board a history and changed rights, so even a partly loaded position
        // would show in Describe.
        board.Play("e1g1");
        var before = board.Describe();

        Assert.Contains(expected, Assert.Throws<FormatException>(() => board.LoadPosition(fen)).Message);
        Assert.Equal(before, board.Describe());
    }

    [Theory]
    [InlineData("e1g1", MoveFlag.Castle)]
    [InlineData("e1f1", MoveFlag.None)]
    [InlineData("a2a4", MoveFlag.PawnTwoUp)]
    [InlineData("a2a3", MoveFlag.None)]
    [InlineData("e5d6", MoveFlag.EnPassantCapture)]
    [InlineData("b7b8q", MoveFlag.PromoteToQueen)]
    [InlineData("b7b8=q", MoveFlag.PromoteToQueen)]
    [InlineData("b7c8=n", MoveFlag.PromoteToKnight)]
    [InlineData("b7b8=r", MoveFlag.PromoteToRook)]
    [InlineData("b7b8=b", MoveFlag.PromoteToBishop)]
    [InlineData("b7b8Q", MoveFlag.None)]
    public void MoveFromName_parses_move_and_its_flag(string name, MoveFlag expected)
    {
        var move = MoveUtility.MoveFromName(name, Positions.Load("2n1k3/1P6/8/3pP3/8/8/P7/4K2R w K d6 0 2"));
        Assert.Equal(expected, move.MoveFlag);
        // ToString writes promotions with "=", so "b7b8q" is expected back as "b7b8=q". The name
        // with a capital Q gets no promotion flag, and its text is not compared.
        if (expected != MoveFlag.None || !name.EndsWith('Q')) Assert.Equal(name.Replace("8q", "8=q"), move.ToString());
    }
}
