/*
 * Checks that pictures cached on disk by one run of the game are used by the next, and dropped
 * when stale or damaged. The tests write a drawing with a chosen colour, pivot and timestamp, then
 * start a new Game on the same temporary folder, so files carry the state from one start to the
 * next. If a redrawn file keeps its timestamp, the old colour means that the cache answered, and
 * the new colour means that the drawing was read.
 */
using SkiaSharp;

namespace Pawnhollow.Tests;

public sealed class PictureDiskCacheTests : IDisposable
{
    private static readonly DateTime Noon = new(2026, 1, 1, 12, 0, 0, DateTimeKind.Utc);

    private readonly string folder = Directory.CreateTempSubdirectory("pawnhollow-").FullName;

    private string Drawing => Path.Combine(folder, "art", "square.svg");

    private string CacheFile => Path.Combine(folder, "cache", "pictures");

    public void Dispose() => Directory.Delete(folder, true);

    [Fact]
    public void PictureDiskCache_is_used_until_it_or_drawing_changes()
    {
        Draw("#ff0000", Noon);
        Assert.Equal((SKColors.Red, -40), Look());
        // A changed drawing with the same timestamp shows whether the cache was used.
        Draw("#0000ff", Noon);
        Assert.Equal((SKColors.Red, -40), Look());
        Draw("#0000ff", Noon.AddSeconds(1));
        Assert.Equal((SKColors.Blue, -40), Look());

        var whole = File.ReadAllBytes(CacheFile);
        Draw("#ffff00", Noon.AddSeconds(1));
        // The drawing is yellow now, but the cache still answers blue. So yellow in the loop below
        // can only mean that the damaged bytes were rejected.
        Assert.Equal((SKColors.Blue, -40), Look());
        // An empty file, three stray bytes, a file without its last 9 bytes, and one of full
        // length with a single byte inverted, which a check of the length alone would miss.
        byte[][] damaged = [[], [1, 2, 3], whole[..^9], [.. whole[..^30], (byte)~whole[^30], .. whole[^29..]]];
        foreach (var bytes in damaged)
        {
            File.WriteAllBytes(CacheFile, bytes);
            Assert.Equal((SKColors.Yellow, -40), Look());
        }
    }

    [Fact]
    public void Drawing_is_read_at_each_start_if_cache_is_not_writable()
    {
        File.WriteAllText(Path.GetDirectoryName(CacheFile)!, "A file, not a folder");
        Draw("#ff0000", Noon);
        Assert.Equal((SKColors.Red, -40), Look());
        Draw("#0000ff", Noon);
        Assert.Equal((SKColors.Blue, -40), Look());
    }

    /// <summary>A virus scanner locks the file for a moment. Here, a folder of the same name has the same effect.</summary>
    [Fact]
    public void PictureDiskCache_is_saved_although_file_is_locked_for_a_moment()
    {
        Draw("#ff0000", Noon);
        Directory.CreateDirectory(CacheFile);
        var game = Start();
        game.Display.Pictures.Find("square#all");
        var scan = new Thread(() =>
        {
            Thread.Sleep(100);
            Directory.Delete(CacheFile);
        });
        scan.Start();
        game.Dispose();
        scan.Join();
        // Exactly one file may remain, so a leftover temporary file would fail the test too.
        Assert.Equal([CacheFile], Directory.GetFiles(Path.GetDirectoryName(CacheFile)!));
    }

    [Fact]
    public void Drawing_with_only_pivot_in_cache_is_read_again_when_drawn()
    {
        Draw("#ff0000", Noon);
        // Asks for the pivot without drawing, so the cache gets no colour. The next start
        // therefore mixes the old pivot, -40, with the new colour, blue.
        using (var game = Start()) Assert.Equal(-40, game.Display.Pictures.Find("square#all")!.Pivot.X);
        Draw("#0000ff", Noon, pivot: "-20");
        Assert.Equal((SKColors.Blue, -40), Look());
        // Now the cache has the colour too, not only the pivot.
        Draw("#ff0000", Noon, pivot: "-20");
        Assert.Equal((SKColors.Blue, -40), Look());
    }

    private void Draw(string colour, DateTime written, string pivot = "-40")
    {
        Directory.CreateDirectory(Path.GetDirectoryName(Drawing)!);
        File.WriteAllText(Drawing, $"""
            <svg xmlns="http://www.w3.org/2000/svg" viewBox="-40 -40 80 80"><g id="all" data-pivot="{pivot} 0"><rect x="-40" y="-40" width="80" height="80" fill="{colour}"/></g></svg>
            """);
        // Must follow the write, which sets the timestamp to the current time.
        File.SetLastWriteTimeUtc(Drawing, written);
    }

    private Game Start() => new(new GameSettings
    {
        DataFolder = Path.Combine(folder, "data"),
        AssetsFolder = folder,
        CacheFolder = Path.GetDirectoryName(CacheFile),
    });

    /// <summary>Starts a game and returns the colour and the pivot of the picture.</summary>
    private (SKColor, float) Look()
    {
        using var game = Start();
        var picture = game.Display.Pictures.Find("square#all")!;
        using var pixels = new SKBitmap(80, 80);
        using var canvas = new SKCanvas(pixels);
        canvas.Translate(40, 40);
        picture.Draw(canvas);
        return (pixels.GetPixel(40, 40), picture.Pivot.X);
    }
}
