using Pawnhollow.Core;

namespace Pawnhollow.School;

/// <summary>
/// Sets the authenticator of all service clients, so that they send the access token of the signed-in user. Removes it when disposed.
/// </summary>
public sealed class AuthenticatorBinder(IAuthenticator authenticator, IEnumerable<IAuthenticable> clients) : IStartable, IDisposable
{
    private readonly IAuthenticable[] clients = [.. clients];

    public void Start()
    {
        foreach (var client in clients) client.Authenticator = authenticator;
    }

    public void Dispose()
    {
        foreach (var client in clients) client.Authenticator = null;
    }
}
