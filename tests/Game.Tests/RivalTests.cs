using Pawnhollow.ChessEngine;
using Pawnhollow.Content;

namespace Pawnhollow.Tests;

public sealed class RivalTests : IDisposable
{
    private readonly TestGame game = new(AllContent.Install);
    private readonly ChessEngine.Board board = new();

    public void Dispose() => game.Dispose();

    [Fact]
    public void Rivals_play_only_legal_moves()
    {
        foreach (var rival in game.Game.Content.All<Item>().OfType<Challenger>().ToArray())
        {
            board.LoadPosition(FenUtility.StartPosition);
            var player = game.Add(rival.PlayerController());
            game.RunOnMainThread(() => player.Initialize(board, Piece.White));
            for (var move = 0; move < 12; move++)
            {
                var chosen = game.RunToEnd(() => player.Move(board));
                Assert.Contains(chosen, new MoveGenerator().GenerateMoves(board));
                board.MakeMove(chosen, inSearch: false);
            }
        }
        game.ExpectNoFailures();
    }

    /// <summary>Every book contains the start position, but later in the game the book is not used any more.</summary>
    [Theory]
    [InlineData(9, true)]
    [InlineData(10, false)]
    public void AIPlayerController_uses_opening_book_before_move_ten(int fullMoves, bool isKnown)
    {
        board.LoadPosition(FenUtility.StartPosition.Replace("0 1", $"0 {fullMoves}", StringComparison.Ordinal));
        var player = Think(new AISettings { Book = "chess/openings", SearchTimeMillis = 300 });
        Task<Move> move = null!;
        game.RunOnMainThread(() => move = player.Move(board));
        Assert.Equal(isKnown, move.IsCompleted);
        game.WaitForExternal(() => move.IsCompleted);
    }

    [Fact]
    public void AIPlayerController_stops_thinking_after_time_or_match()
    {
        board.LoadPosition(FenUtility.StartPosition);
        var before = FenUtility.CurrentFen(board);
        var player = Think(new AISettings { SearchTimeMillis = 1000 });
        var start = game.Game.Clock.RealTime;
        Assert.Contains(game.RunToEnd(() => player.Move(board)), new MoveGenerator().GenerateMoves(board));
        Assert.True(game.Game.Clock.RealTime - start >= 1);

        var match = game.Add(new Match());
        game.RunOnMainThread(() => match.Run(() => player.Move(board)).Stop());
        // The search ends with a delay, because its thread has a low priority.
        game.WaitForExternal(() => player.StopSearch().IsCompleted);
        Assert.Equal(before, FenUtility.CurrentFen(board));
        game.ExpectNoFailures();
    }

    private AIPlayerController Think(AISettings settings)
    {
        var player = game.Add(new AIPlayerController(settings));
        game.RunOnMainThread(() => player.Initialize(board, Piece.White));
        return player;
    }

    private sealed class Match : Component;
}
