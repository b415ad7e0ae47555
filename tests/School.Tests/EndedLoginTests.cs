using Pawnhollow.Backend;
using Pawnhollow.LocalServices;
using Pawnhollow.School;

namespace Pawnhollow.Tests;

/// <summary>A login ends, for example during the holidays, and a child wants to play on that computer.</summary>
public sealed class EndedLoginTests(ServicesFixture fixture) : IClassFixture<ServicesFixture>
{
    /// <summary>
    /// Thirty computers start at once, so the login server is slow. The child taps "play" before, while or after it refuses the login.
    /// </summary>
    /// <param name="secondsToAnswer">Time of each response.</param>
    [Theory]
    [InlineData(0.5)]
    [InlineData(5)]
    [InlineData(8)]
    public void Refused_login_opens_login_screen_only_after_the_game(double secondsToAnswer)
    {
        using var device = StartWithMia(game =>
        {
            game.Services.Unbind<PrePlaySyncSettings>();
            game.Services.Bind(new PrePlaySyncSettings());
        });
        device.ExpireStoredLogin(isRefused: true);
        device.TestTimeProvider.FollowsGameTime = true;
        device.Restart(() => (fixture.Services.FaultInjection.FaultMode, fixture.Services.FaultInjection.Delay, fixture.Services.FaultInjection.Clock) =
            (FaultMode.Slow, TimeSpan.FromSeconds(secondsToAnswer), device.TestTimeProvider));
        for (var frame = 0; device.Scene is "Login" or "MainMenu" && frame < 3600; frame++)
        {
            if (frame % 15 == 0 && device.Game.Game.Input.Find("launch") is { } launch) device.Game.Tap(launch);
            else device.Game.Step();
            // With a fast server, the login screen opens first.
            if (device.Game.Game.Input.Find("Student") is not null) return;
        }
        device.WaitForScene("OpeningFilm", "BeachChapter");
        device.Game.Load("BeachChapter");
        device.Game.Wait(30);
        fixture.ResetFaults();
        device.TestTimeProvider.FollowsGameTime = false;
        // The lid is closed during the break.
        device.Game.RunOnMainThread(() => device.Game.Game.SetSuspended(true));
        device.TestTimeProvider.Advance(TimeSpan.FromHours(2));
        device.Game.RunOnMainThread(() => device.Game.Game.SetSuspended(false));
        device.Game.Wait(5);
        Assert.Equal(("BeachChapter", "pupil-mia"), (device.Scene, device.Services.Get<CurrentProfile>().Profile.Id));
        device.EnableAssistMode();
        device.Tap("who plays menu");
        device.Tap("Pebblecap.StatusMenu.OtherChild");
        device.WaitForText("Login.Ended.Teacher");
        device.LogIn(UserType.Teacher, "Ada Berg");
        device.WaitForScene("MainMenu");
        Assert.True(device.HasAssistMode);
    }

    /// <summary>The login server refuses a valid login once, and is down for maintenance a moment later.</summary>
    [Fact]
    public void Login_refused_only_once_is_kept()
    {
        var requests = 0;
        using var server = new TestServer { Answer = _ => requests++ == 0 ? (400, """{"error":"invalid_grant"}""") : (503, "") };
        using var device = StartWithMia();
        device.ExpireStoredLogin();
        device.Restart(() => device.EditServiceAddresses(text =>
            text.Replace(fixture.Services.Address.TrimEnd('/') + "/token", server.Address + "token", StringComparison.Ordinal)));
        device.WaitForScene("MainMenu");
        device.Game.WaitForExternal(() => requests > 1);
        device.Game.Wait(5);
        Assert.Equal((true, "MainMenu"), (device.Services.Get<ILoginAccessController>().LoggedIn, device.Scene));
        Assert.Single(device.Children);
    }

    /// <summary>The pupil leaves the list while its game is loading, or the login ends while it plays. No other pupil's game may start instead.</summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Play_without_pupil_or_login_leads_to_login_screen(bool isLoading)
    {
        using var device = StartWithMia();
        device.Game.Tap("launch");
        device.Game.Until(() => device.Services.Get<Scenes.SceneSystem>().LoadingQueue.Count > 0);
        if (!isLoading) device.WaitForScene("OpeningFilm", "BeachChapter");
        device.Game.RunOnMainThread(() =>
        {
            if (isLoading) device.Services.Get<PupilRoster>().ArchiveAll();
            _ = device.Services.Get<LoginAccessController>().Logout();
        });
        if (!isLoading)
        {
            device.Game.Load("BeachChapter");
            device.Tap("who plays menu");
            device.Tap("Pebblecap.StatusMenu.OtherChild");
        }
        device.WaitFor("Student");
        Assert.Equal("Login", device.Scene);
    }

    /// <summary>The laptop has slept for a night in the middle of the game. "Try again" would never help.</summary>
    [Fact]
    public void Class_code_with_ended_login_asks_for_new_login()
    {
        using var device = new SchoolTestDevice(fixture.Services);
        device.LogIn(UserType.Student, "Noah");
        device.Tap("this is me");
        device.WaitForScene("OpeningFilm");
        device.Game.Load("BeachChapter");
        device.ExpireLogin(isRefused: true);
        device.Tap("who plays menu");
        device.Tap("Pebblecap.StatusMenu.JoinClass");
        device.Tap("Pebblecap.Yes");
        device.WaitFor("code");
        device.Type("shel2");
        device.Tap("join");
        device.WaitForText("Login.Ended.Student");
        device.SavePictures("school-03-login-ended");
    }

    private SchoolTestDevice StartWithMia(Action<Game>? more = null)
    {
        var device = new SchoolTestDevice(fixture.Services, more: more);
        device.LogIn(UserType.Teacher, "Ada Berg");
        device.WaitForScene("MainMenu");
        device.ImportPupils("pupil-mia");
        device.Tap("back");
        return device;
    }
}
