using System.Diagnostics;
using Pawnhollow.Content;
using Pawnhollow.Galleries;
using Pawnhollow.Scenes;

namespace Pawnhollow.Benchmarks;

/// <summary>Frame times of the transition between two scenes.</summary>
public static class TransitionBenchmarks
{
    /// <summary>Measures the first transition after the start, which also has to load its pictures.</summary>
    [Measured("Slowest frame while the first wall of blocks closes", 40)]
    public static double Closing()
    {
        using var game = new BenchmarkGame(AllContent.Install, AllGalleries.Install);
        using var screen = new MemoryScreen(game.Game.Display.Size);
        game.Game.Display.Surface = screen;
        for (var i = 0; i < 30; i++) game.Game.Step(1.0 / 60);
        game.Game.InMainThread(() => _ = game.Game.Services.Get<SceneSystem>().LoadScene(nameof(InterfaceGallery)));
        var slowest = TimeSpan.Zero;
        for (var i = 0; i < 50; i++)
        {
            var start = Stopwatch.GetTimestamp();
            game.Game.Step(1.0 / 60);
            var time = Stopwatch.GetElapsedTime(start);
            if (time > slowest) slowest = time;
        }
        game.Game.Display.Surface = null;
        return slowest.TotalMilliseconds;
    }
}
