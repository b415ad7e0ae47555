/*
 * Walks the sheets of the school assembly on a device where a teacher is logged in and two pupils
 * are imported. The crawler asks for a fresh device whenever a tap has led away, and delays the
 * services through their fault injection. IsSame then tells it whether device and school still
 * agree.
 */
using Pawnhollow.School;

namespace Pawnhollow.Tests;

/// <summary>All sheets of the school product.</summary>
public sealed class SchoolSheetTests(ServicesFixture fixture, ITestOutputHelper output) : SheetWalkTests(output), IClassFixture<ServicesFixture>
{
    [Fact]
    public void School_sheets_react_once_to_double_taps()
    {
        SchoolTestDevice? device = null;
        try
        {
            // IsSame gets the device through a lambda because the variable is still null here and
            // changes with each restart.
            var crawler = new SheetCrawler(() =>
            {
                device?.Dispose();
                // The services outlive the device, so changes made by earlier taps would otherwise
                // remain in the store.
                fixture.Services.TestUserStore.Reset();
                device = new SchoolTestDevice(fixture.Services);
                device.LogIn(UserType.Teacher, "Ada Berg");
                device.WaitForScene("MainMenu");
                device.ImportPupils("pupil-mia", "pupil-noah");
                device.BrowserDriver.Name = "";
                Rename(device.Game);
                return device.Game;
            }, new SlowServices(fixture.Services.FaultInjection, () => IsSame(device!)));
            Walk(crawler, SheetSamples.In(typeof(SchoolProduct).Assembly), nameof(MainMenu));
        }
        finally
        {
            device?.Dispose();
        }
    }

    /// <summary>Whether the profiles here are in the same classes as at the school.</summary>
    private bool IsSame(SchoolTestDevice device) => device.Children.Where(child => child.IsOnline).All(child =>
        fixture.Services.TestUserStore.Read(all => all.Classes.Where(one => one.Pupils.Contains(child.Id)).Select(one => one.Id).ToHashSet())
            .SetEquals(child.Groups.Select(one => one.Id)));
}
