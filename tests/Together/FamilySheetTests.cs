using Pawnhollow.Family;

namespace Pawnhollow.Tests;

/// <summary>All sheets that a family adds, but for its settings.</summary>
public sealed class FamilySheetTests(ServicesFixture fixture, ITestOutputHelper output) : FamilySheetWalkTests(fixture, output)
{
    [Fact]
    public void NobodyAnswersTwiceInAFamily() => Walk("Title", SheetSamples.In(typeof(FamilyProduct).Assembly).Except([typeof(SettingsPageController)]));

    /// <summary>The launchpad has a sheet of its own, for each of the games there.</summary>
    [Fact]
    public void NobodyAnswersTwiceOnTheLaunchpad() =>
        Assert.Contains(nameof(LaunchpadLearnMore), Walk(nameof(Launchpad), SheetSamples.PlayedIn(nameof(Launchpad))));
}
