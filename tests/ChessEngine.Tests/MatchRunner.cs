using Pawnhollow.ChessEngine;

namespace Pawnhollow.Tests;

/// <summary>Lets two settings of the engine play against each other.</summary>
internal static class MatchRunner
{
    private const int LongestGame = 400;

    /// <summary>
    /// Plays each opening twice, with changed colours, and tells the points of the first player: 1 for a win, half for a draw. A move
    /// that the rules do not allow fails the test.
    /// </summary>
    public static async Task<double> Play(SearchSettings first, SearchSettings second, int games, int millisecondsPerMove)
    {
        var points = new double[games];
        await Parallel.ForAsync(0, games, new ParallelOptions { MaxDegreeOfParallelism = 4 }, async (game, _) =>
        {
            var firstIsWhite = game % 2 == 0;
            var (white, black) = firstIsWhite ? (first, second) : (second, first);
            var pointsOfWhite = await PlayGame(white, black, opening: game / 2, millisecondsPerMove);
            points[game] = firstIsWhite ? pointsOfWhite : 1 - pointsOfWhite;
        });
        return points.Sum();
    }

    public static async Task<Move> Think(Searcher player, int milliseconds)
    {
        var search = player.Search();
        await using var clock = new Timer(_ => player.EndSearch(), null, milliseconds, Timeout.Infinite);
        return await search;
    }

    private static async Task<double> PlayGame(SearchSettings white, SearchSettings black, int opening, int millisecondsPerMove)
    {
        var board = AfterOpening(new Random(opening));
        // New players for each game, as in the real matches: what they remember of the last one would change how they play.
        Searcher[] players = [new Searcher(board, white, new Random(2 * opening)), new Searcher(board, black, new Random(2 * opening + 1))];
        var rules = new MoveGenerator();
        while (true)
        {
            var legalMoves = rules.GenerateMoves(board);
            if (legalMoves.Length == 0) return !board.IsInCheck() ? 0.5 : board.IsWhiteToMove ? 0 : 1;
            if (board.CurrentGameState.FiftyMoveCounter >= 100 || board.Repetitions >= 2 || board.PlyCount > LongestGame) return 0.5;

            var position = FenUtility.CurrentFen(board);
            var move = await Think(players[board.MoveColourIndex], millisecondsPerMove);
            Assert.True(FenUtility.CurrentFen(board) == position, $"The search left the board changed, in {position}");
            Assert.True(legalMoves.Contains(move), $"{move} is illegal in {position}");
            board.MakeMove(move, inSearch: false);
        }
    }

    private static Board AfterOpening(Random random)
    {
        var board = new Board();
        board.LoadPosition(FenUtility.StartPosition);
        var book = new OpeningBook(OpeningBookTests.ShippedBook, random);
        while (board.PlyCount < 8 && book.TryGetBookMove(FenUtility.CurrentFen(board), out var name))
            board.MakeMove(MoveUtility.MoveFromName(name, board), inSearch: false);
        return board;
    }
}
