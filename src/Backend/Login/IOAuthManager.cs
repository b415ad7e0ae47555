namespace Pawnhollow.Backend;

/// <summary>OAuth client: requests, refreshes and revokes tokens. It does not store them.</summary>
public interface IOAuthManager
{
    OAuthSettings Settings { get; }

    /// <summary>Address of the login page; null if no login is waiting for the browser.</summary>
    string? Page { get; }

    /// <summary>Short address of the login page for the user to type. Null if the browser has opened by itself.</summary>
    string? AddressToType => null;

    /// <summary>Opens the login page in the browser and waits for the user. Only one login can run at a time.</summary>
    Task<AuthorizationToken> Authenticate(CancellationToken token = default);

    /// <summary>Requests a new token with the refresh token of <paramref name="current"/>.</summary>
    Task<AuthorizationToken> RefreshToken(AuthorizationToken current, CancellationToken token = default);

    /// <summary>Revokes the access token and the refresh token on the server.</summary>
    Task RevokeToken(AuthorizationToken current, CancellationToken token = default);

    /// <summary>Single sign-on: requests a token for a user who is signed in to another game of this publisher on this device.</summary>
    Task<AuthorizationToken> ExchangeToken(string idToken, string deviceSecret, CancellationToken token = default);
}
