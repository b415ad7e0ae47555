using System.ComponentModel;
using System.Diagnostics;
using SDL;

namespace Pawnhollow.Desktop;

/// <summary>Opens addresses in the default program of the system.</summary>
internal static class SystemBrowser
{
    /// <summary>
    /// Maximum time to wait for xdg-open. It may run as long as the browser that it started; failures are reported sooner.
    /// </summary>
    private static readonly TimeSpan Timeout = TimeSpan.FromSeconds(3);

    /// <summary>Opens an address. Returns false if the system has no program for it.</summary>
    public static bool Open(string address)
    {
        if (!OperatingSystem.IsLinux()) return SDL3.SDL_OpenURL(address);
        // SDL also calls xdg-open, but does not report its failure.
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
