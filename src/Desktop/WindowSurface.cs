using SDL;
using SkiaSharp;

namespace Pawnhollow.Desktop;

/// <summary>Base class for the drawing surface of a window.</summary>
internal abstract unsafe class WindowSurface(SDL_Window* window) : ISurface, IDisposable
{
    private SKSizeI size;
    private SKSurface? surface;

    /// <summary>Size in physical pixels.</summary>
    public SKSizeI Size
    {
        get
        {
            int width, height;
            SDL3.SDL_GetWindowSizeInPixels(window, &width, &height);
            return new SKSizeI(width, height);
        }
    }

    public virtual GpuInfo? Gpu => null;

    public virtual bool KeepsPixels => false;

    public SDL_Window* Window => window;

    /// <summary>False while the window is minimised, hidden or completely covered. Nothing is drawn then.</summary>
    public bool IsVisible => (SDL3.SDL_GetWindowFlags(window)
        & (SDL_WindowFlags.SDL_WINDOW_MINIMIZED | SDL_WindowFlags.SDL_WINDOW_OCCLUDED | SDL_WindowFlags.SDL_WINDOW_HIDDEN)) == 0;

    /// <summary>Opens a window with an OpenGL surface, or with a software surface if there is no suitable GPU.</summary>
    public static WindowSurface Open(string title, SKSizeI size, RendererOption painter)
    {
        var flags = SDL_WindowFlags.SDL_WINDOW_RESIZABLE | SDL_WindowFlags.SDL_WINDOW_HIGH_PIXEL_DENSITY;
        if (painter == RendererOption.Gpu || painter == RendererOption.Auto && OpenGLSurface.MayExist)
        {
            SDL3.SDL_GL_SetAttribute(SDL_GLAttr.SDL_GL_STENCIL_SIZE, 8);
            var openGLWindow = SDL3.SDL_CreateWindow(title, size.Width, size.Height, flags | SDL_WindowFlags.SDL_WINDOW_OPENGL);
            if (openGLWindow is not null)
            {
                var card = OpenGLSurface.Find(openGLWindow);
                if (card is not null && (painter == RendererOption.Gpu || !card.IsSoftwareRenderer)) return card;
                card?.Dispose();
                SDL3.SDL_DestroyWindow(openGLWindow);
            }
        }
        HeapSettings.ReturnLargeBlocks();
        var plain = SDL3.SDL_CreateWindow(title, size.Width, size.Height, flags);
        return plain is not null ? new SoftwareSurface(plain) : throw new SdlException("The window can't be opened");
    }

    public SKCanvas? Begin()
    {
        var now = Size;
        if (now.Width <= 0 || now.Height <= 0) return null;
        if (!IsVisible)
        {
            Invalidate();
            return null;
        }
        if (surface is null || now != size)
        {
            Invalidate();
            surface = Create(now);
            size = now;
        }
        return surface?.Canvas;
    }

    public abstract void End();

    public virtual void End(IReadOnlyList<SKRectI>? changed) => End();

    /// <summary>
    /// Discards the surface, so that the next frame is drawn completely. Needed when the system may have lost the window's content.
    /// </summary>
    public void Invalidate()
    {
        surface?.Dispose();
        surface = null;
    }

    public virtual void Dispose() => surface?.Dispose();

    protected abstract SKSurface? Create(SKSizeI size);
}
