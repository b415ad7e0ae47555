using Pawnhollow.Engine;

namespace Pawnhollow.Tests;

/// <summary>A game without a window, whose clock the test turns by hand. What it writes to its log can be read.</summary>
public sealed class TestGame : IDisposable
{
    public TestGame(params Action<Game>[] parts)
    {
        Folder = Directory.CreateTempSubdirectory("pawnhollow-").FullName;
        Game = new Game(new GameSettings { DataFolder = Folder, Seed = 1, Parts = parts });
        Game.Log.Written += Lines.Add;
    }

    public Game Game { get; }

    public string Folder { get; }

    public List<LogEntry> Lines { get; } = [];

    public IEnumerable<string> Failures => Lines.Where(line => line.IsFailure).Select(line => line.Message);

    /// <summary>Adds objects to the home of the game.</summary>
    public Thing Add(Thing thing)
    {
        Game.InMainThread(() => Game.Scenes.Home.Add(thing));
        return thing;
    }

    public T Add<T>(T component) where T : Component
    {
        Add(new Thing(typeof(T).Name, component));
        return component;
    }

    public void Step(int frames = 1, double seconds = 1.0 / 60)
    {
        for (var i = 0; i < frames; i++) Game.Step(seconds);
    }

    public void Dispose()
    {
        Game.Dispose();
        Directory.Delete(Folder, true);
    }
}
