/*
 * Tests how GetResult tells a running game from mate, stalemate and the kinds of draw, first from
 * single positions and then from a played game, since repetition depends on the history of the
 * board.
 */
using Pawnhollow.ChessEngine;

namespace Pawnhollow.Tests;

public sealed class GameResultTests
{
    /// <summary>
    /// The draw starts at a counter of 100, so 99 is still running. Mate comes first: with 100 on
    /// the counter, a mated king still loses.
    /// </summary>
    [Theory]
    [InlineData(GameResult.Running, FenUtility.StartPosition)]
    [InlineData(GameResult.Checkmate, "R5k1/5ppp/8/8/8/8/8/4K3 b - - 0 1")]
    [InlineData(GameResult.Stalemate, "7k/5Q2/6K1/8/8/8/8/8 b - - 0 1")]
    [InlineData(GameResult.InsufficientMaterial, "7k/8/6K1/8/8/8/8/5B2 b - - 0 1")]
    [InlineData(GameResult.Running, "7k/8/6K1/8/8/8/8/R7 w - - 99 80")]
    [InlineData(GameResult.FiftyMoves, "7k/8/6K1/8/8/8/8/1R6 b - - 100 80")]
    [InlineData(GameResult.Checkmate, "R6k/8/6K1/8/8/8/8/8 b - - 100 80")]
    public void GetResult_detects_how_game_ends(GameResult expected, string fen) =>
        Assert.Equal(expected, new MoveGenerator().GetResult(Positions.Load(fen)));

    [Fact]
    public void GetResult_reports_draw_by_threefold_repetition()
    {
        var board = Positions.Load(FenUtility.StartPosition);
        var rules = new MoveGenerator();
        // After these seven moves no position has occurred more than twice. The eighth brings back
        // the start position for the third time, counting the one before the first move.
        board.Play("g1f3", "g8f6", "f3g1", "f6g8", "g1f3", "g8f6", "f3g1");
        Assert.Equal(GameResult.Running, rules.GetResult(board));
        board.Play("f6g8");
        Assert.Equal(GameResult.Repetition, rules.GetResult(board));
    }
}
