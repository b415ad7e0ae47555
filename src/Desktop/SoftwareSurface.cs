using SDL;
using SkiaSharp;

namespace Pawnhollow.Desktop;

/// <summary>Draws with the CPU, directly into the window's memory.</summary>
internal sealed unsafe class SoftwareSurface(SDL_Window* window) : WindowSurface(window)
{
    public override bool KeepsPixels => true;

    public override void End()
    {
        // Fails if the window was resized in the meantime. The next frame has the new size.
        if (!SDL3.SDL_UpdateWindowSurface(Window)) Invalidate();
    }

    /// <summary>Copies only the changed areas to the screen.</summary>
    public override void End(IReadOnlyList<SKRectI>? changed)
    {
        if (changed is null)
        {
            End();
            return;
        }
        if (changed.Count == 0) return;
        var parts = new SDL_Rect[changed.Count];
        for (var i = 0; i < parts.Length; i++)
            parts[i] = new SDL_Rect { x = changed[i].Left, y = changed[i].Top, w = changed[i].Width, h = changed[i].Height };
        fixed (SDL_Rect* first = parts)
        {
            if (!SDL3.SDL_UpdateWindowSurfaceRects(Window, first, parts.Length)) Invalidate();
        }
    }

    protected override SKSurface? Create(SKSizeI size)
    {
        // Otherwise SDL would copy the pixels through the graphics driver, which this class is meant to avoid.
        SDL3.SDL_SetHint(SDL3.SDL_HINT_FRAMEBUFFER_ACCELERATION, "0"u8);
        var pixels = SDL3.SDL_GetWindowSurface(Window);
        if (pixels is null) return null;
        var order = pixels->format is SDL_PixelFormat.SDL_PIXELFORMAT_XBGR8888 or SDL_PixelFormat.SDL_PIXELFORMAT_ABGR8888
            ? SKColorType.Rgba8888
            : SKColorType.Bgra8888;
        return SKSurface.Create(new SKImageInfo(pixels->w, pixels->h, order, SKAlphaType.Opaque), pixels->pixels, pixels->pitch);
    }
}
