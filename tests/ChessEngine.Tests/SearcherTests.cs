/*
 * Tests the searcher as a game uses it: started, ended early or cancelled, reused for the next
 * move, and trusted to leave the board unchanged. A searcher works on the board it was given, so
 * the tests await the search before they read or change that board. Other tests measure memory,
 * and check play around repetition, the fifty-move rule and whole games.
 */
using Pawnhollow.ChessEngine;

namespace Pawnhollow.Tests;

[Collection(NonParallelCollection.Name)]
public sealed class SearcherTests
{
    /// <summary>
    /// Without a fixed depth a search goes on until EndSearch or cancellation stops it. Tests that
    /// need it to end by itself add a FixedSearchDepth.
    /// </summary>
    private static readonly SearchSettings Endless = new();

    [Fact]
    public async Task EndSearch_returns_legal_move_and_restores_board()
    {
        var board = Positions.Load(Positions.Busy);
        board.Play("e1g1", "e8g8");
        var before = board.Describe();
        var searcher = new Searcher(board, Endless);
        // The waits grow from 10 to 80 milliseconds, so the searches are interrupted at different
        // points, and one searcher must survive all 15 of them.
        for (var i = 0; i < 15; i++)
        {
            var search = searcher.Search();
            Thread.Sleep(10 + 5 * i);
            Assert.False(search.IsCompleted);

            searcher.EndSearch();
            var move = await search;
            Assert.Equal(before, board.Describe());
            Assert.Contains(move, new MoveGenerator().GenerateMoves(board));
        }
    }

    [Fact]
    public async Task Cancelled_search_ends_and_restores_board()
    {
        var board = Positions.Load(Positions.Busy);
        var searcher = new Searcher(board, Endless);
        // A token that is cancelled beforehand gives the null move, so a caller must check for it
        // before playing the result.
        Assert.True((await searcher.Search(new CancellationToken(canceled: true))).IsNull);

        using var match = new CancellationTokenSource();
        var search = searcher.Search(match.Token);
        Thread.Sleep(50);
        Assert.False(search.IsCompleted);
        match.Cancel();
        // Only the end of the search matters here, not its move. The time limit turns a search
        // that ignores the token into a failure instead of a test that hangs.
        await search.WaitAsync(TimeSpan.FromMinutes(1));
        Assert.Equal(Positions.Load(Positions.Busy).Describe(), board.Describe());

        // The end of the last search must not disturb the next one.
        Assert.False((await MatchRunner.FindMove(searcher, milliseconds: 20)).IsNull);
    }

    [Fact]
    public async Task Search_allocates_no_memory_per_position()
    {
        var searcher = new Searcher(Positions.Load(Positions.Busy), new SearchSettings { FixedSearchDepth = 5 });
        // The first search allocates its buffers.
        await searcher.Search(new CancellationToken(canceled: true));
        // The counter covers only the current thread, and the test may continue on another thread
        // after an await. So it is read after the await, and SearchInLine does the work on this
        // thread.
        var before = GC.GetAllocatedBytesForCurrentThread();
        searcher.SearchInLine();
        var allocated = GC.GetAllocatedBytesForCurrentThread() - before;
        Assert.True(searcher.Diagnostics.PositionsEvaluated > 50_000);
        // The limit is less than one byte per position. Even one small object for each position
        // would exceed it many times over, while a few fixed allocations fit.
        Assert.True(allocated < searcher.Diagnostics.PositionsEvaluated, $"{allocated} bytes for {searcher.Diagnostics}");
    }

    [Fact]
    public async Task Search_with_depth_0_returns_random_legal_move()
    {
        var board = Positions.Load(Positions.Busy);
        var searcher = new Searcher(board, new SearchSettings { FixedSearchDepth = 0 }, new Random(1));
        var moves = new HashSet<Move>();
        for (var i = 0; i < 100; i++) moves.Add(await searcher.Search());
        // The legal moves are the allowed set, and each move found must be in it. More than 20
        // different moves in 100 searches show that the choice varies.
        Assert.Subset(new MoveGenerator().GenerateMoves(board).ToHashSet(), moves);
        Assert.True(moves.Count > 20);
    }

    [Theory]
    [InlineData("mated", "R5k1/5ppp/8/8/8/8/8/4K3 b - - 0 1")]
    [InlineData("stalemate", "7k/5Q2/6K1/8/8/8/8/8 b - - 0 1")]
    public async Task Search_returns_null_move_if_there_is_no_legal_move(string end, string fen)
    {
        var board = Positions.Load(FenUtility.StartPosition);
        var searcher = new Searcher(board, Endless with { FixedSearchDepth = 3 });
        // This first search leaves a real move behind in the searcher. The next one must return
        // the null move and not that old result.
        Assert.False((await searcher.Search()).IsNull);
        board.LoadPosition(fen);
        Assert.True((await searcher.Search()).IsNull, end);
    }

