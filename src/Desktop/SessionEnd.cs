using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using SDL;

namespace Pawnhollow.Desktop;

/// <summary>
/// Notifies the game when Windows shuts down or the user logs out. Windows sends this message to the window, and SDL does not pass it on.
/// </summary>
internal static unsafe partial class SessionEnd
{
    private const int WindowProcedure = -4;
    private const uint EndSessionMessage = 0x16;

    private static nint sdlProcedure;
    private static Action? ending;

    /// <summary>Calls an action on the window's thread when the session ends. Windows ends the process when the action returns.</summary>
    public static void Watch(SDL_Window* window, Action action)
    {
        if (!OperatingSystem.IsWindows()) return;
        ending = action;
        var handle = SDL3.SDL_GetPointerProperty(SDL3.SDL_GetWindowProperties(window), SDL3.SDL_PROP_WINDOW_WIN32_HWND_POINTER, 0);
        delegate* unmanaged[Stdcall]<nint, uint, nint, nint, nint> procedure = &Receive;
        sdlProcedure = SetWindowValue(handle, WindowProcedure, (nint)procedure);
    }

    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvStdcall)])]
    private static nint Receive(nint window, uint message, nint isEnding, nint reason)
    {
        if (message == EndSessionMessage && isEnding != 0) ending?.Invoke();
        return CallProcedure(sdlProcedure, window, message, isEnding, reason);
    }

    [LibraryImport("user32", EntryPoint = "SetWindowLongPtrW")]
    private static partial nint SetWindowValue(nint window, int index, nint value);

    [LibraryImport("user32", EntryPoint = "CallWindowProcW")]
    private static partial nint CallProcedure(nint procedure, nint window, uint message, nint first, nint second);
}
