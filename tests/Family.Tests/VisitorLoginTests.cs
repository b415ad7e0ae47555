using Pawnhollow.Framework;

namespace Pawnhollow.Tests;

/// <summary>A parent decides by taps whether the children who have played here come along into the account.</summary>
public sealed class VisitorLoginTests(ServicesFixture fixture) : IClassFixture<ServicesFixture>
{
    /// <summary>
    /// Eva visits the family of a child who plays without an account. First she closes the question. Then her login fails once, and she is not
    /// asked again.
    /// </summary>
    [Fact]
    public void Child_plays_on_when_visitor_logs_in_and_out()
    {
        using var device = new FamilyTestDevice(fixture.Services);
        device.PlayFirstSession(crowns: 9);
        var (host, anonymous) = (device.Children.Single().Id, device.Login.CurrentUserId);
        device.BrowserDriver.Name = "Eva Lind";
        device.Tap("parents");
        device.PassGate();
        device.Tap("login");
        device.WaitFor("Login.TakeAlong.Yes");
        device.Game.Wait(1);
        device.Game.SavePicture("visitor-1-question");
        device.Tap("close");
        device.WaitForScene("WhoPlays");
        Assert.Equal((anonymous, ""), (device.Login.CurrentUserId, device.BrowserDriver.Address));

        device.Game.Load("Title");
        device.Tap("parents");
        device.PassGate();
        device.Tap("login");
        (fixture.Services.FaultInjection.FaultMode, fixture.Services.FaultInjection.PathFilter) = (LocalServices.FaultMode.ServerError, "/data");
        device.Tap("Login.TakeAlong.No");
        device.WaitFor("retry");
        fixture.ResetFaults();
        device.Tap("retry");
        device.Tap("login");
        device.WaitForScene("WhoPlays");
        Assert.DoesNotContain(anonymous, device.BrowserDriver.Address);
        Assert.Equal(new[] { "child-emil", "child-nora", host }.Order(), device.Children.Select(child => child.Id).Order());
        device.SelectProfile(host);
        device.Earn(11);

        device.LogOut("visitor-2-logout");
        device.Tap("Common.NotNow");
        device.Tap("Common.NotNow");
        device.WaitForScene("Title", "IslandsOverview");
        Assert.Equal(host, device.Children.Single().Id);
        Assert.Equal(11, device.Services.Get<ProfileFiles>().Use(device.Children.Single(), file => file.Progress.Status.Crowns));
        // The child is back in its anonymous account, which other games of this computer may use too.
        Assert.Equal(anonymous, device.Login.CurrentUserId);
    }
}
