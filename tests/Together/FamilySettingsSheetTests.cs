using Pawnhollow.Family;

namespace Pawnhollow.Tests;

/// <summary>Checks the settings of the family product, from which half of its sheets can be opened, and the texts on its screens.</summary>
[SlowTest]
public sealed class FamilySettingsSheetTests(ServicesFixture fixture, ITestOutputHelper output) : FamilySheetWalkTests(fixture, output)
{
    [Fact]
    public void Family_settings_react_once_to_double_taps() =>
        Walk("Title", [typeof(SettingsPageController)], "Title", nameof(WhoPlays), nameof(IslandsOverview), nameof(Launchpad));
}
