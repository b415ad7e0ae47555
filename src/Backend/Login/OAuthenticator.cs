using Pawnhollow.Core;

namespace Pawnhollow.Backend;

/// <summary>Shows the services the token of the user who is signed in now, also when it has been refreshed meanwhile.</summary>
public sealed class OAuthenticator(IAuthorizationTokenProvider provider) : IAuthenticator
{
    /// <summary>Also with a token that has run out: the service says so, and then it is refreshed.</summary>
    public bool CanAuthenticate => provider.AuthorizationToken is { AccessToken.Length: > 0 };

    public void AuthenticateRequestHeaders(IDictionary<string, string> headers) =>
        headers.Add("Authorization", "Bearer " + provider.AuthorizationToken!.AccessToken);
}
