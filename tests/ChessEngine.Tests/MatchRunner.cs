using Pawnhollow.ChessEngine;

namespace Pawnhollow.Tests;

/// <summary>Lets two settings of the engine play a match against each other.</summary>
internal static class MatchRunner
{
    private const int LongestGame = 400;

    /// <summary>Matches that are played at the same time, each with players of its own.</summary>
    private const int Tables = 5;

    /// <summary>
    /// Plays each opening twice, with changed colours, and tells the points of the first player: 1 for a win, half for a draw. A move
    /// that the rules do not allow fails the test.
    /// </summary>
    public static async Task<double> Play(SearchSettings first, SearchSettings second, int games, int millisecondsPerMove)
    {
        var points = new double[games];
        await Parallel.ForAsync(0, Tables, async (table, _) =>
        {
            var board = new Board();
            board.LoadPosition(FenUtility.StartPosition);
            var players = new[] { new Searcher(board, first, new Random(table)), new Searcher(board, second, new Random(table)) };
            for (int game = table; game < games; game += Tables)
            {
                bool firstIsWhite = game / Tables % 2 == 0;
                PlayOpening(board, game / (2 * Tables) * Tables + table);
                double white = await PlayGame(board, firstIsWhite ? players : [players[1], players[0]], millisecondsPerMove);
                points[game] = firstIsWhite ? white : 1 - white;
            }
        });
        return points.Sum();
    }

    public static async Task<Move> Think(Searcher player, int milliseconds)
    {
        Task<Move> search = player.Search();
        await using var clock = new Timer(_ => player.EndSearch(), null, milliseconds, Timeout.Infinite);
        return await search;
    }

    /// <returns>The points of white, who is the first of the players.</returns>
    private static async Task<double> PlayGame(Board board, Searcher[] players, int millisecondsPerMove)
    {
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

    private static void PlayOpening(Board board, int opening)
    {
        board.LoadPosition(FenUtility.StartPosition);
        var book = new OpeningBook(OpeningBookTests.ShippedBook, new Random(opening));
        while (board.PlyCount < 8 && book.TryGetBookMove(FenUtility.CurrentFen(board), out string name))
            board.MakeMove(MoveUtility.MoveFromName(name, board), inSearch: false);
    }
}
