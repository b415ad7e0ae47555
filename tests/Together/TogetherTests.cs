using Pawnhollow.Backend;
using Pawnhollow.Content;
using Pawnhollow.LocalServices;
using Pawnhollow.School;

namespace Pawnhollow.Tests;

/// <summary>The three products side by side, while the services fail as they like.</summary>
[TakesLong]
public sealed class TogetherTests(ServicesFixture fixture) : IClassFixture<ServicesFixture>
{
    private static readonly TimeSpan Duration = LongRun.IsWanted ? TimeSpan.FromHours(1) : TimeSpan.FromSeconds(40);

    /// <summary>How long something goes wrong, at most, and how long it then goes well.</summary>
    private static readonly TimeSpan LongestTrouble = TimeSpan.FromSeconds(8);

    /// <summary>In the long run, by how much more memory the last days may need than the first ones.</summary>
    private const double MostGrowth = 1.25;

    private readonly List<long> memory = [];

    [Fact]
    public async Task EverybodyPlaysOnAndLosesNothing()
    {
        using var alone = new LonelyComputer();
        using var family = new FamilyComputer(fixture.Services);
        using var school = new SchoolComputer(fixture.Services);
        family.BeginToPlay();
        school.LogIn(UserType.Student, "Mia");
        school.Tap("this is me");
        school.WaitForScene("OpeningFilm");
        // From here on a service that keeps silent is given up after as long as a family waits, and not after an hour.
        family.IsInHurry = family.Calendar.CountsFrames = school.Calendar.CountsFrames = true;
        Household[] households =
        [
            new("alone", () => alone.Game, alone.Restart),
            new("family", () => family.Game, () =>
            {
                family.Restart();
                family.WaitForScene("Title", "IslandsOverview");
                _ = new ChapterPlayer(family.Game);
            }),
            new("school", () => school.Game, () =>
            {
                school.Restart();
                school.Tap("play");
                _ = new ChapterPlayer(school.Game);
            }),
        ];
        using var end = new CancellationTokenSource(Duration);
        await Task.WhenAll([.. households.Select((one, index) => Task.Run(() => Play(one, LongRun.FirstSeed + index, end))), Task.Run(() => Fail(end.Token))]);
        fixture.Services.Switches.Trouble = Trouble.None;

        Assert.Equal([], households.SelectMany(one => one.Failures));
        Assert.All(households, one => Assert.True(one.Days > 0));
        if (memory.Count < 40) return;
        var part = memory.Count / 4;
        Assert.InRange(Median(memory[^part..]), 0, Median(memory[part..(2 * part)]) * MostGrowth);
    }

    private static long Median(IEnumerable<long> figures) => figures.Order().ElementAt(figures.Count() / 2);

    /// <summary>Whoever asks a service that fails may say so.</summary>
    private bool IsCaused(LogEntry line) => line.Message.Contains(fixture.Services.Address, StringComparison.Ordinal);

    /// <summary>Whoever fails ends it for all, so that nobody waits an hour for the news.</summary>
    private void Play(Household household, int seed, CancellationTokenSource end)
    {
        try
        {
            household.Play(new Random(seed), IsCaused, end.Token);
        }
        finally
        {
            end.Cancel();
        }
    }

    private async Task Fail(CancellationToken end)
    {
        var random = new Random(LongRun.FirstSeed);
        var troubles = Enum.GetValues<Trouble>();
        while (!end.IsCancellationRequested)
        {
            fixture.Services.Switches.Trouble = troubles[random.Next(troubles.Length)];
            await Task.Delay(LongestTrouble * random.NextDouble(), CancellationToken.None);
            fixture.Services.Switches.Trouble = Trouble.None;
            await Task.Delay(LongestTrouble * random.NextDouble(), CancellationToken.None);
            memory.Add(GC.GetTotalMemory(forceFullCollection: true));
        }
    }
}
