using System.Reflection;
using Pawnhollow.Check;

namespace Pawnhollow.Tests;

public sealed class ForgottenTests
{
    /// <summary>What no product asks for would be translated, drawn and handed out for nobody.</summary>
    [Fact]
    public void SomebodyAsksForEachTextPictureAndSound()
    {
        using var check = new ContentCheck();
        check.LookForForgotten(Assembly.Load("Pawnhollow.Desktop"));
        Assert.Empty(check.Faults);
    }
}
