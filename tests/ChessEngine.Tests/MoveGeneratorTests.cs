/*
 * Tests the move generator in two ways. Perft counts all move sequences to a given depth and
 * compares the totals with known numbers, which shows that something is wrong but not what. The
 * special cases then name one rule each and compare the moves of a small position, so that a
 * failure points to the rule. A last test covers the mode that leaves out quiet moves.
 */
using Pawnhollow.ChessEngine;

namespace Pawnhollow.Tests;

public sealed class MoveGeneratorTests
{
    /// <summary>Known perft results: every correct move generator finds these numbers.</summary>
    [Theory]
    [InlineData(FenUtility.StartPosition, 4, 197_281, 6, 119_060_324)]
    [InlineData(Positions.Busy, 3, 97_862, 5, 193_690_690)]
    [InlineData("8/2p5/3p4/KP5r/1R3p1k/8/4P1P1/8 w - - 0 1", 5, 674_624, 7, 178_633_661)]
    [InlineData("r3k2r/Pppp1ppp/1b3nbN/nP6/BBP1P3/q4N2/Pp1P2PP/R2Q1RK1 w kq - 0 1", 4, 422_333, 5, 15_833_292)]
    [InlineData("rnbq1k1r/pp1Pbppp/2p5/8/2B5/8/PPP1NnPP/RNBQK2R w KQ - 1 8", 3, 62_379, 5, 89_941_194)]
    [InlineData("r4rk1/1pp1qppp/p1np1n2/2b1p1B1/2B1P1b1/P1NP1N2/1PP1QPPP/R4RK1 w - - 0 10", 3, 89_890, 5, 164_075_551)]
    public void MoveGenerator_matches_known_perft_results(string fen, int depth, long expected, int longDepth, long longExpected)
    {
        var board = Positions.Load(fen);
        // Counting plays and takes back a very large number of moves, so comparing the state
        // afterwards also tests that UnmakeMove restores everything MakeMove changes.
        var before = board.Describe();
        Assert.Equal(expected, MoveCounter.Count(board, depth));
        if (LongTests.IsWanted) Assert.Equal(longExpected, MoveCounter.Count(board, longDepth));
        Assert.Equal(before, board.Describe());
    }

    /// <summary>
    /// The last argument limits a case to the moves from one square; without it all moves count.
    /// The two final cases show that an empty result does not always mean mate or stalemate: the
    /// generator also returns no moves when the material cannot mate.
    /// </summary>
    [Theory]
    [InlineData("double check: only the king moves", "4k3/8/8/8/7b/5n2/8/R3K2R w KQ - 0 1", "e1d1 e1e2 e1f1")]
    [InlineData("two knights give check: only the king moves", "7k/8/5n2/3K4/8/4n3/3P4/8 w - - 0 1", "d5c5 d5c6 d5d4 d5d6 d5e5 d5e6")]
    [InlineData("a rook keeps to the line of its pin", "k3r3/8/8/8/8/8/4R3/3QKB2 w - - 0 1", "e2e3 e2e4 e2e5 e2e6 e2e7 e2e8", "e2")]
    [InlineData("a pinned knight stays", "k3r3/8/8/8/8/8/4N3/4K3 w - - 0 1", "", "e2")]
    [InlineData("no step back along a check", "4r2k/8/8/8/4K3/8/8/8 w - - 0 1", "e4d3 e4d4 e4d5 e4f3 e4f4 e4f5")]
    [InlineData("en passant may not open the rank", "8/8/8/K2pP2r/8/8/8/7k w - d6 0 2", "e5e6", "e5")]
    [InlineData("en passant stops a check by the pawn", "8/8/8/3pP3/4K3/8/8/7k w - d6 0 2", "e5d6", "e5")]
    [InlineData("the king may not castle through an attack", "1k3r2/8/8/8/8/8/8/R3K2R w KQ - 0 1", "e1c1 e1d1 e1d2 e1e2", "e1")]
    [InlineData("the rook may castle through an attack", "1rk5/8/8/8/8/8/8/R3K3 w Q - 0 1", "e1c1 e1d1 e1d2 e1e2 e1f1 e1f2", "e1")]
    [InlineData("four ways to promote", "8/P7/8/8/8/8/8/k1K5 w - - 0 1", "a7a8=q a7a8=n a7a8=r a7a8=b", "a7")]
    [InlineData("two kings: the match is over", "8/8/8/8/8/8/8/k1K5 w - - 0 1", "")]
    [InlineData("a lone bishop: the match is over", "8/8/8/8/8/B7/8/k1K5 w - - 0 1", "")]
    public void MoveGenerator_returns_only_legal_moves_in_special_cases(string rule, string fen, string expected, string from = "")
    {
        var moves = new MoveGenerator().GenerateMoves(Positions.Load(fen));
        // Names begin with the start square, so "e2" keeps just the moves of the piece on e2.
        string[] names = [.. moves.Select(move => move.ToString()).Where(name => name.StartsWith(from))];
        // Promotions come in a fixed order; all other moves are compared as a set.
        if (!expected.Contains('=')) Array.Sort(names, StringComparer.Ordinal);
        // The expected moves must be written in ordinal order with single spaces between them, or
        // in the order queen, knight, rook, bishop for promotions. An empty text expects no moves.
        Assert.True(expected == string.Join(' ', names), $"{rule}: expected {expected}, found {string.Join(' ', names)}");
    }

    [Fact]
    public void Captures_include_en_passant_and_queen_promotions()
    {
        var board = Positions.Load("1n2k3/P7/8/3pP3/8/8/7r/R3K2R w KQ d6 0 2");
        // Without quiet moves the generator still returns a7a8=q, which captures nothing, but
        // leaves out promotions to lesser pieces, even a7b8=n, which does capture.
        var moves = new MoveGenerator().GenerateMoves(board, new Move[MoveGenerator.MaxMoves], includeQuietMoves: false);
        string[] names = [.. moves.ToArray().Select(move => move.ToString()).Order(StringComparer.Ordinal)];
        Assert.Equal(["a7a8=q", "a7b8=q", "e5d6", "h1h2"], names);
    }
}
