using System.Diagnostics;
using System.Text.Json.Nodes;
using Pawnhollow.LocalServices;

namespace Pawnhollow.Tests;

/// <summary>The account of a family knows when a child has played last, and how long.</summary>
public sealed class PlayTimeTests(ServicesFixture fixture) : IClassFixture<ServicesFixture>, IDisposable
{
    public void Dispose() => fixture.Mend();

    [Fact]
    public void EachTimeTheGameIsPutAwayOrClosedASpanEnds()
    {
        using var computer = new FamilyComputer(fixture.Services);
        computer.BeginToPlay();
        computer.Game.Do(() => computer.Game.Game.SetFocused(false));
        computer.Game.Do(() => computer.Game.Game.SetFocused(true));
        computer.Game.Step(3 * 60, 0.1);
        computer.Game.Do(() => computer.Game.Game.SetFocused(false));
        computer.Game.Step(50, 0.1);
        computer.Await(() => Known(computer) is { } record && (int)record["lastPlayDuration"]! == 18_000, "18 seconds");
        Assert.Equal("LEARNING_PATH 1", $"{Known(computer)!["type"]} {Known(computer)!["version"]}");
        Assert.InRange((long)Known(computer)!["lastPlayTime"]!, DateTimeOffset.UtcNow.AddMinutes(-1).ToUnixTimeMilliseconds(), long.MaxValue);

        computer.Game.Do(() => computer.Game.Game.SetFocused(true));
        computer.Game.Step(25, 0.1);
        computer.Game.Game.PatienceAtEnd = 60;
        computer.Restart(() => Assert.Equal(2000, (int)Known(computer)!["lastPlayDuration"]!));
    }

    [Fact]
    public void EachChildHasItsOwnTime()
    {
        using var computer = new FamilyComputer(fixture.Services);
        computer.LogIn("Eva Lind");
        computer.LetPlay("child-nora");
        computer.Game.Step(600, 0.1);
        computer.Game.Load(nameof(Family.WhoPlays));
        computer.LetPlay("child-emil");
        computer.Game.Step(30, 0.1);
        computer.Game.Do(() => computer.Game.Game.SetFocused(false));
        computer.Await(() => Seconds("child-nora") > 0 && Seconds("child-emil") > 0, "both");
        Assert.InRange(Seconds("child-nora"), 60, 90);
        Assert.InRange(Seconds("child-emil"), 3, 40);
    }

    [Fact]
    public void NobodyWaitsForASlowServiceWhenTheWindowCloses()
    {
        using var computer = new FamilyComputer(fixture.Services);
        computer.BeginToPlay();
        fixture.Services.Switches.Trouble = Trouble.Slow;
        var start = Stopwatch.GetTimestamp();
        // Far less than the service takes, however busy the machine is.
        computer.Restart(() => Assert.InRange(Stopwatch.GetElapsedTime(start).TotalSeconds, 0, 60));
        computer.Game.ExpectNoFailures();
    }

    private int Seconds(string child) => (int?)Known(child)?["lastPlayDuration"] / 1000 ?? 0;

    private JsonObject? Known(FamilyComputer computer) => Known(computer.Children.Current!.Id);

    private JsonObject? Known(string id) => fixture.Services.Town.Ask(all =>
        all.Children.Find(child => child.Id == id)?.Records.GetValueOrDefault("com.pawnhollow.game/LEARNING_PATH"));
}
