using System.Diagnostics;
using System.Text.Json.Nodes;
using Pawnhollow.LocalServices;
using Pawnhollow.Sync;

namespace Pawnhollow.Tests;

/// <summary>The account of a family stores when each child has played last, and how long.</summary>
public sealed class PlayTimeTests(ServicesFixture fixture) : IClassFixture<ServicesFixture>
{
    [Fact]
    public void Play_time_is_sent_when_game_loses_focus_or_closes()
    {
        using var device = new FamilyTestDevice(fixture.Services);
        device.BeginToPlay();
        device.Game.RunOnMainThread(() => device.Game.Game.SetFocused(false));
        device.Game.RunOnMainThread(() => device.Game.Game.SetFocused(true));
        device.Game.Step(3 * 60, 0.1);
        device.Game.RunOnMainThread(() => device.Game.Game.SetFocused(false));
        device.Game.Step(50, 0.1);
        device.WaitUntil(() => Known(device) is { } record && (int)record["lastPlayDuration"]! == 18_000, "18 seconds");
        Assert.Equal("LEARNING_PATH 1", $"{Known(device)!["type"]} {Known(device)!["version"]}");
        Assert.InRange((long)Known(device)!["lastPlayTime"]!, DateTimeOffset.UtcNow.AddMinutes(-1).ToUnixTimeMilliseconds(), long.MaxValue);

        device.Game.RunOnMainThread(() => device.Game.Game.SetFocused(true));
        device.Game.Step(25, 0.1);
        device.Game.Game.ShutdownTimeout = 60;
        device.Restart(() => Assert.Equal(2000, (int)Known(device)!["lastPlayDuration"]!));
    }

    [Fact]
    public void Play_time_is_counted_per_child()
    {
        using var device = new FamilyTestDevice(fixture.Services);
        device.LogIn("Eva Lind");
        device.SelectProfile("child-nora");
        device.Game.Step(600, 0.1);
        device.Game.Load(nameof(Family.WhoPlays));
        device.SelectProfile("child-emil");
        device.Game.Step(30, 0.1);
        device.Game.RunOnMainThread(() => device.Game.Game.SetFocused(false));
        device.WaitUntil(() => Seconds("child-nora") > 0 && Seconds("child-emil") > 0, "both");
        Assert.InRange(Seconds("child-nora"), 60, 90);
        Assert.InRange(Seconds("child-emil"), 3, 40);
    }

    [Fact]
    public void Slow_service_does_not_delay_exit()
    {
        using var device = new FamilyTestDevice(fixture.Services);
        device.BeginToPlay();
        fixture.Services.FaultInjection.FaultMode = FaultMode.Slow;
        var start = Stopwatch.GetTimestamp();
        // A busy machine may need some seconds, but the slow service takes far longer than this limit.
        device.Restart(() => Assert.InRange(Stopwatch.GetElapsedTime(start).TotalSeconds, 0, 60));
        device.Game.ExpectNoFailures();
    }

    private int Seconds(string child) => (int?)Known(child)?["lastPlayDuration"] / 1000 ?? 0;

    private JsonObject? Known(FamilyTestDevice device) => Known(device.Children.Current!.IdInAccount);

    private JsonObject? Known(string id) => fixture.Services.TestUserStore.Read(all =>
        all.Children.Find(child => child.Id == id)?.Records.GetValueOrDefault("com.pawnhollow.game/LEARNING_PATH"));
}
