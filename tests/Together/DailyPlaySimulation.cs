using Pawnhollow.Core;

namespace Pawnhollow.Tests;

/// <summary>A child whose game is switched off every evening, and who must find everything again the next morning.</summary>
/// <param name="name">Who it is, if something goes wrong.</param>
/// <param name="game">The game of today.</param>
/// <param name="wakeUp">Switches it off and on again, and leads to the boards.</param>
public sealed class DailyPlaySimulation(string name, Func<TestGame> game, Action wakeUp)
{
    private const int ActsOfADay = 12;

    /// <summary>In seconds of the game.</summary>
    private const double UntilSaved = 3;

    /// <summary>How many evenings there were.</summary>
    public int Days { get; private set; }

    /// <summary>What has been told that nobody had caused.</summary>
    public List<string> Failures { get; } = [];

    private IReadOnlyProfileStatus Status => game().Game.Scenes.Find(nameof(ProfileContext))!.Services.Get<ProfileStatusManager>().Status;

    /// <summary>Plays day after day, now well and now badly.</summary>
    public void Play(Random random, Func<LogEntry, bool> isCaused, CancellationToken end)
    {
        try
        {
            while (!end.IsCancellationRequested)
            {
                var solver = new ChapterSolver(new ChapterDriver(game()));
                for (var act = 0; act < ActsOfADay && !end.IsCancellationRequested; act++) solver.PlayBadly(random);
                game().Wait(UntilSaved);
                // At school, home is where one is greeted.
                if (game().Game.Scenes.Find(nameof(ProfileContext)) is null) _ = new ChapterDriver(game());
                var evening = Read();
                lock (game().Lines) Failures.AddRange(game().Lines.Where(line => line.IsFailure && !isCaused(line)).Select(line => $"{name}: {line.Message}"));
                wakeUp();
                Assert.Equal(evening, Read());
                Days++;
            }
        }
        catch (Exception exception)
        {
            game().SavePicture($"together-{name}");
            throw new InvalidOperationException($"{name}, day {Days + 1}, in {game().Game.Scenes.Active?.Name}: {exception.Message}", exception);
        }
    }

    /// <summary>All that a child would miss.</summary>
    private (int Crowns, int Coins, int Cards, int Outfits, int Pieces, int Places) Read() =>
        (Status.Crowns, Status.Coins, Status.Cards, Status.Outfits, Status.ChessPieces, Status.Save?.Entities.Count ?? 0);
}
