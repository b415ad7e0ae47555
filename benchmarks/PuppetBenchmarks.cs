using SkiaSharp;

namespace Pawnhollow.Benchmarks;

/// <summary>Cost of animating forty pieces at once.</summary>
public static class PuppetBenchmarks
{
    private static readonly string[] Kinds = ["king", "queen", "rook", "bishop", "knight", "pawn"];
    private static readonly string[] Clips = ["idle", "happy", "check", "threaten"];

    [Measured("40 puppets in motion, a frame without drawing", 0.5)]
    public static double Movements()
    {
        using var game = Crowd();
        return game.FrameTime();
    }

    [Measured("40 puppets in motion, memory taken by a frame without drawing", 0, "bytes")]
    public static double MovementBytes()
    {
        using var game = Crowd();
        return game.FrameBytes();
    }

    [Measured("40 puppets in motion, drawn on the processor", 8)]
    public static double OnProcessor()
    {
        using var game = Crowd();
        using var screen = new MemoryScreen(game.Game.Display.Size);
        return Frame(game, screen);
    }

    [Measured("40 puppets in motion, drawn by a software driver", 12)]
    public static double OnSoftwareDriver()
    {
        using var surface = new GpuTestSurface(new SKSizeI(1280, 720));
        using var game = Crowd();
        return Frame(game, surface);
    }

    private static double Frame(BenchmarkGame game, ISurface screen)
    {
        game.Game.Display.Surface = screen;
        var time = game.FrameTime(120, 30);
        game.Game.Display.Surface = null;
        return time;
    }

    private static BenchmarkGame Crowd()
    {
        var game = new BenchmarkGame();
        game.Game.InMainThread(() =>
        {
            game.Game.Scenes.PersistentScene.Add(new GameObject("Camera", new Camera()));
            for (var i = 0; i < 40; i++)
            {
                var puppet = new Puppet("pieces/" + Kinds[i % Kinds.Length]) { Colours = i % 2 == 0 ? null : "night" };
                var animator = new Animator(new AnimatorState("Start", Clips[i % Clips.Length])) { CycleOffset = i / 40f };
                game.Game.Scenes.PersistentScene.Add(new GameObject("Piece", puppet, animator) { Position = new(i % 10 * 1.5f - 7, i / 10 * 2 - 4) });
            }
        });
        return game;
    }
}
