namespace Pawnhollow.Shelf;

/// <summary>Takes two tokens for the same when they open the same in the same way, whoever holds them.</summary>
public sealed class AuthorizationTokenEqualityComparer : IEqualityComparer<AuthorizationToken>
{
    public bool Equals(AuthorizationToken? one, AuthorizationToken? other) =>
        one == other || (one is not null && other is not null && one.GetType() == other.GetType() && PartsOf(one) == PartsOf(other));

    public int GetHashCode(AuthorizationToken token) => PartsOf(token).GetHashCode();

    private static (string, int, long, string, string, string) PartsOf(AuthorizationToken token) =>
        (token.AccessToken, token.ExpiresIn, token.IssuedAt, token.RefreshToken, token.Scope, token.TokenType);
}
