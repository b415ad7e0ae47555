using SDL;
using SkiaSharp;

namespace Pawnhollow.Desktop;

/// <summary>Draws without a graphics card, straight into the memory of the window.</summary>
internal sealed unsafe class ProcessorSurface(SDL_Window* window) : WindowSurface(window)
{
    public override void End()
    {
        // Fails when the window has changed its size meanwhile; the next frame fits again.
        if (!SDL3.SDL_UpdateWindowSurface(Window)) Forget();
    }

    protected override SKSurface? Create(SKSizeI size)
    {
        var pixels = SDL3.SDL_GetWindowSurface(Window);
        if (pixels is null) return null;
        var order = pixels->format is SDL_PixelFormat.SDL_PIXELFORMAT_XBGR8888 or SDL_PixelFormat.SDL_PIXELFORMAT_ABGR8888
            ? SKColorType.Rgba8888
            : SKColorType.Bgra8888;
        return SKSurface.Create(new SKImageInfo(pixels->w, pixels->h, order, SKAlphaType.Opaque), pixels->pixels, pixels->pitch);
    }
}
