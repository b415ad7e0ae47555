using Pawnhollow.Desktop;

namespace Pawnhollow.Tests;

public sealed class ProductTests
{
    /// <summary>Under another name nobody would find what the children have reached.</summary>
    [Theory]
    [InlineData("", "Pawnhollow")]
    [InlineData("--family", "Pawnhollow Family")]
    [InlineData("--school", "Pawnhollow School")]
    public void EachProductKeepsItsChildrenWhereTheyHaveAlwaysBeen(string word, string folder) =>
        Assert.Equal(folder, Product.Take([word]).Folder);
}
