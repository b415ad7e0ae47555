using Pawnhollow.Engine;
using Pawnhollow.Family;
using Pawnhollow.Sync;

namespace Pawnhollow.Tests;

/// <summary>Deep links come from outside. They may select an existing account or child, and nothing else.</summary>
public sealed class DeepLinkTests(ServicesFixture fixture) : IClassFixture<ServicesFixture>
{
    [Fact]
    public void Deep_link_changes_account_only_after_confirmation()
    {
        using var other = new FamilyTestDevice(fixture.Services);
        other.LogIn("Eva Lind");

        using var device = new FamilyTestDevice(fixture.Services);
        device.BeginToPlay();
        var nameless = device.Login.CurrentUserId;
        device.Arguments = ["pawnhollow://play?userId=somebody-else&referrerProfile=..%2F..&testDomain=stub&deleteSharedLoginData=true"];
        device.Restart();
        device.WaitForScene("Title");
        Assert.Equal((nameless, false), (device.Login.CurrentUserId, device.Services.Get<BackendSettings>().IsOffline));

        device.Accounts = other.Accounts;
        device.Arguments = ["pawnhollow://play?referrerApp=letterbrook&userId=parent-eva&referrerProfile=child-emil"];
        device.Restart();
        device.Tap("cancel");
        // After a refusal, the account is not offered again, and the child plays on.
        device.WaitForScene("OpeningFilm", "BeachChapter");
        Assert.Equal(nameless, device.Login.CurrentUserId);
        device.Restart();
        device.Tap("ok");
        // The child was already selected in the other game, so it plays at once.
        device.WaitForScene("OpeningFilm", "BeachChapter");
        Assert.Equal(("parent-eva", "child-emil"), (device.Login.CurrentUserId, device.Children.Current!.Id));
    }

    /// <summary>
    /// The child in a link is selected even if the servers fail. Otherwise it would play with the save of the previous child.
    /// </summary>
    [Theory]
    [InlineData(LocalServices.FaultMode.ConnectionDropped)]
    [InlineData(LocalServices.FaultMode.Slow)]
    public void Deep_link_selects_profile_despite_server_faults(LocalServices.FaultMode faultMode)
    {
        using var device = new FamilyTestDevice(fixture.Services);
        device.LogIn("Eva Lind");
        device.SelectProfile("child-nora");
        (device.Arguments, device.HasPlayerTimeouts) = (["pawnhollow://play?referrerApp=letterbrook&userId=parent-eva&referrerProfile=child-emil"], true);
        fixture.Services.FaultInjection.FaultMode = faultMode;
        device.Restart();
        device.WaitForScene("OpeningFilm", "BeachChapter");
        fixture.ResetFaults();
        Assert.Equal("child-emil", device.Services.Get<CurrentProfile>().Profile.Id);
        device.Arguments = ["pawnhollow://play?referrerApp=letterbrook&referrerProfile=a-new-child"];
        device.Restart();
        device.WaitForScene("IslandsOverview");
    }

    /// <summary>
    /// A link to the running game switches to its child or asks who plays. Otherwise that child would play with the save of the current
    /// one.
    /// </summary>
    [Fact]
    public void Deep_link_to_running_game_switches_or_asks_for_profile()
    {
        using var device = new FamilyTestDevice(fixture.Services);
        device.LogIn("Eva Lind");
        device.SelectProfile("child-nora");
        Open("pawnhollow://play?referrerApp=letterbrook&userId=parent-eva&referrerProfile=child-emil");
        device.WaitForScene("OpeningFilm", "BeachChapter");
        Assert.Equal("child-emil", device.Services.Get<CurrentProfile>().Profile.Id);
        var scene = device.Game.Game.Scenes.Active;
        // Ignored: this child plays already, and the page after a login selects no child.
        Open("pawnhollow://play?referrerApp=letterbrook&referrerProfile=child-emil");
        Open("pawnhollow://login?code=1");
        device.Game.Wait(3);
        Assert.Same(scene, device.Game.Game.Scenes.Active);
        Open("pawnhollow://play?referrerApp=letterbrook&referrerProfile=a-new-child");
        device.WaitForScene(nameof(WhoPlays));

        void Open(string link) => device.Game.RunOnMainThread(() => device.Game.Game.DeepLinks.Open(link));
    }

    /// <summary>The children come back with their own account. Progress that was not uploaded yet stays on this device.</summary>
    [Fact]
    public void Account_change_by_deep_link_keeps_children_of_old_account()
    {
        using var other = new FamilyTestDevice(fixture.Services);
        other.SignUp("Anna Home");
        var anna = other.Login.CurrentUserId;

        using var device = new FamilyTestDevice(fixture.Services);
        device.LogIn("Eva Lind");
        device.SelectProfile("child-emil");
        device.Earn(6);
        (device.Accounts, device.Arguments) = (other.Accounts, [$"pawnhollow://play?userId={anna}"]);
        device.Restart();
        device.WaitFor("ok");
        device.Game.Wait(1);
        device.Game.SavePicture("family-change-account");
        device.Tap("ok");
        device.PassGate("2019");
        device.WaitForScene("Title", "IslandsOverview");
        Assert.Equal("parent-eva", device.Login.CurrentUserId);
        device.Restart();
        device.Tap("ok");
        device.PassGate();
        device.WaitForScene("Title");
        Assert.Equal((anna, anna), (device.Login.CurrentUserId, Assert.Single(device.Children).Account));

        device.LogOut();
        device.Tap("login");
        device.WaitUntil(() => device.Children.Get("child-emil") is not null, "Emil");
        Assert.Equal(6, device.Services.Get<ProfileFiles>().Use(device.Children.Get("child-emil")!, file => file.Progress.Status.Crowns));
    }

