using Pawnhollow.Content;
using SkiaSharp;

namespace Pawnhollow.Benchmarks;

/// <summary>Frame times of the chapters.</summary>
public static class ChapterBenchmarks
{
    [Measured("A frame of the beach on the processor", 8)]
    public static double OnProcessor()
    {
        using var screen = new MemoryScreen(new SKSizeI(1280, 720));
        return Frame(screen, nameof(BeachChapter));
    }

    [Measured("A frame of the meadow on the processor", 8)]
    public static double Meadow()
    {
        using var screen = new MemoryScreen(new SKSizeI(1280, 720));
        return Frame(screen, nameof(MeadowChapter));
    }

    [Measured("A frame of the snow on the processor", 8)]
    public static double Snow()
    {
        using var screen = new MemoryScreen(new SKSizeI(1280, 720));
        return Frame(screen, nameof(SnowChapter));
    }

    [Measured("A frame of the castle on the processor", 8)]
    public static double Castle()
    {
        using var screen = new MemoryScreen(new SKSizeI(1280, 720));
        return Frame(screen, nameof(CastleChapter));
    }

    [Measured("A frame of the beach by a software driver", 12)]
    public static double OnSoftwareDriver()
    {
        using var surface = new GpuTestSurface(new SKSizeI(1280, 720));
        return Frame(surface, nameof(BeachChapter));
    }

    [Measured("Longest frame when another board comes, on the processor", 50)]
    public static double AnotherBoard() => LongestFrame(nameof(BeachChapter));

    [Measured("Longest frame when another board of the meadow comes, on the processor", 50)]
    public static double AnotherBoardOfTheMeadow() => LongestFrame(nameof(MeadowChapter));

    [Measured("Longest frame when another board of the snow comes, on the processor", 50)]
    public static double AnotherBoardOfTheSnow() => LongestFrame(nameof(SnowChapter));

    [Measured("Longest frame when another board of the castle comes, on the processor", 50)]
    public static double AnotherBoardOfTheCastle() => LongestFrame(nameof(CastleChapter));

    /// <summary>The longest frame after the player's piece has come to another board, as the median of all boards.</summary>
    private static double LongestFrame(string chapter)
    {
        using var screen = new MemoryScreen(new SKSizeI(1280, 720));
        using var game = new BenchmarkGame(AllContent.Install);
        game.Game.Display.Surface = screen;
        game.Load(chapter);
        game.FrameTime(1);
        var king = game.Game.Scenes.All<BoardPiecePlayer>().First().BoardPiece;
        var longest = game.Game.Scenes.All<BoardSequence>().First().Boards.Select(board =>
        {
            game.Game.InMainThread(() =>
            {
                king.Cell = board.Navigation.First();
                king.UpdatePositionFromCell();
            });
            return Enumerable.Range(0, 60).Max(_ => game.FrameTime(1, 0));
        }).Order().ToArray();
        game.Game.Display.Surface = null;
        return longest[longest.Length / 2];
    }

    private static double Frame(ISurface screen, string chapter)
    {
        using var game = new BenchmarkGame(AllContent.Install);
        game.Game.Display.Surface = screen;
        game.Load(chapter);
        var time = game.FrameTime(240, 240);
        game.Game.Display.Surface = null;
        return time;
    }
}
