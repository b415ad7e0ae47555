using Pawnhollow.Core;

namespace Pawnhollow.School;

/// <summary>Sets the access token of the signed-in user for all service clients, and removes it at the end.</summary>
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
