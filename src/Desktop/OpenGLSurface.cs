using System.Runtime.InteropServices;
using Pawnhollow.Engine;
using SDL;
using SkiaSharp;

namespace Pawnhollow.Desktop;

/// <summary>Draws with the graphics card.</summary>
internal sealed unsafe class OpenGLSurface : WindowSurface
{
    private const uint FullColour = 0x8058;

    private static readonly string[] Pretenders = ["llvmpipe", "softpipe", "swiftshader", "software", "gdi generic", "basic render"];

    private readonly SDL_GLContextState* state;
    private readonly GRContext context;
    private GRBackendRenderTarget? target;

    private OpenGLSurface(SDL_Window* window, SDL_GLContextState* state, GRContext context) : base(window)
    {
        this.state = state;
        this.context = context;
    }

    /// <summary>Whether it is worth asking: on Linux each card has a device, and asking in vain delays the first frame.</summary>
    public static bool MayExist => !OperatingSystem.IsLinux() || Directory.Exists("/dev/dri") || File.Exists("/dev/nvidia0");

    /// <summary>Null when this machine has no card that can do it, or no driver for one.</summary>
    public static OpenGLSurface? Find(SDL_Window* window)
    {
        var state = SDL3.SDL_GL_CreateContext(window);
        if (state is null) return null;
        // X11 also hands out addresses of EGL's functions, which then end the process.
        using var functions = GRGlInterface.CreateOpenGl(name =>
            name.StartsWith("egl", StringComparison.Ordinal) ? 0 : SDL3.SDL_GL_GetProcAddress(name));
        if (functions is not null && GRContext.CreateGl(functions) is { } context)
        {
            SDL3.SDL_GL_SetSwapInterval(1);
            var surface = new OpenGLSurface(window, state, context);
            if (surface.IsPretended) HeapSettings.ReturnLargePieces();
            return surface;
        }
        SDL3.SDL_GL_DestroyContext(state);
        return null;
    }

    /// <summary>Whether a program stands in for a card that is not there. The processor draws the same in a fraction of the time.</summary>
    public bool IsPretended => Pretenders.Any(name => Card!.Name.Contains(name, StringComparison.OrdinalIgnoreCase));

    public override GpuInfo? Card { get; } = new(Ask(0x1f01), Ask(0x1f00), Ask(0x1f02), "OpenGL");

    public override void End()
    {
        // A program that draws on the processor would put off its work and pile up the frames in the memory.
        context.Flush(true, IsPretended);
        SDL3.SDL_GL_SwapWindow(Window);
    }

    public override void Dispose()
    {
        base.Dispose();
        target?.Dispose();
        context.Dispose();
        SDL3.SDL_GL_DestroyContext(state);
    }

    /// <summary>What the driver says of itself.</summary>
    private static string Ask(uint what)
    {
        var ask = (delegate* unmanaged[Stdcall]<uint, byte*>)SDL3.SDL_GL_GetProcAddress("glGetString");
        return ask is null ? "" : Marshal.PtrToStringUTF8((nint)ask(what)) ?? "";
    }

    protected override SKSurface? Create(SKSizeI size)
    {
        target?.Dispose();
        target = new GRBackendRenderTarget(size.Width, size.Height, 0, 8, new GRGlFramebufferInfo(0, FullColour));
        return SKSurface.Create(context, target, GRSurfaceOrigin.BottomLeft, SKColorType.Rgba8888);
    }
}
