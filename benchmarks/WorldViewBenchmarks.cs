using System.Numerics;
using Pawnhollow.Content;
using Pawnhollow.Framework;
using SkiaSharp;

namespace Pawnhollow.Benchmarks;

/// <summary>Cost of drawing the world while the camera follows the player's piece, with 24 animated pieces in view.</summary>
public static class WorldViewBenchmarks
{
    [Measured("A moving view of the world by a software driver", 12)]
    public static double OnSoftwareDriver()
    {
        using var screen = new GpuTestSurface(new SKSizeI(1280, 720));
        return Frame(screen, nameof(OnSoftwareDriver));
    }

    [Measured("A moving view of the world on the processor", 16)]
    public static double OnProcessor()
    {
        using var screen = new MemoryScreen(new SKSizeI(1280, 720));
        return Frame(screen, nameof(OnProcessor));
    }

    private static double Frame(ISurface screen, string name)
    {
        using var game = new BenchmarkGame(
            game => ChessPieceBodies.AddTo(game.Content), game => BoardRules.AddTo(game.Content),
            game => GroundTiles.AddTo(game.Content), game => BoardTemplates.AddTo(game.Content), game => game.Services.Bind<AudioSystem>());
        game.Game.Display.Surface = screen;
        var load = game.Game.Scenes.Load("World", new World()).AsTask();
        while (!load.IsCompleted) game.Game.Step(1.0 / 60);
        var time = game.FrameTime(240, 60);
        if (Environment.GetEnvironmentVariable("PAWNHOLLOW_PICTURES") is { } folder)
        {
            using var snapshot = screen is GpuTestSurface gpu ? gpu.Snapshot() : ((MemoryScreen)screen).Snapshot();
            snapshot.Save(Path.Combine(folder, name + ".png"));
        }
        game.Game.Display.Surface = null;
        return time;
    }

    private sealed class World() : BoardScene(Legend.Read("World", Drawing))
    {
        private static readonly BoardLegend Legend = new BoardLegend().Ground('.', "beach/sand").Ground('~', "beach/water", walkable: false)
            .Ground('=', "beach/sand", over: "beach/path").Ground(':', "beach/shallow")
            .Object('k', "white k").Object('q', "white q").Object('r', "white r").Object('b', "white b").Object('n', "white n")
            .Object('p', "white p")
            .Object('K', "black k").Object('Q', "black q").Object('R', "black r").Object('B', "black b").Object('N', "black n")
            .Object('P', "black p")
            .Object('#', "beach/wall").Object('o', "beach/rock-1");

        /// <summary>A part of the map, repeated over a large area.</summary>
        private static readonly string[] Tile = ["..===.~~", ".k=.p.~~", "..=..r.:", "o.=Q.##.", "..=.n.#.", "~.===B..", "~~..=...",
            "~~:.=P.~"];

        private static string Drawing =>
            string.Join('\n', Enumerable.Range(0, 24).Select(row => string.Concat(Enumerable.Repeat(Tile[row % Tile.Length], 6))));

        public override void Build(Scene scene)
        {
            base.Build(scene);
            var traveller = new GameObject("Traveller", new Traveller());
            scene.Add(traveller);
            scene.Services.Get<CameraSystem>().Follow = traveller;
        }
    }

    /// <summary>Moves along an ellipse, three to six cells per second.</summary>
    private sealed class Traveller : Component
    {
        protected override void Update()
        {
            var (sine, cosine) = MathF.SinCos((float)Game.Clock.Time * 0.5f);
            GameObject.Position = new Vector2(24 + cosine * 12, 11 + sine * 6);
        }
    }
}
