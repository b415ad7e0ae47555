using Pawnhollow.Family;
using Pawnhollow.Sync;

namespace Pawnhollow.Tests;

/// <summary>Opens sheets of a family on a computer where a parent is signed in.</summary>
public abstract class FamilySheetWalkTests(ServicesFixture fixture, ITestOutputHelper output) : SheetWalkTests(output), IClassFixture<ServicesFixture>
{
    /// <summary>How long a player waits for an answer, in seconds.</summary>
    private const double TimeOfPlayers = 10;

    /// <summary>Opens them in a scene, reads the other scenes, and gives the names of all sheets that came.</summary>
    protected IReadOnlyCollection<string> Walk(string scene, IEnumerable<Type> sheets, params IEnumerable<string> scenes)
    {
        FamilyTestDevice? device = null;
        try
        {
            var crawler = new SheetCrawler(() =>
            {
                device?.Dispose();
                fixture.Services.TestUserStore.BeginAnew();
                device = new FamilyTestDevice(fixture.Services);
                device.LogIn("Eva Lind");
                device.Game.Load(scene);
                device.Game.Wait(1);
                device.BrowserDriver.Name = "";
                device.Services.Get<FamilyRequests>().Timeout = TimeOfPlayers;
                Rename(device.Game);
                // There can be more of them than have room.
                foreach (var text in new[] { "language", "device" }) device.Services.Bind(new SettingsLine("heart", text, _ => Task.CompletedTask) { Order = 50 });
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

    /// <summary>Whether the account has the children that are here, as long as it is signed in. One who plays is not taken out of its game.</summary>
    private bool IsSame(FamilyTestDevice device)
    {
        var (account, sessions) = (device.Login.CurrentUserId, device.Services.Get<IProfileSessionManager>());
        if (account.Length == 0) return true;
        var different = fixture.Services.TestUserStore.Ask(all => all.Children.Where(child => child.Parent == account).Select(child => child.Id).ToHashSet());
        different.SymmetricExceptWith(device.Children.Where(child => child.Account == account).Select(child => child.Id));
        return different.All(id => device.Children.Get(id) is { } child && sessions.IsPlaying(child));
    }
}
