using Pawnhollow.Family;

namespace Pawnhollow.Tests;

/// <summary>All sheets of the family product, except its settings.</summary>
public sealed class FamilySheetTests(ServicesFixture fixture, ITestOutputHelper output) : FamilySheetWalkTests(fixture, output)
{
    [Fact]
    public void NobodyAnswersTwiceInAFamily() => Walk("Title", SheetSamples.In(typeof(FamilyProduct).Assembly).Except([typeof(SettingsPageController)]));

    /// <summary>The launchpad opens its own sheet for each game.</summary>
    [Fact]
    public void NobodyAnswersTwiceOnTheLaunchpad() =>
        Assert.Contains(nameof(LaunchpadLearnMore), Walk(nameof(Launchpad), SheetSamples.PlayedIn(nameof(Launchpad))));
}
