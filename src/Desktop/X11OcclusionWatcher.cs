using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using SDL;

namespace Pawnhollow.Desktop;

/// <summary>
/// Detects on X11 whether other windows cover this one completely; on other systems SDL does that. With a compositing window manager, as on
/// most new desktops, X11 never reports a window as covered.
/// </summary>
internal sealed unsafe partial class X11OcclusionWatcher : IDisposable
{
    private const int VisibilityChanged = 15;
    private const long VisibilityChangeMask = 1 << 16;
    private const int WhollyCovered = 2;

    private readonly GCHandle self;

    private X11OcclusionWatcher() => self = GCHandle.Alloc(this);

    /// <summary>Whether the window is completely covered.</summary>
    public bool IsCovered { get; private set; }

    /// <summary>Starts watching a window. Returns null on other systems.</summary>
    public static X11OcclusionWatcher? Watch(SDL_Window* window)
    {
        if (SDL3.SDL_GetCurrentVideoDriver() != "x11") return null;
        var properties = SDL3.SDL_GetWindowProperties(window);
        var screen = SDL3.SDL_GetPointerProperty(properties, SDL3.SDL_PROP_WINDOW_X11_DISPLAY_POINTER, 0);
        var number = (nuint)SDL3.SDL_GetNumberProperty(properties, SDL3.SDL_PROP_WINDOW_X11_WINDOW_NUMBER, 0);
        Attributes attributes;
        if (screen == 0 || GetAttributes(screen, number, &attributes) == 0) return null;
        var watch = new X11OcclusionWatcher();
        SDL3.SDL_SetX11EventHook(&OnX11Event, GCHandle.ToIntPtr(watch.self));
        _ = SelectInput(screen, number, attributes.EventMask | (nint)VisibilityChangeMask);
        return watch;
    }

    public void Dispose()
    {
        SDL3.SDL_SetX11EventHook(null, 0);
        self.Free();
    }

    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    private static SDLBool OnX11Event(nint watch, nint x11Event)
    {
        var visibility = (VisibilityEvent*)x11Event;
        if (visibility->Kind == VisibilityChanged && GCHandle.FromIntPtr(watch).Target is X11OcclusionWatcher watcher)
            watcher.IsCovered = visibility->State == WhollyCovered;
        return true;
    }

    [LibraryImport("libX11.so.6", EntryPoint = "XGetWindowAttributes")]
    private static partial int GetAttributes(nint screen, nuint window, Attributes* attributes);

    [LibraryImport("libX11.so.6", EntryPoint = "XSelectInput")]
    private static partial int SelectInput(nint screen, nuint window, nint events);

    /// <summary>The part of XWindowAttributes that is needed here.</summary>
    [StructLayout(LayoutKind.Explicit, Size = 136)]
    private struct Attributes
    {
        /// <summary>The events that this program already receives.</summary>
        [FieldOffset(104)]
        public nint EventMask;
    }

    /// <summary>The part of XVisibilityEvent that is needed here.</summary>
    [StructLayout(LayoutKind.Explicit)]
    private struct VisibilityEvent
    {
        [FieldOffset(0)]
        public int Kind;

        [FieldOffset(40)]
        public int State;
    }
}
