using Pawnhollow.Core;

namespace Pawnhollow.School;

/// <summary>Gives all clients of the services the token of the user who is signed in, and takes it away at the end.</summary>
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
