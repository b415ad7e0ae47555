using System.Runtime.InteropServices;
using SDL;
using SkiaSharp;

namespace Pawnhollow.Desktop;

/// <summary>Draws with the GPU.</summary>
internal sealed unsafe class OpenGLSurface : WindowSurface
{
    private const uint Rgba8 = 0x8058;

    private static readonly string[] SoftwareRenderers = ["llvmpipe", "softpipe", "swiftshader", "software", "gdi generic", "basic render"];

    private readonly SDL_GLContextState* state;
    private readonly GRContext context;
    private GRBackendRenderTarget? target;

    private OpenGLSurface(SDL_Window* window, SDL_GLContextState* state, GRContext context) : base(window)
    {
        this.state = state;
        this.context = context;
    }

    /// <summary>Whether to try OpenGL. On Linux every GPU has a device file, and a failed attempt would delay the first frame.</summary>
    public static bool MayExist => !OperatingSystem.IsLinux() || Directory.Exists("/dev/dri") || File.Exists("/dev/nvidia0");

    /// <summary>Returns null if there is no suitable GPU or no driver.</summary>
    public static OpenGLSurface? Find(SDL_Window* window)
    {
        var state = SDL3.SDL_GL_CreateContext(window);
        if (state is null) return null;
        // X11 also returns addresses for EGL functions, which crash the process when called.
        using var functions = GRGlInterface.CreateOpenGl(name =>
            name.StartsWith("egl", StringComparison.Ordinal) ? 0 : SDL3.SDL_GL_GetProcAddress(name));
        if (functions is not null && GRContext.CreateGl(functions) is { } context)
        {
            // Turn on vertical sync (vsync).
            SDL3.SDL_GL_SetSwapInterval(1);
            var surface = new OpenGLSurface(window, state, context);
            if (surface.IsSoftwareRenderer) HeapSettings.ReturnLargeBlocks();
            return surface;
        }
        SDL3.SDL_GL_DestroyContext(state);
        return null;
    }

    /// <summary>
    /// Whether the driver is a software renderer. <see cref="SoftwareSurface"/> draws the same in a fraction of the time.
    /// </summary>
    public bool IsSoftwareRenderer => SoftwareRenderers.Any(name => Gpu!.Name.Contains(name, StringComparison.OrdinalIgnoreCase));

    public override GpuInfo? Gpu { get; } = new(GetString(0x1f01), GetString(0x1f00), GetString(0x1f02), "OpenGL");

    public override void End()
    {
        // Wait for a software renderer to finish: it would postpone its work and fill the memory with frames.
        context.Flush(true, IsSoftwareRenderer);
        SDL3.SDL_GL_SwapWindow(Window);
    }

    public override void Dispose()
    {
        base.Dispose();
        target?.Dispose();
        context.Dispose();
        SDL3.SDL_GL_DestroyContext(state);
    }

    /// <summary>Returns a description from the driver.</summary>
    private static string GetString(uint name)
    {
        var getString = (delegate* unmanaged[Stdcall]<uint, byte*>)SDL3.SDL_GL_GetProcAddress("glGetString");
        return getString is null ? "" : Marshal.PtrToStringUTF8((nint)getString(name)) ?? "";
    }

    protected override SKSurface? Create(SKSizeI size)
    {
        target?.Dispose();
        // Use no multisampling, because Skia anti-aliases the shapes itself.
        target = new GRBackendRenderTarget(size.Width, size.Height, 0, 8, new GRGlFramebufferInfo(0, Rgba8));
        return SKSurface.Create(context, target, GRSurfaceOrigin.BottomLeft, SKColorType.Rgba8888);
    }
}
