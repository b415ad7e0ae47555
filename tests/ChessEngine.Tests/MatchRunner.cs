using Pawnhollow.ChessEngine;

namespace Pawnhollow.Tests;

/// <summary>Lets two settings of the engine play a match against each other, so many games at a time.</summary>
internal static class MatchRunner
{
    private const int LongestGame = 400;

    /// <summary>Plays each opening twice, with changed colours, and tells the points of the first player: 1 for a win, half for a draw.</summary>
    public static async Task<double> Play(SearchSettings first, SearchSettings second, int games, int millisecondsPerMove, int atOnce = 4)
    {
        var points = new double[games];
        var options = new ParallelOptions { MaxDegreeOfParallelism = atOnce };
        await Parallel.ForAsync(0, games, options, async (game, _) =>
        {
            bool firstIsWhite = game % 2 == 0;
            double white = await PlayGame(firstIsWhite ? first : second, firstIsWhite ? second : first, opening: game / 2, millisecondsPerMove);
            points[game] = firstIsWhite ? white : 1 - white;
        });
        return points.Sum();
    }

    /// <summary>Plays one game from a position of the book. A move that the rules do not allow fails the test.</summary>
    /// <returns>The points of white.</returns>
    public static async Task<double> PlayGame(SearchSettings white, SearchSettings black, int opening, int millisecondsPerMove)
    {
        var board = new Board();
        board.LoadPosition(FenUtility.StartPosition);
        PlayOpening(board, opening);
        var players = new[] { new Searcher(board, white, new Random(opening)), new Searcher(board, black, new Random(opening + 1)) };
        var rules = new MoveGenerator();

        while (true)
        {
            Move[] legalMoves = rules.GenerateMoves(board);
            if (legalMoves.Length == 0) return !board.IsInCheck() ? 0.5 : board.IsWhiteToMove ? 0 : 1;
            if (board.CurrentGameState.FiftyMoveCounter >= 100 || board.Repetitions >= 2 || board.PlyCount > LongestGame) return 0.5;

            string position = FenUtility.CurrentFen(board);
            Move move = await Think(players[board.MoveColourIndex], millisecondsPerMove);
            Assert.True(FenUtility.CurrentFen(board) == position, $"The search left the board changed, in {position}");
            Assert.True(legalMoves.Contains(move), $"{move} is illegal in {position}");
            board.MakeMove(move, inSearch: false);
        }
    }

    public static async Task<Move> Think(Searcher player, int milliseconds)
    {
        Task<Move> search = player.Search();
        await using var clock = new Timer(_ => player.EndSearch(), null, milliseconds, Timeout.Infinite);
        return await search;
    }

    private static void PlayOpening(Board board, int opening)
    {
        var book = new OpeningBook(OpeningBookTests.ShippedBook, new Random(opening));
        while (board.PlyCount < 8 && book.TryGetBookMove(FenUtility.CurrentFen(board), out string name))
            board.MakeMove(MoveUtility.MoveFromName(name, board), inSearch: false);
    }
}
