using Pawnhollow.Family;
using Pawnhollow.Sync;

namespace Pawnhollow.Tests;

/// <summary>Opens sheets of the family product on a computer where a parent is logged in.</summary>
public abstract class FamilySheetWalkTests(ServicesFixture fixture, ITestOutputHelper output) : SheetWalkTests(output), IClassFixture<ServicesFixture>
{
    /// <summary>Timeout of requests as in the shipped game, in seconds.</summary>
    private const double TimeOfPlayers = 10;

    /// <summary>
    /// Opens the sheets in one scene, checks the texts of the other scenes, and returns the names of all sheets that appeared.
    /// </summary>
    protected IReadOnlyCollection<string> Walk(string scene, IEnumerable<Type> sheets, params IEnumerable<string> scenes)
    {
        FamilyTestDevice? device = null;
        try
        {
            var crawler = new SheetCrawler(() =>
            {
                device?.Dispose();
                fixture.Services.TestUserStore.Reset();
                device = new FamilyTestDevice(fixture.Services);
                device.LogIn("Eva Lind");
                device.Game.Load(scene);
                device.Game.Wait(1);
                device.BrowserDriver.Name = "";
                device.Services.Get<FamilyRequests>().Timeout = TimeOfPlayers;
                Rename(device.Game);
                // Add two lines, because a page can have more of them than fit.
                foreach (var text in new[] { "language", "device" })
                    device.Services.Bind(new SettingsLine("heart", text, _ => Task.CompletedTask) { Order = 50 });
                return device.Game;
            }, new SlowServices(fixture.Services.FaultInjection, () => IsSame(device!)));
            Walk(crawler, sheets, scenes);
            return crawler.Seen;
        }
        finally
        {
            device?.Dispose();
        }
    }

    /// <summary>
    /// Whether a logged-in account has the same profiles as this computer. A profile that is playing may differ, because it is not removed
    /// during play. So may a new one that the account has yet to confirm.
    /// </summary>
    private bool IsSame(FamilyTestDevice device)
    {
        var (account, sessions) = (device.Login.CurrentUserId, device.Services.Get<IProfileSessionManager>());
        if (account.Length == 0) return true;
        var requested = device.Children.Where(child => child.Account == account && !child.IsConfirmed).Select(child => child.Nickname).ToArray();
        var different = fixture.Services.TestUserStore.Read(all => all.Children
            .Where(child => child.Parent == account && !requested.Contains(child.Nickname)).Select(child => child.Id).ToHashSet());
        different.SymmetricExceptWith(device.Children.Where(child => child.Account == account && child.IsConfirmed).Select(child => child.IdInAccount));
        return different.All(id => device.Children.Any(child => child.IdInAccount == id && sessions.IsPlaying(child)));
    }
}
