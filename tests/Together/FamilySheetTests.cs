using Pawnhollow.Family;

namespace Pawnhollow.Tests;

/// <summary>All sheets of the family product, except its settings.</summary>
public sealed class FamilySheetTests(ServicesFixture fixture, ITestOutputHelper output) : FamilySheetWalkTests(fixture, output)
{
    [Fact]
    public void Family_sheets_react_once_to_double_taps() =>
        Walk("Title", SheetSamples.In(typeof(FamilyProduct).Assembly).Except([typeof(SettingsPageController)]));

    /// <summary>The launchpad opens its own sheet for each game.</summary>
    [Fact]
    public void Launchpad_sheets_react_once_to_double_taps() =>
        Assert.Contains(nameof(LaunchpadLearnMore), Walk(nameof(Launchpad), SheetSamples.PlayedIn(nameof(Launchpad))));
}