    /// <summary>If play started before the account has changed, the child would be interrupted a moment later.</summary>
    [Fact]
    public void Play_starts_only_after_account_change_by_deep_link()
    {
        using var other = new FamilyTestDevice(fixture.Services);
        other.WaitUntilLoaded();
        var nameless = other.Login.CurrentUserId;
        using var device = new FamilyTestDevice(fixture.Services);
        device.LogIn("Eva Lind");
        (device.Accounts, device.Arguments, device.HasPlayerTimeouts) = (other.Accounts, [$"pawnhollow://play?userId={nameless}"], true);
        device.Restart();
        device.Tap("ok");
        Delay(device, TimeSpan.FromSeconds(2));
        device.PassGate();
        device.WaitUntilLoaded();
        fixture.ResetFaults();
        Assert.Equal(nameless, device.Login.CurrentUserId);
    }

    /// <summary>The parent has confirmed the change, so its failure is reported. The children play on.</summary>
    [Fact]
    public void Failed_account_change_by_deep_link_keeps_old_account()
    {
        using var other = new FamilyTestDevice(fixture.Services);
        other.WaitUntilLoaded();
        using var device = new FamilyTestDevice(fixture.Services);
        device.LogIn("Eva Lind");
        (device.Accounts, device.Arguments, device.HasPlayerTimeouts) = (other.Accounts, [$"pawnhollow://play?userId={other.Login.CurrentUserId}"], true);
        device.Restart();
        device.Tap("ok");
        Delay(device, TimeSpan.FromMinutes(5));
        device.PassGate();
        var start = device.Game.Game.Clock.RealTime;
        device.WaitFor("Pebblecap.Ok");
        Assert.InRange(device.Game.Game.Clock.RealTime - start, 5, 15);
        device.Game.Wait(1);
        device.Game.SavePicture("family-no-change");
        device.Tap("Pebblecap.Ok");
        device.WaitForScene("Title", "IslandsOverview");
        fixture.ResetFaults();
        Assert.Equal("parent-eva", device.Login.CurrentUserId);
    }

    /// <summary>The child already plays when the request fails.</summary>
    [Theory]
    [InlineData("ok", "pawnhollow://play?userId=parent-eva")]
    [InlineData("AccountFound.Use")]
    public void Settings_report_confirmed_login_that_timed_out(string yes, params string[] link)
    {
        using var other = new FamilyTestDevice(fixture.Services);
        other.LogIn("Eva Lind");
        using var device = new FamilyTestDevice(fixture.Services);
        device.PlayFirstSession();
        (device.Accounts, device.Arguments, device.HasPlayerTimeouts) = (other.Accounts, link, true);
        device.Restart();
        device.WaitFor(yes);
        Delay(device, TimeSpan.FromMinutes(5));
        device.Tap(yes);
        device.WaitForScene("Title");
        device.WaitUntil(() => !device.Login.LoggingIn, "the end of the login");
        fixture.ResetFaults();
        device.OpenSettings();
        device.WaitUntil(() => device.Game.Game.Scenes.All<Label>().Any(label => label.Text == "The last login did not work."), "the message");
    }

    /// <summary>Only testers can select a server environment through a link. Each environment keeps its own data.</summary>
    [Fact]
    public void Server_environments_keep_separate_accounts_and_saves()
    {
        using var device = new FamilyTestDevice(fixture.Services);
        device.BeginToPlay();
        device.Earn(8);
        var account = device.Login.CurrentUserId;
        device.Arguments = ["--tester", "pawnhollow://play?testDomain=stub"];
        device.Restart();
        device.Tap("AccountFound.Next");
        device.BeginToPlay();
        device.Earn(2);
        Assert.NotEqual(account, device.Login.CurrentUserId);
        Assert.False(device.Services.Get<Core.AmplitudeWebSettings>().CanSend);
        device.Arguments = [];
        device.Restart();
        device.WaitForScene("Title");
        Assert.Equal((account, 8), (device.Login.CurrentUserId, device.Progress.Status.Crowns));
        (device.LacksServiceAddresses, device.Arguments) = (true, ["--tester"]);
        device.Restart();
        device.WaitForScene("Title");
        Assert.Equal(2, device.Progress.Status.Crowns);
    }

    /// <summary>Delays all responses, in game time.</summary>
    private void Delay(FamilyTestDevice device, TimeSpan delay)
    {
        var faultInjection = fixture.Services.FaultInjection;
        (faultInjection.FaultMode, faultInjection.Delay, faultInjection.Clock) = (LocalServices.FaultMode.Slow, delay, device.TestTimeProvider);
        device.TestTimeProvider.FollowsGameTime = true;
    }
}
