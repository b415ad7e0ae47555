/*
 * Measures how often a searcher with limited sight finds or misses simple tactics. Share runs many
 * searches with seeded random numbers and passes each chosen move to a condition, which sees the
 * board before that move is made. MateSolver judges the mates independently of the search. The
 * tests accept ranges instead of exact shares, because the errors are random.
 */
using Pawnhollow.ChessEngine;

namespace Pawnhollow.Tests;

/// <summary>Players that overlook threats and chances, as people do.</summary>
public sealed class HumanErrorModelTests
{
    /// <summary>
    /// The shallow fixed depth lets a search end by itself and is enough to see a mate in one, for
    /// the player and for the opponent.
    /// </summary>
    private static readonly SearchSettings Careful = new() { FixedSearchDepth = 2 };

    /// <summary>Positions in which a queen can be captured for free.</summary>
    private static readonly string[] FreeQueens =
    [
        "rnb1kb1r/ppp2ppp/8/8/2QP1pn1/5q2/PPP3PP/RNB1KB1R w KQkq - 0 8",
        "rnb1k2r/2pq1ppQ/1p2p1n1/1p2P1B1/1bPp4/3P1N2/PPK2PPP/R4B1R b q - 1 14",
        "rnQqkb1r/1pp2ppp/8/p2p4/2B1Pp2/1PN5/P1PP2PP/R1B1K1NR b KQkq - 0 7",
        "r1b1kb1r/3n1p2/pp1p1npp/2pPp1B1/4P2q/NPP2P1N/P3K1PP/R2Q1B1R w kq - 0 13",
        "r1b1k2r/ppp2ppn/n3p3/1q1p2Np/2PP1P2/2N1P3/PP2B1PP/R1B1KR2 w Q - 0 15",
        "r1b1kr2/Q2pqppp/2pb4/4p3/P3P1nP/3P1N2/BP3PP1/nNBK1R2 b q - 0 15",
        "1r1k3r/pppbnppp/2n5/2bpp3/q7/1PP1PPP1/PB1PQK1P/RN4NR w - - 0 13",
        "rn3b1r/2pnkppp/p3p3/1p1b2PP/1P1q1N2/5B1R/PBPPPP2/R2Q2K1 w - - 0 21",
    ];

    /// <summary>Positions from openings, middlegames and endgames in which the opponent threatens mate in one.</summary>
    private static readonly string[] Threats =
    [
        "r1bqkbnr/pppp1ppp/2n5/4p2Q/2B1P3/8/PPPP1PPP/RNB1K1NR b KQkq - 3 3",
        "r2qkb1r/pppnpppp/n7/3pN2Q/8/4P1P1/PPPP1P1P/RNB1K2R b KQkq - 4 7",
        "rkr5/p3R1pp/3N4/5b2/2B5/2P2P2/6PP/2KR4 b - - 2 29",
        "3r3k/p3p1RP/8/4BP2/1p2K3/1P6/1P6/8 b - - 0 43",
        "2r2b1r/k5p1/5np1/2p5/3P4/1R2BK1P/1PP3P1/7R b - - 0 33",
        "r1bq1r1k/2pn1p2/pp5p/4p3/2P1Q3/3B1N2/PB1P1PPP/R1R3K1 b - - 3 19",
        "7r/Np3ppp/p3k3/4p3/8/3nP3/PPr3PP/R4KR1 w - - 2 24",
        "8/1p3ppp/5k2/p7/8/KP4PP/P1rr1P2/5R1R w - - 2 30",
    ];

    /// <summary>
    /// With full sight the share must be exactly 0, so each position in Threats needs a defence
    /// that a search of depth 2 finds. At 0.5, between 32 and 112 of the 160 searches may allow the
    /// mate.
    /// </summary>
    [Theory]
    [InlineData(1, 0, 0)]
    [InlineData(0.5, 0.2, 0.7)]
    [InlineData(0, 0.5, 1)]
    public void Low_EnemyTacticsVisibility_allows_mate_more_often(double seesThreats, double least, double most) =>
        Assert.InRange(Share(Careful with { EnemyTacticsVisibility = seesThreats }, Threats, AllowsMate), least, most);

    /// <summary>
    /// There is a single position here, in which a1a8 mates at once, so all 160 searches differ
    /// only by their seed.
    /// </summary>
    [Theory]
    [InlineData(1, 1, 1)]
    [InlineData(0.5, 0.3, 0.7)]
    [InlineData(0, 0, 0.1)]
    public void Low_OwnTacticsVisibility_misses_mate_more_often(double seesChances, double least, double most) =>
        Assert.InRange(Share(Careful with { OwnTacticsVisibility = seesChances }, ["7k/8/6K1/8/8/8/8/R7 w - - 0 80"], Mates), least, most);

    /// <summary>Even a beginner sees that a queen can be captured for free, so the weakest settings may hardly ever miss it.</summary>
    [Fact]
    public void Weakest_player_still_captures_free_queen()
    {
        var blind = new SearchSettings { FixedSearchDepth = 1, OwnTacticsVisibility = 0, EnemyTacticsVisibility = 0, Judgement = 0 };
        // The condition reads the target square before the move is made, so a captured queen still
        // stands there. At least 136 of 160 searches must take it.
        Assert.InRange(Share(blind, FreeQueens, (board, move) => Piece.PieceType(board.Square[move.TargetSquare]) == Piece.Queen), 0.85, 1);
    }

    /// <summary>Returns the share of searches whose move meets a condition, over several random seeds for each position.</summary>
    private static double Share(SearchSettings player, string[] positions, Func<Board, Move, bool> isMatch)
    {
        // This keeps the work at about 160 searches whatever the number of positions: 8 positions
        // get 20 seeds each, and 1 position gets 160. The division drops a remainder, and more
        // than 160 positions would leave no tries at all.
        var tries = 160 / positions.Length;
        var count = 0;
        for (var seed = 0; seed < tries; seed++)
        {
            // The searcher keeps working on this board object, so the loop below loads each
            // position into it instead of creating a new one. The position loaded here is only a
            // start.
            var board = Positions.Load(positions[0]);
            var searcher = new Searcher(board, player, new Random(seed));
            foreach (var fen in positions)
            {
                board.LoadPosition(fen);
                if (isMatch(board, searcher.SearchInLine())) count++;
            }
        }
        return count / (double)(tries * positions.Length);
    }

    private static bool Mates(Board board, Move move) => MateSolver.ForcesMate(board, move, moves: 1);

    private static bool AllowsMate(Board board, Move move)
    {
        // After the move the opponent is to move, so CanMate answers for the opponent. A move that
        // itself ends the game leaves no replies and counts as not allowing mate.
        board.MakeMove(move, inSearch: true);
        var isMated = MateSolver.CanMate(board, moves: 1);
        board.UnmakeMove(move, inSearch: true);
        return isMated;
    }
}
