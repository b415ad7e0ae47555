using Pawnhollow.Family;

namespace Pawnhollow.Tests;

/// <summary>The settings of the family product, from which half of its sheets are opened, and its screens.</summary>
[SlowTest]
public sealed class FamilySettingsSheetTests(ServicesFixture fixture, ITestOutputHelper output) : FamilySheetWalkTests(fixture, output)
{
    [Fact]
    public void NobodyAnswersTwiceInTheSettings() =>
        Walk("Title", [typeof(SettingsPageController)], "Title", nameof(WhoPlays), nameof(IslandsOverview), nameof(Launchpad));
}
