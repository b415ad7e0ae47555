using Pawnhollow.ChessEngine;

namespace Pawnhollow.Tests;

/// <summary>Lets the engine play against itself, with a time limit for each move.</summary>
internal static class MatchRunner
{
    /// <summary>Plays a game to its end. Fails the test if a move is illegal or a search changes the board.</summary>
    public static async Task Play(SearchSettings settings, int opening, int millisecondsPerMove)
    {
        var board = AfterOpening(new Random(opening));
        Searcher[] players = [new(board, settings), new(board, settings)];
        var rules = new MoveGenerator();
        while (rules.GetResult(board) == GameResult.Running)
        {
            var position = FenUtility.CurrentFen(board);
            var move = await FindMove(players[board.MoveColourIndex], millisecondsPerMove);
            Assert.True(FenUtility.CurrentFen(board) == position, $"The search left the board changed, in {position}");
            Assert.True(rules.GenerateMoves(board).Contains(move), $"{move} is illegal in {position}");
            board.MakeMove(move, inSearch: false);
        }
    }

    public static async Task<Move> FindMove(Searcher player, int milliseconds)
    {
        var search = player.Search();
        await using var clock = new Timer(_ => player.EndSearch(), null, milliseconds, Timeout.Infinite);
        return await search;
    }

    private static Board AfterOpening(Random random)
    {
        var board = Positions.Load(FenUtility.StartPosition);
        var book = new OpeningBook(OpeningBookTests.ShippedBook, random);
        while (board.PlyCount < 8 && book.TryGetBookMove(FenUtility.CurrentFen(board), out var name))
            board.MakeMove(MoveUtility.MoveFromName(name, board), inSearch: false);
        return board;
    }
}
