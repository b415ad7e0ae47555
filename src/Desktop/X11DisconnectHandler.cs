using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using Pawnhollow.Engine;
using SDL;

namespace Pawnhollow.Desktop;

/// <summary>
/// Saves the game when the connection to the X11 server is lost, such as at the end of a remote session: X11 then ends the process at once.
/// Other systems close the window as usual.
/// </summary>
internal sealed unsafe partial class X11DisconnectHandler : IDisposable
{
    /// <summary>SDL property that holds the game, because X11 passes no user data to the handler.</summary>
    private const string PropertyName = "pawnhollow.game";

    private readonly GCHandle handle;

    /// <summary>Installs the handler. The window must be open already.</summary>
    public X11DisconnectHandler(Game game)
    {
        handle = GCHandle.Alloc(game);
        if (SDL3.SDL_GetCurrentVideoDriver() != "x11") return;
        SDL3.SDL_SetPointerProperty(SDL3.SDL_GetGlobalProperties(), PropertyName, GCHandle.ToIntPtr(handle));
        SetHandler(&Save);
    }

    public void Dispose()
    {
        SDL3.SDL_ClearProperty(SDL3.SDL_GetGlobalProperties(), PropertyName);
        handle.Free();
    }

    /// <summary>Suspends the game and writes its data at once, because no further frame follows.</summary>
    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    private static int Save(nint screen)
    {
        var property = SDL3.SDL_GetPointerProperty(SDL3.SDL_GetGlobalProperties(), PropertyName, 0);
        if (property == 0 || GCHandle.FromIntPtr(property).Target is not Game game) return 0;
        game.SetSuspended(true);
        game.Data.Flush();
        return 0;
    }

    [LibraryImport("libX11.so.6", EntryPoint = "XSetIOErrorHandler")]
    private static partial nint SetHandler(delegate* unmanaged[Cdecl]<nint, int> handler);
}
