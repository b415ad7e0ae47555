namespace Pawnhollow.Tests;

/// <summary>
/// Simulates a child who plays day after day. The game is closed every evening, and all progress must be there the next morning.
/// </summary>
/// <param name="name">Name for failure messages.</param>
/// <param name="game">Returns the game of the current day.</param>
/// <param name="wakeUp">Restarts the game and opens the boards.</param>
public sealed class DailyPlaySimulation(string name, Func<TestGame> game, Action wakeUp)
{
    private const int ActsOfADay = 12;

    /// <summary>Game time until progress is saved, in seconds.</summary>
    private const double UntilSaved = 3;

    /// <summary>Number of finished days.</summary>
    public int Days { get; private set; }

    /// <summary>Logged failures that no injected fault has caused.</summary>
    public List<string> Failures { get; } = [];

    private IReadOnlyProfileStatus Status => game().Game.Scenes.Find(nameof(ProfileContext))!.Services.Get<ProfileStatusManager>().Status;

    /// <summary>Plays day after day, sometimes well and sometimes badly.</summary>
    public void Play(Random random, Func<LogEntry, bool> isCaused, CancellationToken end)
    {
        try
        {
            while (!end.IsCancellationRequested)
            {
                var solver = new ChapterSolver(new ChapterDriver(game()));
                for (var act = 0; act < ActsOfADay && !end.IsCancellationRequested; act++) solver.PlayWithRandomTaps(random);
                game().Wait(UntilSaved);
                // At school, the home button leads to the greeting screen.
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

    /// <summary>The amounts that must be the same after the restart.</summary>
    private (int Crowns, int Coins, int Cards, int Outfits, int Pieces, int Places) Read() =>
        (Status.Crowns, Status.Coins, Status.Cards, Status.Outfits, Status.ChessPieces, Status.Save?.Entities.Count ?? 0);
}
