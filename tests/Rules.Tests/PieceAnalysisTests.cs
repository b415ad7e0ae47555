namespace Pawnhollow.Tests;

public sealed class PieceAnalysisTests
{
    /// <summary>The state of the player's king, and the cells on which its team can end a check, marked "*".</summary>
    [Theory]
    [InlineData("K..r/..../....", KingState.Check, "K..r/**../....")]
    [InlineData("K..r/R.../...R", KingState.Check, "K..*/R*../...R")]
    [InlineData("K.b./..../.kr.", KingState.Safe, "")]
    [InlineData("K..q/..../...r", KingState.Check, "K..q/**../...r")]
    [InlineData("K..r/...r/....", KingState.CheckMate, "")]
    [InlineData("K..r/P..r/P...", KingState.CheckMate, "")]
    [InlineData("..../.p../K.../....", KingState.Check, "..../**../K*../**..")]
    public void PieceAnalysis_finds_check_and_moves_that_end_it(string drawing, KingState expected, string saved)
    {
        var board = Drawing.Read(drawing, pawnsMoved: true);
        var state = PieceAnalysis.ComputePieceState(board.GetKing(ChessPieces.BlackTeam)!, board);
        Assert.Equal(expected, state.State);
        Assert.Equal(expected != KingState.Safe, state.Hunters.Count > 0);
        if (saved.Length > 0) Assert.Equal(saved, Drawing.Mark(drawing, state.Savers.Values.SelectMany(cells => cells)));
        else Assert.Empty(state.Savers);
        Assert.Equal(drawing, Drawing.Draw(board, drawing));
    }

    [Fact]
    public void Pinned_piece_can_move_only_along_line_of_pin()
    {
        const string drawing = "K.R.r/....b/....n";
        var board = Drawing.Read(drawing);
        var rook = board.Pieces.First(piece => piece.PieceName == "r");
        var state = PieceAnalysis.ComputePieceState(rook, board, board.GetKing(ChessPieces.BlackTeam));
        Assert.Equal("K*R**/....b/....n", Drawing.Mark(drawing, state.AvailableMoves));
        Assert.Equal("r", Assert.Single(state.Preys).PieceName);
        Assert.Equal(new Cell(4, 2), Assert.Single(state.SafeMoves, cell => cell.X == 4));
    }
}
