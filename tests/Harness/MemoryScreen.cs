using SkiaSharp;

namespace Pawnhollow.Tests;

/// <summary>Replaces the window: draws every frame into the same memory, including what the game reuses from frame to frame.</summary>
public sealed class MemoryScreen(Game game) : ISurface, IDisposable
{
    private SKSurface? surface;

    public SKCanvas Begin()
    {
        if (surface is null || surface.Canvas.DeviceClipBounds.Size != game.Display.Size)
        {
            surface?.Dispose();
            surface = SKSurface.Create(
                new SKImageInfo(game.Display.Size.Width, game.Display.Size.Height, SKImageInfo.PlatformColorType, SKAlphaType.Premul));
        }
        return surface.Canvas;
    }

    SKCanvas? ISurface.Begin() => Begin();

    public void End() => surface!.Flush();

    public Snapshot Snapshot() => new(surface!.Snapshot());

    public void Dispose() => surface?.Dispose();
}
