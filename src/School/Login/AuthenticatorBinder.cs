using Pawnhollow.Core;

namespace Pawnhollow.School;

/// <summary>Sets the authenticator of all service clients, so that they send the access token of the signed-in user.</summary>
public sealed class AuthenticatorBinder(IAuthenticator authenticator, IEnumerable<IAuthenticable> clients) : IStartable
{
    public void Start()
    {
        foreach (var client in clients) client.Authenticator = authenticator;
    }
}
