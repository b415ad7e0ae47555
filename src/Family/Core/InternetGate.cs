using System.Net.NetworkInformation;

namespace Pawnhollow.Family;

/// <summary>Holds back what needs the internet as long as there is none, and says so. A parent who has mended it goes on with a touch.</summary>
public sealed class InternetGate(BackendSettings backend, Screens screens)
{
    /// <summary>Whether this computer has any connection at all. Asked anew each time; no request is sent for it.</summary>
    public Func<bool> IsInternetReachable { get; set; } = () => backend.IsOffline
        || Uri.TryCreate(backend.Addresses.Users, UriKind.Absolute, out var services) && services.IsLoopback
        || NetworkInterface.GetIsNetworkAvailable();

    /// <summary>False when the parent has given up.</summary>
    /// <param name="mayQuit">Whether the parent may also end the game for today.</param>
    public async Task<bool> EnsureInternetReachable(bool mayQuit = false)
    {
        while (!IsInternetReachable())
        {
            if (!await screens.Ask(new NoConnection(mayQuit))) return false;
        }
        return true;
    }
}
