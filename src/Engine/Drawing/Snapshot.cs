using System.Runtime.InteropServices;
using SkiaSharp;

namespace Pawnhollow.Engine;

/// <summary>An image of the game at one moment, to save or compare.</summary>
public sealed class Snapshot(SKImage image) : IDisposable
{
    private readonly SKBitmap pixels = SKBitmap.FromImage(image);

    public int Width => pixels.Width;

    public int Height => pixels.Height;

    public SKColor this[int x, int y] => pixels.GetPixel(x, y);

    /// <summary>Saves it as a PNG file.</summary>
    public void Save(string path)
    {
        if (Path.GetDirectoryName(path) is { Length: > 0 } folder) Directory.CreateDirectory(folder);
        using var data = image.Encode(SKEncodedImageFormat.Png, 100);
        using var file = File.Create(path);
        data.SaveTo(file);
    }

    /// <summary>Returns the share of pixels, from 0 to 1, in which any channel differs by more than the tolerance.</summary>
    public double Difference(Snapshot other, int tolerance = 4)
    {
        if (other.Width != Width || other.Height != Height) return 1;
        var different = 0;
        var mine = MemoryMarshal.Cast<byte, uint>(pixels.GetPixelSpan());
        var others = MemoryMarshal.Cast<byte, uint>(other.pixels.GetPixelSpan());
        for (var i = 0; i < mine.Length; i++)
        {
            if (mine[i] != others[i] && Differs(mine[i], others[i], tolerance)) different++;
        }
        return different / (double)mine.Length;
    }

    public void Dispose()
    {
        pixels.Dispose();
        image.Dispose();
    }

    private static bool Differs(uint one, uint other, int tolerance)
    {
        for (var shift = 0; shift < 32; shift += 8)
        {
            if (Math.Abs((int)(one >> shift & 255) - (int)(other >> shift & 255)) > tolerance) return true;
        }
        return false;
    }
}
