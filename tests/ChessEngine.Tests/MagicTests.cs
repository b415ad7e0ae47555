/*
 * Searches the magic numbers again for every square and compares them with the stored tables;
 * MagicFinder seeds its random numbers with the square, so the result is repeatable, but any
 * change to its draws changes the numbers.
 */
using Pawnhollow.ChessEngine;

namespace Pawnhollow.Tests;

public sealed class MagicTests
{
    [Fact]
    public void PrecomputedMagics_match_numbers_found_by_search()
    {
        for (var square = 0; square < 64; square++)
        {
            Assert.Equal(MagicFinder.Find(square, ortho: true), PrecomputedMagics.Rooks[square]);
            Assert.Equal(MagicFinder.Find(square, ortho: false), PrecomputedMagics.Bishops[square]);
        }
    }
}
