using Pawnhollow.Engine;
using SDL;
using SkiaSharp;

namespace Pawnhollow.Desktop;

/// <summary>The picture inside the window, drawn anew in each frame.</summary>
internal abstract unsafe class WindowSurface(SDL_Window* window) : ISurface, IDisposable
{
    private SKSizeI size;
    private SKSurface? surface;

    /// <summary>In real pixels.</summary>
    public SKSizeI Size
    {
        get
        {
            int width, height;
            SDL3.SDL_GetWindowSizeInPixels(window, &width, &height);
            return new SKSizeI(width, height);
        }
    }

    public virtual GraphicsCard? Card => null;

    protected SDL_Window* Window => window;

    public SKCanvas? Begin()
    {
        var now = Size;
        if (now.Width <= 0 || now.Height <= 0) return null;
        if (surface is null || now != size)
        {
            surface?.Dispose();
            surface = Create(now);
            size = now;
        }
        return surface?.Canvas;
    }

    public abstract void End();

    public virtual void Dispose() => surface?.Dispose();

    protected abstract SKSurface? Create(SKSizeI size);

    /// <summary>The next frame gets a new canvas.</summary>
    protected void Forget()
    {
        surface?.Dispose();
        surface = null;
    }
}
