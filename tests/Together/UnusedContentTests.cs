using System.Reflection;
using Pawnhollow.Check;

namespace Pawnhollow.Tests;

public sealed class UnusedContentTests
{
    /// <summary>Unused content would be translated, drawn and shipped for nothing.</summary>
    [Fact]
    public void Content_has_no_unused_texts_pictures_or_sounds()
    {
        using var check = new ContentCheck();
        check.FindUnusedAssets(Assembly.Load("Pawnhollow.Desktop"));
        Assert.Empty(check.Faults);
    }
}
