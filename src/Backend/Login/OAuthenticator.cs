using Pawnhollow.Core;

namespace Pawnhollow.Backend;

/// <summary>Adds the current access token of the signed-in user to requests, also after a refresh.</summary>
public sealed class OAuthenticator(IAuthorizationTokenProvider provider) : IAuthenticator
{
    /// <summary>True also for an expired token: the service rejects it, and then it is refreshed.</summary>
    public bool CanAuthenticate => provider.AuthorizationToken is { AccessToken.Length: > 0 };

    public void AuthenticateRequestHeaders(IDictionary<string, string> headers) =>
        headers.Add("Authorization", "Bearer " + provider.AuthorizationToken!.AccessToken);
}
