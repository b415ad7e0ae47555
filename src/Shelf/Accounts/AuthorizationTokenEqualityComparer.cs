namespace Pawnhollow.Shelf;

/// <summary>Compares the access data of two tokens. Ignores the ID token and the device secret.</summary>
public sealed class AuthorizationTokenEqualityComparer : IEqualityComparer<AuthorizationToken>
{
    public bool Equals(AuthorizationToken? one, AuthorizationToken? other) =>
        one == other || (one is not null && other is not null && one.GetType() == other.GetType() && PartsOf(one) == PartsOf(other));

    public int GetHashCode(AuthorizationToken token) => PartsOf(token).GetHashCode();

    private static (string, int, long, string, string, string) PartsOf(AuthorizationToken token) =>
        (token.AccessToken, token.ExpiresIn, token.IssuedAt, token.RefreshToken, token.Scope, token.TokenType);
}
