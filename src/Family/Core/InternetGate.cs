using System.Net.NetworkInformation;

namespace Pawnhollow.Family;

/// <summary>Checks the connection before actions that need the internet. Without one, it tells the parent, who can try again.</summary>
public sealed class InternetGate(BackendSettings backend, ServiceAddresses addresses, Screens screens)
{
    /// <summary>
    /// Returns whether this computer has a network connection, or needs none because the game is offline or its server is local. False if the
    /// file of service addresses has a mistake. Sends no request.
    /// </summary>
    public Func<bool> IsInternetReachable { get; set; } = () => backend.IsOffline
        || backend.Addresses.Login.IsOnline && (Uri.TryCreate(backend.Addresses.Users, UriKind.Absolute, out var services) && services.IsLoopback
            || NetworkInterface.GetIsNetworkAvailable());

    /// <summary>
    /// Asks the parent to try again until there is a connection. Returns false if the parent closes the dialog, or if the file of service
    /// addresses has a mistake: then it says so, because no connection would help.
    /// </summary>
    /// <param name="mayQuit">Whether the dialog also offers to quit the game.</param>
    public async Task<bool> EnsureInternetReachable(bool mayQuit = false)
    {
        while (!IsInternetReachable())
        {
            if (addresses.Fault is not null)
            {
                await screens.Ask(new Question("StartFailure.ServicesFile", ServiceAddresses.FileName));
                return false;
            }
            if (!await screens.Ask(new NoConnection(mayQuit))) return false;
        }
        return true;
    }
}
