/*
 * Checks the scores of Evaluator: exact sums for small positions, the random error of a weak
 * player, equal treatment of both colours and the drive of a lone king into the corner. A score is
 * seen from the side to move, so the same position changes its sign with the turn. The tests share
 * one evaluator with default settings, except for the one on strength, which builds its own.
 */
using Pawnhollow.ChessEngine;

namespace Pawnhollow.Tests;

public sealed class EvaluatorTests
{
    /// <summary>
    /// Its scores are compared with fixed numbers and with each other, so the default settings must
    /// not bring in a random error.
    /// </summary>
    private readonly Evaluator exact = new(new EvaluationSettings(), new Random(1));

    /// <summary>
    /// The first text lists the parts of the sum, such as 100 + 10 + 15 - 10 = 115. Values of the
    /// opponent are subtracted, so kings on matching squares cancel out. In the last row they
    /// don't: 500 - 30 + 39 + 60 + 12 = 581.
    /// </summary>
    [Theory]
    [InlineData("both sides alike", FenUtility.StartPosition, 0)]
    [InlineData("pawn 100, square 10, passed 15, alone -10", "4k3/8/8/8/8/8/4P3/4K3 w - - 0 1", 115)]
    [InlineData("the same for black", "4k3/4p3/8/8/8/8/8/4K3 b - - 0 1", 115)]
    [InlineData("the other side to move", "4k3/8/8/8/8/8/4P3/4K3 b - - 0 1", -115)]
    [InlineData("pawn 100, square 80, passed 120, alone -10", "4k3/P7/8/8/8/8/8/4K3 w - - 0 1", 290)]
    [InlineData("two pawns side by side are not alone", "4k3/8/8/8/8/8/3PP3/4K3 w - - 0 1", 250)]
    [InlineData("a pawn that another one faces is not passed", "4k3/3p4/8/8/8/8/4P3/4K3 w - - 0 1", 0)]
    [InlineData("rook 500, squares of the kings -30 and -39, chase 60 + 12", "k7/8/8/8/8/8/8/1R2K3 w - - 0 1", 581)]
    public void Evaluator_adds_up_pieces_squares_and_pawn_structure(string parts, string fen, int expected)
    {
        var score = exact.Evaluate(Positions.Load(fen));
        Assert.True(expected == score, $"{parts}: expected {expected}, found {score}");
    }

    /// <summary>At half strength, a lone rook is worth 250 to 750, with a different error each time.</summary>
    [Theory]
    [InlineData(100, 500, 500, 1)]
    [InlineData(50, 250, 750, 50)]
    [InlineData(0, 0, 1000, 50)]
    public void Low_PlayerStrength_adds_random_error_to_evaluation(int strength, int least, int most, int different)
    {
        // With the other weights at zero, only the rook with its 500 counts. Strength 50 may then
        // shift the score by up to half of that, and strength 0 by all of it.
        var settings = new EvaluationSettings { PlayerStrength = strength, PositionWeight = 0, KingAttackWeight = 0, PawnWeight = 0 };
        var (weak, board) = (new Evaluator(settings, new Random(2)), Positions.Load("k7/8/8/8/8/8/8/1R2K3 w - - 0 1"));
        // The same board is scored 200 times. The number of different results shows that the error
        // is drawn for each call, and not once for each evaluator.
        int[] scores = [.. Enumerable.Range(0, 200).Select(_ => weak.Evaluate(board))];
        Assert.All(scores, score => Assert.InRange(score, least, most));
        Assert.True(scores.Distinct().Count() >= different);
    }

    [Fact]
    public void Evaluator_scores_both_colours_equally()
    {
        var random = new Random(3);
        var generator = new MoveGenerator();
        for (var game = 0; game < 30; game++)
        {
            var board = Positions.Load(FenUtility.StartPosition);
            while (board.PlyCount < 200 && generator.GenerateMoves(board) is { Length: > 0 } moves)
            {
                board.MakeMove(moves[random.Next(moves.Length)], inSearch: false);
                var fen = FenUtility.CurrentFen(board);
                // Swapping the colours also swaps the side to move, so the scores must be equal
                // and not opposite.
                Assert.True(exact.Evaluate(board) == exact.Evaluate(Positions.Load(SwapColours(fen))), fen);
            }
        }
    }

    [Fact]
    public void Evaluator_prefers_lone_king_in_corner()
    {
        // The black king goes from the centre to the edge and into the corner, and then the white
        // king comes closer. The queen stands on b1 in the last two, since from a1 it would give
        // check on a8.
        int[] scores = [.. new[] { "8/8/8/3k4/8/8/8/Q6K", "3k4/8/8/8/8/8/8/Q6K", "k7/8/8/8/8/8/8/1Q5K", "k7/8/8/3K4/8/8/8/1Q6" }
            .Select(placement => exact.Evaluate(Positions.Load($"{placement} w - - 0 1")))];
        // Compares the scores with a sorted copy, so none may be lower than the one before it.
        Assert.Equal(scores.Order(), scores);
    }

    /// <summary>
    /// Reversing the ranks mirrors the board, and changing the case of the letters changes the
    /// colour of the pieces. A white pawn on e2 with White to move becomes a black one on e7 with
    /// Black to move. Castling rights and the en passant square are dropped, so the comparison
    /// holds only as long as the score doesn't depend on them.
    /// </summary>
    private static string SwapColours(string fen)
    {
        var fields = fen.Split(' ');
        var placement = string.Join('/', fields[0].Split('/').Reverse());
        return $"{string.Concat(placement.Select(Swap))} {(fields[1] == "w" ? "b" : "w")} - - 0 1";

        static char Swap(char letter) => char.IsUpper(letter) ? char.ToLowerInvariant(letter) : char.ToUpperInvariant(letter);
    }
}
