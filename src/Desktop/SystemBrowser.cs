using System.ComponentModel;
using System.Diagnostics;
using SDL;

namespace Pawnhollow.Desktop;

/// <summary>Opens addresses in the program that the system has for them, and tells whether there is one.</summary>
internal static class SystemBrowser
{
    /// <summary>A browser that has just been started may go on for hours, and one that can't be called is known sooner.</summary>
    private static readonly TimeSpan Timeout = TimeSpan.FromSeconds(3);

    public static bool Open(string address)
    {
        if (!OperatingSystem.IsLinux()) return SDL3.SDL_OpenURL(address);
        // SDL, too, asks xdg-open, but does not hear that it has failed.
        try
        {
            using var opening = Process.Start(new ProcessStartInfo("xdg-open") { ArgumentList = { address } });
            return opening is not null && (!opening.WaitForExit(Timeout) || opening.ExitCode == 0);
        }
        catch (Win32Exception)
        {
            return false;
        }
    }
}
