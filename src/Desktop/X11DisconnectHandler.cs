using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using Pawnhollow.Engine;
using SDL;

namespace Pawnhollow.Desktop;

/// <summary>
/// When the screen itself goes, such as at the end of a session far away, X11 ends the process at once. As long as this is there, what the
/// child has is saved before. On other systems it is as if the user had closed the window.
/// </summary>
internal sealed unsafe partial class X11DisconnectHandler : IDisposable
{
    /// <summary>Under this name SDL keeps the game, since nothing is handed on when the screen is lost.</summary>
    private const string Name = "pawnhollow.game";

    private readonly GCHandle handle;

    /// <summary>To be made when the window is open.</summary>
    public X11DisconnectHandler(Game game)
    {
        handle = GCHandle.Alloc(game);
        if (SDL3.SDL_GetCurrentVideoDriver() != "x11") return;
        SDL3.SDL_SetPointerProperty(SDL3.SDL_GetGlobalProperties(), Name, GCHandle.ToIntPtr(handle));
        SetHandler(&Save);
    }

    public void Dispose()
    {
        SDL3.SDL_ClearProperty(SDL3.SDL_GetGlobalProperties(), Name);
        handle.Free();
    }

    /// <summary>There is no further frame, as when a device puts the game away for good.</summary>
    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    private static int Save(nint screen)
    {
        var kept = SDL3.SDL_GetPointerProperty(SDL3.SDL_GetGlobalProperties(), Name, 0);
        if (kept == 0 || GCHandle.FromIntPtr(kept).Target is not Game game) return 0;
        game.SetSuspended(true);
        game.Data.Flush();
        return 0;
    }

    [LibraryImport("libX11.so.6", EntryPoint = "XSetIOErrorHandler")]
    private static partial nint SetHandler(delegate* unmanaged[Cdecl]<nint, int> handler);
}
