using Pawnhollow.Family;
using Pawnhollow.Sync;

namespace Pawnhollow.Tests;

/// <summary>If a parent does not wait for a login or logout, the account is either logged in with all its profiles or not at all.</summary>
public sealed class AbandonedLoginTests(ServicesFixture fixture) : AbandonedRequestTests(fixture)
{
    /// <summary>
    /// Afterwards, this computer has exactly those profiles of the logged-in account that the account has. A child that has played here before a login
    /// stays, however the login ends.
    /// </summary>
    [Theory]
    [InlineData("log out", false)]
    [InlineData("log out", true)]
    [InlineData("log in", false)]
    [InlineData("log in", true)]
    [InlineData("log in as in another game", false)]
    [InlineData("log in as in another game", true)]
    public void Abandoned_login_or_logout_leaves_all_profiles_or_none(string what, bool isDone)
    {
        using var another = what == "log in as in another game" ? LogInParent() : null;
        using var device = new FamilyTestDevice(Services, another?.Accounts);
        if (another is not null) device.Tap("AccountFound.Next");
        if (what == "log out") LogInParent(device);
        else device.PlayFirstSession(crowns: 2);
        var player = device.Children.First();
        new AbandonedRequestCheck(FaultInjection, isDone).Expect(device.Game, () =>
        {
            if (what == "log out")
            {
                device.Earn(player, 5);
                device.Game.RunOnMainThread(() => _ = device.Services.Get<LogoutMenu>().Open());
                device.Tap("logout");
                return;
            }
            device.BrowserDriver.Name = "Eva Lind";
            device.Game.RunOnMainThread(() => _ = device.Services.Get<LoginMenu>().Open(AuthenticationChoice.Login));
            if (another is not null) device.Tap("AccountFound.Use");
        }, () => device.Children.Where(child => child.Account == device.Login.CurrentUserId).Select(child => child.IdInAccount),
            () => TestUserStore.Read(all => all.Children.Where(child => child.Parent == device.Login.CurrentUserId).Select(child => child.Id).ToArray()));
        if (what != "log out") Assert.Equal(2, device.Services.Get<ProfileFiles>().Use(device.Children.Get(player.Id)!, file => file.Progress.Status.Crowns));
    }
}
