using System.Reflection;
using Pawnhollow.Check;

namespace Pawnhollow.Tests;

public sealed class ForgottenTests
{
    /// <summary>Unused content would be translated, drawn and shipped for nothing.</summary>
    [Fact]
    public void SomebodyAsksForEachTextPictureAndSound()
    {
        using var check = new ContentCheck();
        check.LookForForgotten(Assembly.Load("Pawnhollow.Desktop"));
        Assert.Empty(check.Faults);
    }
}
