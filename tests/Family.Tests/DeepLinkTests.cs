using Pawnhollow.Family;

namespace Pawnhollow.Tests;

/// <summary>Deep links come from outside. They may select an existing account or child, and nothing else.</summary>
public sealed class DeepLinkTests(ServicesFixture fixture) : IClassFixture<ServicesFixture>
{
    [Fact]
    public void Deep_link_selects_only_known_accounts_and_profiles()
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

        // A child is signed in already, so the link does not change its account.
        device.Accounts = other.Accounts;
        device.Arguments = ["pawnhollow://play?referrerApp=letterbrook&userId=parent-eva&referrerProfile=child-emil"];
        device.Restart();
        device.WaitForScene("OpeningFilm", "BeachChapter");
        Assert.Equal(nameless, device.Login.CurrentUserId);

        // On a new computer, the link selects the account and the child of the other game, so the child plays at once.
        using var fresh = new FamilyTestDevice(fixture.Services, other.Accounts);
        fresh.WaitFor("AccountFound.Use");
        fresh.Arguments = device.Arguments;
        fresh.Restart();
        fresh.WaitForScene("OpeningFilm", "BeachChapter");
        Assert.Equal(("parent-eva", "child-emil"), (fresh.Login.CurrentUserId, fresh.Children.Current!.Id));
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

    /// <summary>Another game sends a child while the game of a sibling is still loading.</summary>
    [Theory]
    [InlineData("child-emil", "play")]
    [InlineData("child-nora", "who plays", "child child-emil")]
    public void Deep_link_during_load_for_sibling_starts_its_child(string child, params string[] touched)
    {
        using var device = new FamilyTestDevice(fixture.Services);
        device.LogIn("Eva Lind");
        device.SelectProfile("child-nora");
        foreach (var name in touched) device.Game.TapUnhurried(name);
        device.Game.Wait(0.4);
        device.Game.RunOnMainThread(() => device.Game.Game.DeepLinks.Open($"pawnhollow://play?referrerApp=letterbrook&referrerProfile={child}"));
        device.Game.Wait(5);
        device.WaitForScene("OpeningFilm", "BeachChapter");
        Assert.Equal(child, device.Services.Get<CurrentProfile>().Profile.Id);
        device.Game.ExpectNoFailures();
    }

    /// <summary>
    /// Another game sends Tim, who has no profile here. If Ida has played with the only one, his crowns would go into her save.
    /// </summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Deep_link_of_missing_child_does_not_use_profile_of_sibling(bool isRunning)
    {
        const string Link = "pawnhollow://play?referrerApp=letterbrook&referrerProfile=tim";
        using var device = new FamilyTestDevice();
        device.WaitUntilLoaded();
        device.Game.RunToEnd(() => device.Services.Get<DefaultProfiles>().EnsureActiveProfile());
        Follow();
        device.WaitForScene("OpeningFilm", "BeachChapter");
        device.Earn(5);
        Follow();
        device.WaitForScene(nameof(WhoPlays));
        device.Game.Wait(2);
        device.Game.SavePicture($"who-plays-single-{isRunning}");
        device.Tap("new child");
        device.PassGate();
        device.WaitFor("next");

        void Follow()
        {
            if (isRunning && device.Scene == nameof(FamilyIntro))
            {
                device.Restart();
                device.WaitForScene("Title");
            }
            device.Arguments = isRunning ? [] : [Link];
            if (isRunning) device.Game.RunOnMainThread(() => device.Game.Game.DeepLinks.Open(Link));
            else device.Restart();
        }
    }

    /// <summary>The link named another account. When the parent logs out later, it must not count any more.</summary>
    [Fact]
    public void Logout_after_deep_link_signs_in_no_named_account()
    {
        using var other = new FamilyTestDevice(fixture.Services);
        other.SignUp("Anna Home");
        using var device = new FamilyTestDevice(fixture.Services);
        device.LogIn("Eva Lind");
        (device.Accounts, device.Arguments) = (other.Accounts, [$"pawnhollow://play?userId={other.Login.CurrentUserId}"]);
        device.Restart();
        device.WaitForScene("IslandsOverview");
        Assert.Equal("parent-eva", device.Login.CurrentUserId);
        device.Tap("settings");
        device.PassGate();
        device.Tap("log out");
        device.Tap("logout");
        // The account of the other game is offered, but a child can't accept it.
        device.Tap("AccountFound.Use");
        device.PassGate("2019");
        device.WaitUntilLoaded();
        Assert.True(device.Login.CurrentUserIsStubUser);
    }

    /// <summary>The child that the link names has left with its account.</summary>
    [Fact]
    public void Deep_link_during_logout_starts_no_game()
    {
        using var device = new FamilyTestDevice(fixture.Services);
        device.LogIn("Eva Lind");
        device.Game.Load("Title");
        device.OpenSettings();
        device.Tap("log out");
        device.WaitFor("logout");
        device.Game.RunOnMainThread(() => device.Game.Game.DeepLinks.Open("pawnhollow://play?referrerApp=letterbrook&referrerProfile=child-emil"));
        device.Tap("logout");
        device.WaitForScene(nameof(FamilyIntro));
        device.WaitUntilLoaded();
        device.Game.Wait(2);
        Assert.Equal((nameof(FamilyIntro), 0), (device.Scene, device.Children.Count));
    }

    /// <summary>The child already plays when the request fails.</summary>
    [Fact]
    public void Settings_report_confirmed_login_that_timed_out()
    {
        using var other = new FamilyTestDevice(fixture.Services);
        other.LogIn("Eva Lind");
        using var device = new FamilyTestDevice(fixture.Services);
        device.PlayFirstSession();
        (device.Accounts, device.HasPlayerTimeouts) = (other.Accounts, true);
        device.Restart();
        device.Tap("AccountFound.Use");
        Delay(device, TimeSpan.FromMinutes(5));
        device.PassGate();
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
