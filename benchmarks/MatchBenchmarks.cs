using Pawnhollow.Content;
using SkiaSharp;

namespace Pawnhollow.Benchmarks;

/// <summary>Frame time of a chess match with all pieces on the board, while the strongest opponent thinks.</summary>
public static class MatchBenchmarks
{
    /// <summary>A position that is in no opening book, so that the opponent has to search.</summary>
    private const string Position = "rnbqkbnr/1p1p1ppp/p3p3/2p5/2P5/P3P3/1P1P1PPP/RNBQKBNR w KQkq - 0 4";

    private const int Turns = 5;

    /// <summary>Number of frames measured in each turn. The opponent thinks a little longer than that.</summary>
    private const int FramesOfTurn = 40;

    [Measured("A frame of a match on the processor", 16)]
    public static double OnProcessor()
    {
        using var screen = new MemoryScreen(new SKSizeI(1280, 720));
        return Frame(screen);
    }

    [Measured("A frame of a match by a software driver", 12)]
    public static double OnSoftwareDriver()
    {
        using var surface = new GpuTestSurface(new SKSizeI(1280, 720));
        return Frame(surface);
    }

    private static double Frame(ISurface screen)
    {
        using var game = new BenchmarkGame(AllContent.Install);
        game.Game.Display.Surface = screen;
        game.Load(nameof(Versus));
        var scene = game.Game.Scenes.Active!;
        var match = scene.Find<MultiplayerController>()!;
        Use("rival-king");
        Use("swap");
        game.FrameTime(60, 0);
        Use("start");
        game.FrameTime(120, 0);
        var time = 0.0;
        for (var turn = 0; turn < Turns; turn++)
        {
            game.Game.InMainThread(() => scene.Find<MultiplayerDebugSystem>()!.ForceRestartWithCustomState(Position));
            while (match.IsMoving) game.Game.Step(1.0 / 60);
            time += game.FrameTime(FramesOfTurn, 0) / Turns;
        }
        game.Game.Display.Surface = null;
        return time;

        void Use(string name) => game.Game.InMainThread(() => scene.All<Control>().First(control => control.GameObject.Name == name).Activate());
    }
}
