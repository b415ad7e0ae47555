using Pawnhollow.LocalServices;
using Pawnhollow.School;

namespace Pawnhollow.Tests;

/// <summary>Runs the three products at the same time while the services fail at random.</summary>
[SlowTest]
public sealed class UnreliableServicesTests(ServicesFixture fixture) : IClassFixture<ServicesFixture>
{
    private static readonly TimeSpan Duration = LongTests.IsWanted ? TimeSpan.FromHours(1) : TimeSpan.FromSeconds(40);

    /// <summary>Maximum duration of a fault, and of the time without faults after it.</summary>
    private static readonly TimeSpan LongestTrouble = TimeSpan.FromSeconds(8);

    /// <summary>Maximum memory in the last quarter of the long form, relative to the second quarter.</summary>
    private const double MaxGrowth = 1.25;

    private readonly List<long> memory = [];

    [Fact]
    public async Task Products_keep_progress_while_services_fail_at_random()
    {
        using var alone = new StandaloneTestDevice();
        using var family = new FamilyTestDevice(fixture.Services);
        using var school = new SchoolTestDevice(fixture.Services);
        family.BeginToPlay();
        school.LogIn(UserType.Student, "Mia");
        school.Tap("this is me");
        school.WaitForScene("OpeningFilm");
        // From here on, requests time out after the time that a family would wait, not after an hour.
        family.HasPlayerTimeouts = family.TestTimeProvider.FollowsGameTime = school.TestTimeProvider.FollowsGameTime = true;
        DailyPlaySimulation[] households =
        [
            new("alone", () => alone.Game, alone.Restart),
            new("family", () => family.Game, () =>
            {
                family.Restart();
                family.WaitForScene("Title", "IslandsOverview");
                _ = new ChapterDriver(family.Game);
            }),
            new("school", () => school.Game, () =>
            {
                school.Restart();
                school.Tap("play");
                _ = new ChapterDriver(school.Game);
            }),
        ];
        using var end = new CancellationTokenSource(Duration);
        await Task.WhenAll([.. households.Select((one, index) => Task.Run(() => Play(one, LongTests.FirstSeed + index, end))),
            Task.Run(() => Fail(end.Token))]);
        fixture.Services.FaultInjection.FaultMode = FaultMode.None;

        Assert.Equal([], households.SelectMany(one => one.Failures));
        Assert.All(households, one => Assert.True(one.Days > 0));
        if (memory.Count < 40) return;
        var part = memory.Count / 4;
        Assert.InRange(Median(memory[^part..]), 0, Median(memory[part..(2 * part)]) * MaxGrowth);
    }

    private static long Median(IEnumerable<long> figures) => figures.Order().ElementAt(figures.Count() / 2);

    /// <summary>Failures that name the address of the services are caused by the injected faults.</summary>
    private bool IsCaused(LogEntry line) => line.Message.Contains(fixture.Services.Address, StringComparison.Ordinal);

    /// <summary>Plays one household. A failure stops all of them, so that it is reported at once.</summary>
    private void Play(DailyPlaySimulation dailyPlaySimulation, int seed, CancellationTokenSource end)
    {
        try
        {
            dailyPlaySimulation.Play(new Random(seed), IsCaused, end.Token);
        }
        finally
        {
            end.Cancel();
        }
    }

    private async Task Fail(CancellationToken end)
    {
        var random = new Random(LongTests.FirstSeed);
        var troubles = Enum.GetValues<FaultMode>();
        while (!end.IsCancellationRequested)
        {
            fixture.Services.FaultInjection.FaultMode = troubles[random.Next(troubles.Length)];
            await Task.Delay(LongestTrouble * random.NextDouble(), CancellationToken.None);
            fixture.Services.FaultInjection.FaultMode = FaultMode.None;
            await Task.Delay(LongestTrouble * random.NextDouble(), CancellationToken.None);
            memory.Add(GC.GetTotalMemory(forceFullCollection: true));
        }
    }
}
