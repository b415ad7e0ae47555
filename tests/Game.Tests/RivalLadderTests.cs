using Pawnhollow.ChessEngine;
using Pawnhollow.Content;

namespace Pawnhollow.Tests;

/// <summary>The rivals play whole matches with the code of the game, but without rendering. The long form takes a minute or two.</summary>
public sealed class RivalLadderTests : IDisposable
{
    private readonly TestGame game = new(AllContent.Install);
    private readonly MoveGenerator rules = new();
    private readonly PlayerController[] rivals;

    public RivalLadderTests() => rivals =
        [.. game.Game.Content.All<Item>().OfType<Challenger>().ToArray().Select(challenger => game.Add(challenger.PlayerController()))];

    public void Dispose() => game.Dispose();

    [Fact]
    public void Rivals_get_stronger_in_small_steps()
    {
        Assert.Equal(6, rivals.Length);
        var scores = rivals.Skip(1).Select((rival, before) => Score(rival, rivals[before])).ToArray();
        TestContext.Current.TestOutputHelper?.WriteLine(string.Join(" ", scores.Select(score => $"{score:P1}")));
        var (lowest, highest) = LongTests.IsWanted ? (0.6, 0.85) : (0.5, 0.95);
        Assert.True(scores.All(score => score >= lowest && score <= highest), string.Join(" ", scores.Select(score => $"{score:P1}")));
    }

    [Fact]
    public void First_rival_is_as_strong_as_beginner()
    {
        var score = Score(rivals[0], game.Add(new Beginner(new Random(1))));
        TestContext.Current.TestOutputHelper?.WriteLine($"{score:P1}");
        Assert.InRange(score, LongTests.IsWanted ? 0.4 : 0.3, LongTests.IsWanted ? 0.6 : 0.7);
    }

    /// <summary>Every pairing reaches a result, and the recorded notation leads to the same result by legal moves.</summary>
    [Fact]
    public void Match_between_rivals_can_be_replayed_from_its_notation()
    {
        var random = new Random(5);
        for (var match = 0; match < (LongTests.IsWanted ? 300 : 30); match++)
        {
            var board = Play(random.GetItems(rivals, 1)[0], random.GetItems(rivals, 1)[0]);
            var again = Start();
            foreach (var name in board.AllGameMoves.Select(MoveUtility.NameFromMove))
            {
                Assert.Equal(GameResult.Running, rules.GetResult(again));
                var move = MoveUtility.MoveFromName(name, again);
                Assert.Contains(move, rules.GenerateMoves(again));
                again.MakeMove(move, inSearch: false);
            }
            Assert.Equal(FenUtility.CurrentFen(board), FenUtility.CurrentFen(again));
            Assert.NotEqual(GameResult.Running, rules.GetResult(again));
        }
        game.ExpectNoFailures();
    }

    /// <summary>The player's share of the points; a draw is half a point. The two players take turns to begin.</summary>
    private double Score(PlayerController player, PlayerController other)
    {
        var matches = LongTests.IsWanted ? 200 : 40;
        var points = 0.0;
        for (var match = 0; match < matches; match++)
        {
            var begins = match % 2 == 0;
            var board = begins ? Play(player, other) : Play(other, player);
            if (rules.GetResult(board) != GameResult.Checkmate) points += 0.5;
            else if (board.IsWhiteToMove != begins) points++;
        }
        return points / matches;
    }

    private ChessEngine.Board Play(PlayerController white, PlayerController black)
    {
        var board = Start();
        game.RunOnMainThread(() =>
        {
            white.Initialize(board, Piece.White);
            // A player that plays against itself thinks for both sides, so it is initialised only once.
            if (black != white) black.Initialize(board, Piece.Black);
            while (rules.GetResult(board) == GameResult.Running)
            {
                var move = (board.IsWhiteToMove ? white : black).Move(board);
                Assert.True(move.IsCompletedSuccessfully);
                board.MakeMove(move.GetAwaiter().GetResult(), inSearch: false);
            }
        });
        return board;
    }

    private static ChessEngine.Board Start()
    {
        var board = new ChessEngine.Board();
        board.LoadPosition(FenUtility.StartPosition);
        return board;
    }
}