    [Fact]
    public async Task Losing_side_repeats_position_to_draw()
    {
        var board = Positions.Load("7k/8/8/8/7r/8/8/K7 w - - 0 1");
        // These moves bring the first position back once. Playing a1b1 again then repeats the
        // position after the first move.
        board.Play("a1b1", "h8g8", "b1a1", "g8h8");
        var searcher = new Searcher(board, Endless with { FixedSearchDepth = 4 });
        Assert.Equal("a1b1", (await searcher.Search()).ToString());
        // White has a bare king against a rook, so 0 can only mean a draw. The search thus already
        // counts this second occurrence as one, although GetResult waits for the third.
        Assert.Equal(0, searcher.Diagnostics.Eval);
    }

    [Fact]
    public async Task Winning_side_avoids_repetition()
    {
        var board = Positions.Load("6n1/8/8/4k3/8/8/8/RR2K3 w - - 0 1");
        var searcher = new Searcher(board, Endless with { FixedSearchDepth = 1 });
        var first = await searcher.Search();
        // White plays the move and takes it back while the knight goes out and returns, so the
        // first position stands again. Playing the same move once more would repeat a position and
        // give away the win.
        board.Play(first.ToString(), "g8h6", new Move(first.TargetSquare, first.StartSquare).ToString(), "h6g8");
        Assert.Equal(1, board.Repetitions);
        Assert.NotEqual(first, await searcher.Search());
    }

    [Fact]
    public async Task Winning_side_moves_pawn_to_avoid_fifty_move_draw()
    {
        var searcher = new Searcher(Positions.Load("7k/8/8/8/8/8/P6R/K7 b - - 98 80"), Endless with { FixedSearchDepth = 4 });
        await searcher.Search();
        // Black is to move and the score is from its side, so a lost position is negative. After
        // black's move the counter is 99, and the search must see that a white pawn move resets
        // it; otherwise the score would be near 0.
        Assert.True(searcher.Diagnostics.Eval < -400);

        searcher = new Searcher(Positions.Load("6k1/8/8/8/8/8/P6R/K7 w - - 99 81"), Endless with { FixedSearchDepth = 4 });
        // Any move of the king or rook would bring the counter to 100 and draw. Both a2a3 and a2a4
        // are accepted.
        Assert.StartsWith("a2", (await searcher.Search()).ToString());
    }

    /// <summary>
    /// The mating move itself brings the counter to 100. Mate goes before the draw, so the search
    /// must score it as mate, for either colour.
    /// </summary>
    [Theory]
    [InlineData("7k/8/6K1/8/8/8/8/R7 w - - 99 80", "a1a8")]
    [InlineData("8/8/8/8/8/6k1/r7/7K b - - 99 80", "a2a1")]
    public async Task Search_finds_mate_on_last_move_before_fifty_move_draw(string fen, string mate)
    {
        var searcher = new Searcher(Positions.Load(fen), Endless with { FixedSearchDepth = 4 });
        Assert.Equal(mate, (await searcher.Search()).ToString());
        Assert.True(Searcher.IsMateScore(searcher.Diagnostics.Eval));
    }

    /// <summary>
    /// A searcher is created in the middle of a frame, so that must be cheap. The memory for a strong player is allocated by its first
    /// search, on another thread.
    /// </summary>
    [Fact]
    public void Searcher_allocates_little_until_deep_search()
    {
        var board = Positions.Load(FenUtility.StartPosition);
        var before = GC.GetAllocatedBytesForCurrentThread();
        _ = new Searcher(board, Endless);
        Assert.InRange(GC.GetAllocatedBytesForCurrentThread() - before, 0, 100_000);

        before = GC.GetAllocatedBytesForCurrentThread();
        // SearchInLine keeps the allocations on this thread, where the counter sees them. A
        // shallow search must stay below 2 MB, buffers included.
        new Searcher(board, Endless with { FixedSearchDepth = 3 }).SearchInLine();
        Assert.InRange(GC.GetAllocatedBytesForCurrentThread() - before, 0, 2_000_000);
    }

    [Fact]
    public async Task Searcher_plays_whole_games_with_legal_moves()
    {
        // The game number is also the seed for the opening, so a given number always starts from
        // the same one. The checks for legal moves and an unchanged board are in MatchRunner.Play.
        for (var game = 0; game < (LongTests.IsWanted ? 100 : 4); game++) await MatchRunner.Play(Endless, game, millisecondsPerMove: 2);
    }

    [Fact]
    public async Task Search_returns_move_after_long_game_of_repetitions()
    {
        var board = Positions.Load("8/8/8/1p1k4/1P1P4/3K4/8/8 w - - 0 1");
        // This makes 240 half-moves, far beyond both the third repetition and the fifty-move
        // limit. Play checks only that moves are legal, not whether the game is over, so it can go
        // on.
        for (var i = 0; i < 60; i++) board.Play("d3e3", "d5e6", "e3d3", "e6d5");
        var searcher = new Searcher(board, Endless);
        // Every line near this position counts as a draw, yet the search must still return a move
        // instead of the null move.
        Assert.False((await MatchRunner.FindMove(searcher, milliseconds: 200)).IsNull);
    }
}
