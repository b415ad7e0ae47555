using System.Diagnostics;
using System.Globalization;
using SkiaSharp;

namespace Pawnhollow.Desktop;

/// <summary>
/// Benchmark: starts the first board from the title screen and prints the longest time between two frames, in milliseconds.
/// </summary>
internal sealed class FirstBoardBenchmark : ISurface
{
    private readonly Game game;
    private readonly ISurface screen;
    private long lastFrame = Stopwatch.GetTimestamp();
    private TimeSpan longest;

    private FirstBoardBenchmark(Game game)
    {
        this.game = game;
        screen = game.Display.Surface!;
        game.Display.Surface = this;
    }

    public static async Task Begin(Game game)
    {
        await Waiting.Until(() => game.Scenes.Active is not null);
        var title = game.Scenes.Active;
        await Waiting.RealSeconds(2);
        var benchmark = new FirstBoardBenchmark(game);
        var size = game.Display.Size;
        var play = new System.Numerics.Vector2(size.Width / 2f, size.Height * 0.42f);
        game.Input.Press(play);
        game.Input.Release(play);
        await Waiting.Until(() => game.Scenes.Active != title && game.Display.Cover is null);
        // Include the time in which the cover opens and the board becomes visible.
        await Waiting.RealSeconds(2);
        Console.WriteLine(benchmark.longest.TotalMilliseconds.ToString("0", CultureInfo.InvariantCulture));
        game.Quit();
    }

    public SKCanvas? Begin() => screen.Begin();

    public void End()
    {
        screen.End();
        var frameTime = Stopwatch.GetElapsedTime(lastFrame);
        if (frameTime > longest) longest = frameTime;
        lastFrame = Stopwatch.GetTimestamp();
    }
}
