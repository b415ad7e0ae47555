using System.Net.NetworkInformation;

namespace Pawnhollow.Family;

/// <summary>Stops actions that need the internet while there is none, and tells the parent, who can try again.</summary>
public sealed class InternetGate(BackendSettings backend, Screens screens)
{
    /// <summary>Whether this computer has any network connection. Checked on every call, without sending a request.</summary>
    public Func<bool> IsInternetReachable { get; set; } = () => backend.IsOffline
        || Uri.TryCreate(backend.Addresses.Users, UriKind.Absolute, out var services) && services.IsLoopback
        || NetworkInterface.GetIsNetworkAvailable();

    /// <summary>Returns false if the parent gives up.</summary>
    /// <param name="mayQuit">Whether the dialog also offers to quit the game.</param>
    public async Task<bool> EnsureInternetReachable(bool mayQuit = false)
    {
        while (!IsInternetReachable())
        {
            if (!await screens.Ask(new NoConnection(mayQuit))) return false;
        }
        return true;
    }
}
