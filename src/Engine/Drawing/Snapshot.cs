using SkiaSharp;

namespace Pawnhollow.Engine;

/// <summary>A picture of a moment, to be looked at or compared.</summary>
public sealed class Snapshot(SKImage image) : IDisposable
{
    private readonly SKBitmap pixels = SKBitmap.FromImage(image);

    public int Width => pixels.Width;

    public int Height => pixels.Height;

    public SKColor this[int x, int y] => pixels.GetPixel(x, y);

    /// <summary>Writes it as a PNG file.</summary>
    public void Save(string path)
    {
        if (Path.GetDirectoryName(path) is { Length: > 0 } folder) Directory.CreateDirectory(folder);
        using var data = image.Encode(SKEncodedImageFormat.Png, 100);
        using var file = File.Create(path);
        data.SaveTo(file);
    }

    /// <summary>The share of pixels, from 0 to 1, in which any channel differs by more than the tolerance.</summary>
    public double Difference(Snapshot other, int tolerance = 4)
    {
        if (other.Width != Width || other.Height != Height) return 1;
        var different = 0;
        var mine = pixels.GetPixelSpan();
        var others = other.pixels.GetPixelSpan();
        for (var i = 0; i < mine.Length; i += 4)
        {
            for (var channel = 0; channel < 4; channel++)
            {
                if (Math.Abs(mine[i + channel] - others[i + channel]) <= tolerance) continue;
                different++;
                break;
            }
        }
        return different / (double)(Width * Height);
    }

    public void Dispose()
    {
        pixels.Dispose();
        image.Dispose();
    }
}
