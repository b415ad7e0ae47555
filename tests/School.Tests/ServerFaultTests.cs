using Pawnhollow.LocalServices;
using Pawnhollow.School;

namespace Pawnhollow.Tests;

/// <summary>Whatever the services answer, a pupil can play, and finds all progress on another computer.</summary>
[SlowTest]
public sealed class ServerFaultTests(ServicesFixture fixture) : IClassFixture<ServicesFixture>
{
    public static TheoryData<FaultMode> Answers { get; } = new(Enum.GetValues<FaultMode>().Except([FaultMode.None, FaultMode.Slow]));

    [Theory]
    [MemberData(nameof(Answers))]
    public void Pupil_progress_survives_every_server_fault(FaultMode answer)
    {
        using var device = new SchoolTestDevice(fixture.Services);
        LogIn(device);
        var before = device.HasAssistMode;

        fixture.Services.FaultInjection.FaultMode = answer;
        device.ExpireStoredLogin();
        device.TestTimeProvider.FollowsGameTime = true;
        device.Restart();
        device.Tap("play");
        device.WaitForScene("BeachChapter");
        ToggleAssistMode(device);
        device.Game.Wait(1);
        device.Game.ExpectNoFailures();

        fixture.ResetFaults();
        device.TestTimeProvider.FollowsGameTime = false;
        device.Restart();
        device.Tap("play");
        device.WaitForScene("BeachChapter");
        Assert.Equal(("Mia", !before), (Assert.Single(device.Children).Nickname, device.HasAssistMode));
        device.Restart();
        using var other = new SchoolTestDevice(fixture.Services);
        LogIn(other);
        Assert.Equal(!before, other.HasAssistMode);
    }

    private static void LogIn(SchoolTestDevice device)
    {
        device.LogIn(UserType.Student, "Mia");
        // The avatar is chosen only at the first login.
        device.Game.WaitForExternal(() => device.Game.Game.Input.Find("this is me") is not null || device.Scene != "Login");
        if (device.Scene == "Login") device.Tap("this is me");
        device.WaitForScene("OpeningFilm", "BeachChapter");
        device.Game.Load("BeachChapter");
    }

    private static void ToggleAssistMode(SchoolTestDevice device) => device.Game.RunOnMainThread(() =>
        device.Services.Get<ProfileFiles>().Use(device.Children.Current!, file => file.Progress.Change(status => status.AssistMode ^= true)));
}
