using SDL;
using SkiaSharp;

namespace Pawnhollow.Tests;

/// <summary>A hidden window, drawn by the GPU or by a software driver in its place.</summary>
public sealed unsafe class GpuTestSurface : ISurface, IDisposable
{
    private readonly SDL_Window* window;
    private readonly SDL_GLContextState* state;
    private readonly GRContext context;
    private readonly GRBackendRenderTarget target;
    private readonly SKSurface surface;

    public GpuTestSurface(SKSizeI size)
    {
        SDL3.SDL_SetHint(SDL3.SDL_HINT_VIDEO_DRIVER, "offscreen"u8);
        if (!SDL3.SDL_Init(SDL_InitFlags.SDL_INIT_VIDEO)) throw new InvalidOperationException(SDL3.SDL_GetError());
        SDL3.SDL_GL_SetAttribute(SDL_GLAttr.SDL_GL_STENCIL_SIZE, 8);
        window = SDL3.SDL_CreateWindow("Benchmarks", size.Width, size.Height,
            SDL_WindowFlags.SDL_WINDOW_OPENGL | SDL_WindowFlags.SDL_WINDOW_HIDDEN);
        state = window is null ? null : SDL3.SDL_GL_CreateContext(window);
        if (state is null)
            throw new InvalidOperationException($"There is no graphics card, nor a driver that stands in for one: {SDL3.SDL_GetError()}");
        using var functions = GRGlInterface.CreateOpenGl(
            name => name.StartsWith("egl", StringComparison.Ordinal) ? 0 : SDL3.SDL_GL_GetProcAddress(name));
        context = GRContext.CreateGl(functions);
        target = new GRBackendRenderTarget(size.Width, size.Height, 0, 8, new GRGlFramebufferInfo(0, 0x8058));
        surface = SKSurface.Create(context, target, GRSurfaceOrigin.BottomLeft, SKColorType.Rgba8888);
    }

    public SKCanvas Begin() => surface.Canvas;

    SKCanvas? ISurface.Begin() => Begin();

    public void End()
    {
        // Wait until the GPU has drawn every pixel.
        context.Flush(true, true);
        SDL3.SDL_GL_SwapWindow(window);
    }

    public Snapshot Snapshot()
    {
        // Otherwise, the finalizer frees the texture on another thread. Skia's texture cache can't handle that, and ends the process.
        using var texture = surface.Snapshot();
        return new Snapshot(texture.ToRasterImage());
    }

    public void Dispose()
    {
        surface.Dispose();
        target.Dispose();
        context.Dispose();
        SDL3.SDL_GL_DestroyContext(state);
        SDL3.SDL_DestroyWindow(window);
        SDL3.SDL_Quit();
    }
}
