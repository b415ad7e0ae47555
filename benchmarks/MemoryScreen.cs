using SkiaSharp;

namespace Pawnhollow.Benchmarks;

/// <summary>Draws the frames into memory, as on a machine without a GPU.</summary>
public sealed class MemoryScreen(SKSizeI size) : ISurface, IDisposable
{
    private readonly SKSurface surface = SKSurface.Create(
        new SKImageInfo(size.Width, size.Height, SKImageInfo.PlatformColorType, SKAlphaType.Premul));

    public SKCanvas Begin() => surface.Canvas;

    SKCanvas? ISurface.Begin() => Begin();

    public void End() => surface.Flush();

    public Snapshot Snapshot() => new(surface.Snapshot());

    public void Dispose() => surface.Dispose();
}
