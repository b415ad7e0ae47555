using System.Diagnostics;
using Pawnhollow.ChessEngine;

namespace Pawnhollow.Benchmarks;

/// <summary>Speed of the chess engine.</summary>
public static class ChessBenchmarks
{
    [Measured("All 119,060,324 ways to play six moves from the start", 2000)]
    public static double CountMoves()
    {
        var board = Start();
        var watch = Stopwatch.StartNew();
        var count = MoveCounter.Count(board, depth: 6);
        if (count != 119_060_324) throw new InvalidOperationException($"Counted {count} ways to play");
        return watch.Elapsed.TotalMilliseconds;
    }

    [Measured("Looking six moves ahead from the start", 500)]
    public static double Search()
    {
        var searcher = new Searcher(Start(), new SearchSettings { FixedSearchDepth = 6 });
        var watch = Stopwatch.StartNew();
        var search = searcher.Search();
        SpinWait.SpinUntil(() => search.IsCompleted);
        return watch.Elapsed.TotalMilliseconds;
    }

    [Measured("Stopping a search", 20)]
    public static double Stop()
    {
        var searcher = new Searcher(Start(), new SearchSettings());
        var search = searcher.Search();
        Thread.Sleep(100);
        var watch = Stopwatch.StartNew();
        searcher.EndSearch();
        SpinWait.SpinUntil(() => search.IsCompleted);
        return watch.Elapsed.TotalMilliseconds;
    }

    private static ChessEngine.Board Start()
    {
        var board = new ChessEngine.Board();
        board.LoadPosition(FenUtility.StartPosition);
        return board;
    }
}
