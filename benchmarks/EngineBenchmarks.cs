using System.Diagnostics;

namespace Pawnhollow.Benchmarks;

/// <summary>Cost of the engine without drawing: components, routines and scene loading.</summary>
public static class EngineBenchmarks
{
    [Measured("2,000 objects with a step, a frame", 0.5)]
    public static double Steps()
    {
        using var game = new BenchmarkGame();
        game.Game.InMainThread(() =>
        {
            for (var i = 0; i < 2000; i++) game.Game.Scenes.PersistentScene.Add(new GameObject("Walker", new Walker()));
        });
        return game.FrameTime();
    }

    [Measured("2,000 waiting routines, a frame", 0.3)]
    public static double Routines()
    {
        using var game = WithRoutines();
        return game.FrameTime();
    }

    [Measured("2,000 waiting routines, memory taken by a frame", 0, "bytes")]
    public static double RoutineBytes()
    {
        using var game = WithRoutines();
        return game.FrameBytes();
    }

    [Measured("An idle frame, memory taken", 0, "bytes")]
    public static double IdleBytes()
    {
        using var game = new BenchmarkGame();
        game.Game.InMainThread(() => game.Game.Scenes.PersistentScene.Add(new GameObject("Walker", new Walker())));
        return game.FrameBytes();
    }

    [Measured("Loading a scene of 1,000 objects", 50)]
    public static double SceneLoad()
    {
        using var game = new BenchmarkGame();
        Routine<Scene>? load = null;
        game.Game.InMainThread(() => load = game.Game.Scenes.Load("Many", new Many()));
        var watch = Stopwatch.StartNew();
        while (load!.IsRunning) game.Game.Step(1.0 / 60);
        game.Game.Step(1.0 / 60);
        return watch.Elapsed.TotalMilliseconds;
    }

    private static BenchmarkGame WithRoutines()
    {
        var game = new BenchmarkGame();
        game.Game.InMainThread(() =>
        {
            for (var i = 0; i < 2000; i++)
            {
                var walker = new Walker();
                game.Game.Scenes.PersistentScene.Add(new GameObject("Walker", walker));
                walker.Enabled = false;
                _ = walker.Run(async () =>
                {
                    while (true) await Frame();
                });
            }
        });
        return game;
    }

    private sealed class Many : SceneTemplate
    {
        public override void Build(Scene scene)
        {
            for (var i = 0; i < 100; i++)
            {
                var gameObject = new GameObject("Row", new Walker());
                for (var j = 0; j < 9; j++) gameObject.Add(new GameObject("Piece", new Walker(), new LinkedComponent()));
                scene.Add(gameObject);
            }
        }
    }

    private sealed class Walker : Component
    {
        private int steps;

        protected override void Update() => steps++;
    }

    private sealed class LinkedComponent : Component
    {
        [Self] private readonly Walker walker = null!;

        protected override void OnStarted() => walker.Enabled = true;
    }
}
