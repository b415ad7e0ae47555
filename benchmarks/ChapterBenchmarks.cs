using System.Diagnostics;
using Pawnhollow.Content;
using Pawnhollow.Scenes;
using SkiaSharp;

namespace Pawnhollow.Benchmarks;

/// <summary>What the first chapter costs.</summary>
public static class ChapterBenchmarks
{
    [Measured("A frame of the beach on the processor", 8)]
    public static double OnProcessor()
    {
        using var screen = new MemoryScreen(new SKSizeI(1280, 720));
        return Frame(screen);
    }

    [Measured("A frame of the beach by a software driver", 12)]
    public static double OnCard()
    {
        using var screen = new CardScreen(new SKSizeI(1280, 720));
        return Frame(screen);
    }

    private static double Frame(ISurface screen)
    {
        using var game = new BenchmarkGame(AllContent.Install);
        game.Game.Display.Surface = screen;
        game.Load(nameof(BeachChapter));
        var time = game.FrameTime(240, 240);
        game.Game.Display.Surface = null;
        return time;
    }
}
