using Pawnhollow.Core;

namespace Pawnhollow.School;

/// <summary>Gives all clients of the services the token of the user who is signed in, and takes it away at the end.</summary>
public sealed class AuthenticatorBinder(IAuthenticator authenticator, IEnumerable<IAuthenticable> clients) : IStarted, IDisposable
{
    private readonly IAuthenticable[] clients = [.. clients];

    public void Started()
    {
        foreach (var client in clients) client.Authenticator = authenticator;
    }

    public void Dispose()
    {
        foreach (var client in clients) client.Authenticator = null;
    }
}
