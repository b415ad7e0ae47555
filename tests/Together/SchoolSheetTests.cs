using Pawnhollow.Backend;
using Pawnhollow.School;

namespace Pawnhollow.Tests;

/// <summary>All sheets that a school adds.</summary>
public sealed class SchoolSheetTests(ServicesFixture fixture, ITestOutputHelper output) : SheetWalkTests(output), IClassFixture<ServicesFixture>
{
    [Fact]
    public void NobodyAnswersTwiceAtSchool()
    {
        SchoolComputer? computer = null;
        try
        {
            var walk = new SheetWalk(() =>
            {
                computer?.Dispose();
                fixture.Services.Town.BeginAnew();
                computer = new SchoolComputer(fixture.Services);
                computer.LogIn(UserType.Teacher, "Ada Berg");
                computer.WaitForScene("MainMenu");
                computer.BringIn("pupil-mia", "pupil-noah");
                computer.Visitor.Name = "";
                Rename(computer.Game);
                return computer.Game;
            }, new SlowServices(fixture.Services.Switches, () => IsSame(computer!)));
            Walk(walk, SheetSamples.In(typeof(SchoolProduct).Assembly), nameof(MainMenu));
        }
        finally
        {
            computer?.Dispose();
        }
    }

    /// <summary>Whether the school has the children who are here in the same classes.</summary>
    private bool IsSame(SchoolComputer computer) => computer.Children.Where(child => child.IsOnline).All(child =>
        fixture.Services.Town.Ask(all => all.Classes.Where(one => one.Pupils.Contains(child.Id)).Select(one => one.Id).ToHashSet())
            .SetEquals(child.Groups.Select(one => one.Id)));
}
