using SkiaSharp;

namespace Pawnhollow.Tests;

/// <summary>A window in memory. Unlike <c>Display.Snapshot</c>, its frames use the layers and pictures that the game caches.</summary>
public sealed class MemoryScreen(Func<SKSizeI> getSize) : ISurface, IDisposable
{
    private SKSurface? surface;

    public MemoryScreen(Game game) : this(() => game.Display.Size)
    {
    }

    public MemoryScreen(SKSizeI size) : this(() => size)
    {
    }

    /// <summary>Whether only changed areas are painted, as in a window without a GPU.</summary>
    public bool KeepsPixels { get; init; }

    public SKCanvas Begin()
    {
        var size = getSize();
        if (surface is null || surface.Canvas.DeviceClipBounds.Size != size)
        {
            surface?.Dispose();
            surface = SKSurface.Create(new SKImageInfo(size.Width, size.Height, SKImageInfo.PlatformColorType, SKAlphaType.Premul));
        }
        return surface.Canvas;
    }

    SKCanvas? ISurface.Begin() => Begin();

    public void End() => surface!.Flush();

    public Snapshot Snapshot() => new(surface!.Snapshot());

    public void Dispose() => surface?.Dispose();
}
