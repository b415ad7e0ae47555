using Pawnhollow.Engine;
using SDL;
using SkiaSharp;

namespace Pawnhollow.Desktop;

/// <summary>The picture inside the window, drawn anew in each frame.</summary>
internal abstract unsafe class WindowSurface(SDL_Window* window) : ISurface, IDisposable
{
    private readonly X11OcclusionWatcher? cover = X11OcclusionWatcher.Watch(window);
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

    public virtual GpuInfo? Card => null;

    public virtual bool KeepsPixels => false;

    public SDL_Window* Window => window;

    /// <summary>False while the window is minimised, hidden or wholly covered: then nothing is painted.</summary>
    public bool IsSeen => (SDL3.SDL_GetWindowFlags(window)
        & (SDL_WindowFlags.SDL_WINDOW_MINIMIZED | SDL_WindowFlags.SDL_WINDOW_OCCLUDED | SDL_WindowFlags.SDL_WINDOW_HIDDEN)) == 0
        && cover is not { IsCovered: true };

    /// <summary>Opens a window. Where there is no card that can do it, the processor draws.</summary>
    public static WindowSurface Open(string title, SKSizeI size, RendererOption painter)
    {
        var flags = SDL_WindowFlags.SDL_WINDOW_RESIZABLE | SDL_WindowFlags.SDL_WINDOW_HIGH_PIXEL_DENSITY;
        if (painter == RendererOption.Gpu || painter == RendererOption.Auto && OpenGLSurface.MayExist)
        {
            SDL3.SDL_GL_SetAttribute(SDL_GLAttr.SDL_GL_STENCIL_SIZE, 8);
            var withCard = SDL3.SDL_CreateWindow(title, size.Width, size.Height, flags | SDL_WindowFlags.SDL_WINDOW_OPENGL);
            if (withCard is not null)
            {
                var card = OpenGLSurface.Find(withCard);
                if (card is not null && (painter == RendererOption.Gpu || !card.IsPretended)) return card;
                card?.Dispose();
                SDL3.SDL_DestroyWindow(withCard);
            }
        }
        HeapSettings.ReturnLargePieces();
        var plain = SDL3.SDL_CreateWindow(title, size.Width, size.Height, flags);
        return plain is not null ? new SoftwareSurface(plain) : throw new SdlException("The window can't be opened");
    }

    public SKCanvas? Begin()
    {
        var now = Size;
        if (now.Width <= 0 || now.Height <= 0) return null;
        if (!IsSeen)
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

    /// <summary>The system may have lost what was on the screen, so that the next frame is painted whole.</summary>
    public void Invalidate()
    {
        surface?.Dispose();
        surface = null;
    }

    public virtual void Dispose()
    {
        surface?.Dispose();
        cover?.Dispose();
    }

    protected abstract SKSurface? Create(SKSizeI size);
}
