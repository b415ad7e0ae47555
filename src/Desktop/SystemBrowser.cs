using System.ComponentModel;
using System.Diagnostics;
using SDL;

namespace Pawnhollow.Desktop;

/// <summary>Opens an address in the default program of the system. Returns false if there is none.</summary>
internal static class SystemBrowser
{
    /// <summary>
    /// Maximum time to wait for xdg-open. It may run as long as the browser that it started; failures are reported sooner.
    /// </summary>
    private static readonly TimeSpan Timeout = TimeSpan.FromSeconds(3);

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
