using System.Diagnostics;
using Pawnhollow.Content;

namespace Pawnhollow.Benchmarks;

/// <summary>A game without a window, which measures time and memory of its frames.</summary>
public sealed class BenchmarkGame : IDisposable
{
    private readonly string folder = Directory.CreateTempSubdirectory("pawnhollow-").FullName;

    public BenchmarkGame(params Action<Game>[] parts) => Game = new Game(new GameSettings
    {
        DataFolder = folder,
        CacheFolder = Path.Combine(AppContext.BaseDirectory, "cache"),
        Seed = 1,
        Installers = [GameTheme.Install, .. parts],
    });

    public Game Game { get; }

    /// <summary>Loads a scene without a transition.</summary>
    public void Load(string scene)
    {
        Task? load = null;
        Game.InMainThread(() => load = Game.Scenes.Load(scene).AsTask());
        while (!load!.IsCompleted) Game.Step(1.0 / 60);
        if (load.Exception is { } failure) throw failure;
    }

    /// <summary>The mean frame time in milliseconds, after a warm-up.</summary>
    public double FrameTime(int frames = 300, int warmUp = 100)
    {
        for (var i = 0; i < warmUp; i++) Game.Step(1.0 / 60);
        var watch = Stopwatch.StartNew();
        for (var i = 0; i < frames; i++) Game.Step(1.0 / 60);
        return watch.Elapsed.TotalMilliseconds / frames;
    }

    /// <summary>The mean number of bytes that a frame allocates, after a warm-up.</summary>
    public double FrameBytes(int frames = 300, int warmUp = 100)
    {
        for (var i = 0; i < warmUp; i++) Game.Step(1.0 / 60);
        var before = GC.GetAllocatedBytesForCurrentThread();
        for (var i = 0; i < frames; i++) Game.Step(1.0 / 60);
        return (GC.GetAllocatedBytesForCurrentThread() - before) / (double)frames;
    }

    public void Dispose()
    {
        Game.Dispose();
        Directory.Delete(folder, true);
    }
}
