using SkiaSharp;

namespace Pawnhollow.Desktop;

/// <summary>The picture inside the window, drawn anew in each frame.</summary>
internal abstract class WindowSurface : IDisposable
{
    private SKSizeI size;
    private SKSurface? surface;

    /// <summary>The canvas for the next frame; null while the window has no picture, as when it is minimised.</summary>
    public SKCanvas? Begin(SKSizeI wanted)
    {
        if (wanted.Width <= 0 || wanted.Height <= 0) return null;
        if (surface is null || wanted != size)
        {
            surface?.Dispose();
            surface = Create(wanted);
            size = wanted;
        }
        return surface?.Canvas;
    }

    /// <summary>Brings the finished picture to the screen.</summary>
    public abstract void Show();

    public virtual void Dispose() => surface?.Dispose();

    protected abstract SKSurface? Create(SKSizeI size);

    /// <summary>The next frame gets a new canvas.</summary>
    protected void Forget()
    {
        surface?.Dispose();
        surface = null;
    }
}
