using System.Numerics;
using Pawnhollow.Desktop;
using SkiaSharp;

namespace Pawnhollow.Benchmarks;

/// <summary>Cost of drawing a busy board: 40 x 24 cells in three layers, 200 moving pieces, ten panels with text.</summary>
public static class DrawingBenchmarks
{
    [Measured("Drawing a busy board on the processor", 8)]
    public static double OnProcessor()
    {
        using var game = BusyBoard();
        using var screen = new MemoryScreen(game.Game.Display.Size);
        return Frame(game, screen);
    }

    [Measured("Drawing a busy board by a software driver", 12)]
    public static double OnSoftwareDriver()
    {
        using var screen = new GpuTestSurface(new SKSizeI(1280, 720));
        using var game = BusyBoard();
        return Frame(game, screen);
    }

    [Measured("Memory with all pictures loaded, drawn by the processor", 250, "MB")]
    public static double MemoryOnProcessor()
    {
        using var game = BusyBoard();
        using var screen = new MemoryScreen(game.Game.Display.Size);
        return Memory(game, screen);
    }

    [Measured("Memory with all pictures loaded, drawn by a software driver", 250, "MB")]
    public static double MemoryOnSoftwareDriver()
    {
        HeapSettings.ReturnLargeBlocks();
        using var screen = new GpuTestSurface(new SKSizeI(1280, 720));
        using var game = BusyBoard();
        return Memory(game, screen);
    }

    private static double Memory(BenchmarkGame game, ISurface screen)
    {
        Frame(game, screen);
        var art = Path.Combine(game.Game.Settings.AssetsFolder, "art");
        // Leave out the picture file with all controls, which is never shown as a whole.
        var load = game.Game.Display.Pictures.Load([.. Directory.EnumerateFiles(art, "*.svg", SearchOption.AllDirectories)
            .Where(file => !file.Contains("interface"))
            .Select(file => Path.ChangeExtension(Path.GetRelativePath(art, file), null).Replace('\\', '/'))]);
        while (!load.IsCompleted) game.Game.Step(1.0 / 60);
        return Environment.WorkingSet / 1e6;
    }

    private static double Frame(BenchmarkGame game, ISurface screen)
    {
        game.Game.Display.Surface = screen;
        var time = game.FrameTime(120, 30);
        if (Environment.GetEnvironmentVariable("PAWNHOLLOW_PICTURES") is { } folder)
        {
            using var snapshot = screen is GpuTestSurface gpu ? gpu.Snapshot() : ((MemoryScreen)screen).Snapshot();
            snapshot.Save(Path.Combine(folder, screen.GetType().Name + ".png"));
        }
        game.Game.Display.Surface = null;
        return time;
    }

    private static BenchmarkGame BusyBoard()
    {
        var game = new BenchmarkGame();
        game.Game.InMainThread(() => Build(game.Game));
        return game;
    }

    private static void Build(Game game)
    {
        var scene = game.Scenes.PersistentScene;
        scene.Add(new GameObject("Camera", new Camera()));
        string[][] layers =
        [
            ["beach/tiles#sand-light-1", "beach/tiles#sand-dark-1", "beach/tiles#sand-light-2", "beach/tiles#sand-dark-2"],
            ["beach/tiles#path-1100", "beach/tiles#path-0110"],
            ["beach/tiles#track", "beach/tiles#steps"],
        ];
        for (var layer = 0; layer < layers.Length; layer++)
        {
            var tiles = layers[layer].Select(name => new Tile(game.Content.Get<Picture>(name))).ToArray();
            var map = new TileMap { Order = layer };
            for (var x = -20; x < 20; x++)
            {
                for (var y = -12; y < 12; y++) map[new Cell(x, y)] = tiles[(x + y & 1) + (tiles.Length > 2 && x % 3 == 0 ? 2 : 0)];
            }
            scene.Add(new GameObject("Layer", map));
        }
        string[] things = ["beach/things/rock-1", "beach/things/bucket", "beach/things/starfish", "beach/things/shell", "items/coin",
            "items/key"];
        for (var i = 0; i < 200; i++)
        {
            var walker = new Walker { Start = new Vector2(i % 20 * 0.8f - 7.6f, i / 20 * 0.85f - 3.9f), Beat = i };
            scene.Add(new GameObject("Piece", new Sprite(things[i % things.Length]) { Order = 5 }, walker));
        }
        var canvas = new Canvas();
        for (var i = 0; i < 10; i++)
        {
            var panel = new Image("panel") { Size = new Vector2(240, 200) }.At(Anchor.Middle, i % 5 * 250 - 500, i / 5 * 300 - 150);
            panel.Add(new Label("Five lines of text\nthat everybody can read:\nthe king walks one step,\nthe queen as far\nas she likes.", 16)
                .At(Anchor.Middle, 0, 0));
            canvas.Add(panel);
        }
        scene.Add(canvas.GameObject);
    }

    private sealed class Walker : Component
    {
        public Vector2 Start { get; init; }

        public float Beat { get; init; }

        protected override void Update()
        {
            var time = (float)Game.Clock.Time + Beat;
            GameObject.Position = Start + new Vector2(MathF.Sin(time), MathF.Cos(time * 1.3f)) * 0.4f;
        }
    }
}
