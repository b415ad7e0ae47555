using System.Diagnostics;
using Pawnhollow.Content;
using Pawnhollow.Scenes;
using SkiaSharp;

namespace Pawnhollow.Benchmarks;

/// <summary>What the chapters cost.</summary>
public static class ChapterBenchmarks
{
    /// <summary>The first square of each board, from the lower left corner of the map.</summary>
    private static readonly Dictionary<string, Cell[]> Boards = new()
    {
        [nameof(BeachChapter)] =
            [new(6, 3), new(14, 3), new(23, 3), new(26, 9), new(18, 10), new(9, 10), new(2, 15), new(11, 17), new(18, 17)],
        [nameof(MeadowChapter)] =
            [new(1, 2), new(11, 2), new(21, 2), new(29, 6), new(20, 9), new(11, 9), new(9, 16), new(16, 19), new(24, 19)],
    };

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

    [Measured("A frame of the beach by a software driver", 12)]
    public static double OnCard()
    {
        using var screen = new CardScreen(new SKSizeI(1280, 720));
        return Frame(screen, nameof(BeachChapter));
    }

    [Measured("Longest frame when another board comes, on the processor", 50)]
    public static double AnotherBoard() => LongestFrame(nameof(BeachChapter));

    [Measured("Longest frame when another board of the meadow comes, on the processor", 50)]
    public static double AnotherBoardOfTheMeadow() => LongestFrame(nameof(MeadowChapter));

    /// <summary>The median over the boards of the longest frame after the king has come there.</summary>
    private static double LongestFrame(string chapter)
    {
        using var screen = new MemoryScreen(new SKSizeI(1280, 720));
        using var game = new BenchmarkGame(AllContent.Install);
        game.Game.Display.Surface = screen;
        game.Load(chapter);
        game.FrameTime(1);
        var king = game.Game.Scenes.All<BoardPiecePlayer>().First().BoardPiece;
        var longest = Boards[chapter].Select(cell =>
        {
            game.Game.InMainThread(() =>
            {
                king.Cell = cell;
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
