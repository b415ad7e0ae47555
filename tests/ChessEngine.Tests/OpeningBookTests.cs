using System.Runtime.CompilerServices;
using Pawnhollow.ChessEngine;

namespace Pawnhollow.Tests;

public sealed class OpeningBookTests
{
    private const string Small = "A header.\npos 4k3/8/8/8/8/8/4P3/4K3 w - -\ne2e4 100\ne2e3 1\npos 4k3/8/8/8/8/8/8/4K3 w - -\n";

    /// <summary>The book that the computer players of the game use.</summary>
    public static string ShippedBook { get; } = File.ReadAllText(Path.Combine(AppContext.BaseDirectory, "openings.txt"));

    /// <summary>
    /// Plays each line of the list by the rules of the game, so this also shows that every move of the book is legal. After a change of
    /// the list, run this test with PAWNHOLLOW_WRITE=1 to write the book again.
    /// </summary>
    [Fact]
    public void Shipped_opening_book_matches_list_of_openings()
    {
        var book = OpeningList.WriteBook(File.ReadAllText(Path.Combine(SourceFolder(), "openings.txt")));
        if (Environment.GetEnvironmentVariable("PAWNHOLLOW_WRITE") == "1")
            File.WriteAllText(Path.Combine(SourceFolder(), "../../src/Content/assets/chess/openings.txt"), book);
        else
            Assert.Equal(book, ShippedBook);
        Assert.True(book.Split("\npos ").Length > 300);
    }

    [Theory]
    [InlineData(0, 0.5)]
    [InlineData(0.5, 10 / 11.0)]
    [InlineData(1, 100 / 101.0)]
    [InlineData(7, 100 / 101.0)]
    public void OpeningBook_chooses_frequent_moves_more_often(double weightPow, double expected)
    {
        var book = new OpeningBook(Small, new Random(1));
        var usual = 0;
        for (var i = 0; i < 10_000; i++)
        {
            Assert.True(book.TryGetBookMove("4k3/8/8/8/8/8/4P3/4K3 w - - 12 34", out var move, weightPow));
            if (move == "e2e4") usual++;
        }
        Assert.InRange(usual / 10_000.0, expected - 0.015, expected + 0.015);
    }

    [Theory]
    [InlineData("4k3/8/8/8/8/8/8/4K3 w - - 0 1")] // known position, but without a move
    [InlineData("4k3/8/8/8/8/8/4P3/4K3 b - - 0 1")]
    [InlineData("4k3/8/8/8/8/8/4P3/4K3 w - e3 0 1")]
    public void OpeningBook_has_no_move_for_unknown_position(string fen)
    {
        Assert.False(new OpeningBook(Small).TryGetBookMove(fen, out var move));
        Assert.Equal("Null", move);
    }

    [Theory]
    [InlineData("pos a w - -\ne2e4", "the line \"e2e4\" below the position \"a w - -\"")]
    [InlineData("pos a w - -\ne2e4 often", "the line \"e2e4 often\"")]
    [InlineData("pos a w - -\ne2e4 1\npos a w - -\ne2e3 1", "the position \"a w - -\" twice")]
    public void OpeningBook_error_quotes_invalid_line(string text, string expected) =>
        Assert.Contains(expected, Assert.Throws<FormatException>(() => new OpeningBook(text)).Message);

    private static string SourceFolder([CallerFilePath] string path = "") => Path.GetDirectoryName(path)!;
}
