/*
 * Tests that the searcher finds forced mates in two and three moves. Each search runs to a fixed
 * depth and ends by itself. The chosen move is then proved by MateSolver, which tries every reply
 * on the same board and therefore needs the search to have restored it. Last, the score of the
 * search is checked as well.
 */
using Pawnhollow.ChessEngine;

namespace Pawnhollow.Tests;

public sealed class MateTests
{
    /// <summary>Positions from games of the engine in which exactly one move forces mate, and there is no shorter mate.</summary>
    [Theory]
    [InlineData(2, "8/p1P5/2KB4/k4pp1/5P2/8/PR4P1/8 w - - 0 51")]
    [InlineData(2, "7r/p6p/2p4R/3pk3/B2N4/3K1P2/P7/8 w - - 7 35")]
    [InlineData(2, "2B5/4B3/3R4/8/P3k1pp/8/2P2PPP/6K1 w - - 2 42")]
    [InlineData(2, "8/8/1R2pk1p/p4p1P/P1K2P2/8/6P1/3R4 w - - 1 40")]
    [InlineData(2, "6R1/5p2/8/p1p1Bkpp/4P1br/2P3K1/P2r4/8 b - - 0 35")]
    [InlineData(2, "8/p1p5/P5p1/1P5p/7P/3k4/1r6/2K5 b - - 37 62")]
    [InlineData(2, "8/2p2p1p/2b2p1P/2b3P1/2P1k3/5p2/4r3/5K2 b - - 0 37")]
    [InlineData(2, "8/2p5/p2k4/P1b2p1p/4pP1P/7K/3q4/8 b - - 1 34")]
    [InlineData(2, "2r4r/4P3/6p1/2P2p2/1P1P1P2/R3BK2/7P/1k3bQ1 w - - 13 59")]
    [InlineData(2, "r1b2r2/1p3k2/p3ppN1/2P5/6pQ/q2B4/P1R2PPP/5RK1 w - - 2 25")]
    [InlineData(2, "4rb1r/p1Q3pp/8/4P2k/3P3P/2KB4/PP3PP1/n1B4R w - - 5 23")]
    [InlineData(2, "8/1k3p1r/7p/p7/2R5/2P1B3/P4PPP/3R2K1 w - - 0 30")]
    [InlineData(2, "2q2rk1/p2b1ppp/5n2/3p4/3n1Q2/6B1/Pr2PPPP/3RKBNR b - - 5 18")]
    [InlineData(2, "8/K4p1R/3r4/3kr3/2p5/P2b4/7P/3R4 b - - 9 48")]
    [InlineData(2, "6k1/5p1p/3p1p2/3Pp3/3r3P/8/4KP2/q7 b - - 0 39")]
    [InlineData(3, "r5n1/pp3Q2/8/k1pP2B1/8/q2P2PP/2P2P2/1R3K1R w - - 5 27")]
    [InlineData(3, "8/p1R5/1r4pk/r2B4/P3NPK1/1P6/7P/1R6 w - - 3 34")]
    [InlineData(3, "8/5K1k/2p2p1p/2Pp1R1P/6P1/2P5/8/8 w - - 0 42")]
    [InlineData(3, "r1b2Q2/pp3p1k/4p3/4Nq2/2pP4/2P5/P1P3P1/1K1R1B2 w - - 6 31")]
    [InlineData(3, "6k1/7p/4ppp1/p7/6PP/q5PR/2r1BK2/8 b - - 1 36")]
    [InlineData(3, "8/pp4p1/8/8/1P1Nk3/2Pb4/P4q2/2K5 b - - 3 44")]
    [InlineData(3, "8/7p/6p1/3Bp3/3kPp2/8/2p3r1/2K5 b - - 1 59")]
    [InlineData(3, "r4rk1/p4ppp/2p2q2/8/3b4/6Pb/PPQ2P1P/1RB3KR b - - 3 18")]
    [InlineData(3, "r1b5/pp6/1k2p2p/1B1pQp2/8/P7/1RP2PPP/3K2NR w - - 1 23")]
    [InlineData(3, "q3r3/p3Nk2/4Rp1p/2Q5/3B4/6P1/P4P1P/R5K1 w - - 2 27")]
    [InlineData(3, "6N1/p1Q2p1p/4k1p1/3b4/8/8/3P1PPP/4K2R w K - 1 30")]
    [InlineData(3, "3r4/5k2/p1N2N1r/5Kpp/8/8/P5P1/3R4 w - - 0 46")]
    [InlineData(3, "1k2r3/pp3ppp/5q2/8/3N4/8/PP1K1nPP/R6R b - - 3 22")]
    [InlineData(3, "7r/pp6/4N3/3p4/P1k3p1/6R1/1K6/7r b - - 7 41")]
    [InlineData(3, "8/Rp2kpp1/4p2p/1N6/4P1K1/3r4/1br3PP/7R b - - 4 30")]
    public async Task Searcher_finds_move_that_forces_mate(int moves, string fen)
    {
        var board = Positions.Load(fen);
        // A mate in n moves takes 2n - 1 half-moves, because the last reply is missing: 3 for a
        // mate in two and 5 for a mate in three. The depth is two half-moves more, 5 and 7. A
        // smaller depth than 2n - 1 could not reach the mate.
        var searcher = new Searcher(board, new SearchSettings { FixedSearchDepth = 2 * moves + 1 });
        var move = await searcher.Search();
        // No move name is stored with a position; the proof accepts whatever move forces mate in
        // time.
        Assert.True(MateSolver.ForcesMate(board, move, moves), $"{move} does not mate in {moves}");
        // A right move could also be chosen for other reasons, such as winning material. The mate
        // score shows that the search has seen the mate itself.
        Assert.True(Searcher.IsMateScore(searcher.Diagnostics.Eval));
    }
}
