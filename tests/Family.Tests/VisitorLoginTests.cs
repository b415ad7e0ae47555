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
        Assert.All([host, "child-emil", "child-nora"], id => Assert.NotNull(device.Children.Get(id)));
        device.SelectProfile(host);
        device.Earn(11);
        device.OpenSettings();
        var text = device.Services.Get<Localisation.Texts>().Get("Account.SomeOnlyHere");
        device.WaitUntil(() => device.Game.Game.Scenes.All<Label>().Any(label => label.Text == text), "the hint that a child is not in the account");
        device.Game.Wait(1);
        device.Game.SavePicture("visitor-4-settings");
        device.Game.Load("Title");

        device.LogOut("visitor-2-logout");
        device.Tap("Common.NotNow");
        device.Tap("Common.NotNow");
        device.WaitForScene("Title", "IslandsOverview");
        Assert.Equal(host, device.Children.Single().Id);
        Assert.Equal(11, device.Services.Get<ProfileFiles>().Use(device.Children.Single(), file => file.Progress.Status.Crowns));
        // The child is back in its anonymous account, which other games of this computer may use too.
        Assert.Equal(anonymous, device.Login.CurrentUserId);
    }

    /// <summary>The parents who live here add a child while Eva is signed in.</summary>
    [Theory]
    [InlineData("NewProfile.Visitor.No", "Bo", true)]
    [InlineData("NewProfile.Visitor.Yes", "Pia", false)]
    public void New_child_leaves_with_visitor_only_if_wanted(string answer, string name, bool stays)
    {
        using var device = new FamilyTestDevice(fixture.Services);
        device.PlayFirstSession(crowns: 9);
        device.BrowserDriver.Name = "Eva Lind";
        device.Tap("parents");
        device.PassGate();
        device.Tap("login");
        device.Tap("Login.TakeAlong.No");
        device.WaitForScene("WhoPlays");
        device.Tap("new child");
        device.EnterNameAndAge(name);
        device.Tap("turkey");
        device.WaitFor(answer);
        device.Game.Wait(1);
        device.Game.SavePicture("visitor-3-new-child");
        device.Tap("close");
        device.Tap("turkey");
        device.Tap(answer);
        device.WaitForScene("OpeningFilm");
        device.Earn(3);
        device.Game.Load("Title");
        device.LogOut();
        device.Tap("Common.NotNow");
        device.Tap("Common.NotNow");
        device.WaitForScene("Title", "IslandsOverview");
        Assert.Equal(stays, device.Children.Any(child => child.Nickname == name));
    }
}
