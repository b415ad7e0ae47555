using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using SDL;

namespace Pawnhollow.Desktop;

/// <summary>
/// Hears from X11 when other windows cover this one wholly, which SDL tells on other systems only. Where windows are put together by another
/// program, as on most new desktops, X11 takes none of them for covered.
/// </summary>
internal sealed unsafe partial class X11OcclusionWatcher : IDisposable
{
    private const int VisibilityChanged = 15;
    private const long AskForVisibility = 1 << 16;
    private const int WhollyCovered = 2;

    private readonly GCHandle self;

    private X11OcclusionWatcher() => self = GCHandle.Alloc(this);

    /// <summary>Whether nothing of the window is seen.</summary>
    public bool IsCovered { get; private set; }

    /// <summary>Null on other systems.</summary>
    public static X11OcclusionWatcher? Watch(SDL_Window* window)
    {
        if (SDL3.SDL_GetCurrentVideoDriver() != "x11") return null;
        var known = SDL3.SDL_GetWindowProperties(window);
        var screen = SDL3.SDL_GetPointerProperty(known, SDL3.SDL_PROP_WINDOW_X11_DISPLAY_POINTER, 0);
        var number = (nuint)SDL3.SDL_GetNumberProperty(known, SDL3.SDL_PROP_WINDOW_X11_WINDOW_NUMBER, 0);
        Attributes attributes;
        if (screen == 0 || GetAttributes(screen, number, &attributes) == 0) return null;
        var watch = new X11OcclusionWatcher();
        SDL3.SDL_SetX11EventHook(&Hear, GCHandle.ToIntPtr(watch.self));
        _ = SelectInput(screen, number, attributes.AskedFor | (nint)AskForVisibility);
        return watch;
    }

    public void Dispose()
    {
        SDL3.SDL_SetX11EventHook(null, 0);
        self.Free();
    }

    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    private static SDLBool Hear(nint watch, nint happened)
    {
        var change = (Change*)happened;
        if (change->Kind == VisibilityChanged && GCHandle.FromIntPtr(watch).Target is X11OcclusionWatcher watcher)
            watcher.IsCovered = change->State == WhollyCovered;
        return true;
    }

    [LibraryImport("libX11.so.6", EntryPoint = "XGetWindowAttributes")]
    private static partial int GetAttributes(nint screen, nuint window, Attributes* attributes);

    [LibraryImport("libX11.so.6", EntryPoint = "XSelectInput")]
    private static partial int SelectInput(nint screen, nuint window, nint events);

    /// <summary>What X11 tells of a window, as far as it is needed here.</summary>
    [StructLayout(LayoutKind.Explicit, Size = 136)]
    private struct Attributes
    {
        /// <summary>The events that this program has asked for.</summary>
        [FieldOffset(104)]
        public nint AskedFor;
    }

    /// <summary>What X11 tells when more or less of a window is seen.</summary>
    [StructLayout(LayoutKind.Explicit)]
    private struct Change
    {
        [FieldOffset(0)]
        public int Kind;

        [FieldOffset(40)]
        public int State;
    }
}
