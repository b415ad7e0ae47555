namespace Pawnhollow.Backend;

/// <summary>Gets tokens, and gives them back. It keeps none.</summary>
public interface IOAuthManager
{
    OAuthSettings Settings { get; }

    /// <summary>The page on which the user can sign in now. Null while no login waits.</summary>
    string? Page { get; }

    /// <summary>What the user can type into a browser to come to that page, where none has opened by itself. Null where one has.</summary>
    string? AddressToType => null;

    /// <summary>Lets a user sign in on a page in the browser. Only one login waits at a time.</summary>
    Task<AuthorizationToken> Authenticate(CancellationToken token = default);

    /// <summary>Gets the next token in place of one that has run out.</summary>
    Task<AuthorizationToken> RefreshToken(AuthorizationToken current, CancellationToken token = default);

    /// <summary>Makes the token worthless.</summary>
    Task RevokeToken(AuthorizationToken current, CancellationToken token = default);

    /// <summary>Gets a token for a user who has signed in to another game of the family on this device.</summary>
    Task<AuthorizationToken> ExchangeToken(string idToken, string deviceSecret, CancellationToken token = default);
}
