using Pawnhollow.Desktop;

namespace Pawnhollow.Tests;

public sealed class ProductTests
{
    /// <summary>If a folder were renamed, players would lose their progress.</summary>
    [Fact]
    public void Product_data_folders_keep_their_names() =>
        Assert.Equal(
            ["Pawnhollow", "Pawnhollow Family", "Pawnhollow School"],
            new[] { Product.Standalone, Product.Family, Product.School }.Select(product => product.Folder));

    /// <summary>Otherwise a typing error would start the game with the profiles of another product.</summary>
    [Theory]
    [InlineData("--school", null)]
    [InlineData("--school --scool", "--scool")]
    [InlineData("school", "school")]
    [InlineData("--data", "--data")]
    [InlineData("--data=a", null)]
    [InlineData("-psn_0_12345", null)]
    [InlineData("--school pawnhollow://play --scool", null)]
    public void ArgumentReader_reports_first_unknown_option(string words, string? unknown)
    {
        var arguments = new ArgumentReader(words.Split(' '));
        arguments.Has("--school", "");
        arguments.Find("--data", "", "");
        Assert.Equal(unknown, arguments.Unknown);
    }
}
