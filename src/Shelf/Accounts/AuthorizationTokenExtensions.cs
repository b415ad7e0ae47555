using System.Globalization;

namespace Pawnhollow.Shelf;

/// <summary>Describes a token without revealing its secrets.</summary>
public static class AuthorizationTokenExtensions
{
    extension(AuthorizationToken token)
    {
        /// <summary>The individual scopes of the token.</summary>
        public IReadOnlyList<string> Scopes => token.Scope.Split(' ');

        /// <summary>Returns one line per field. For secrets it only says whether they are set.</summary>
        public string Describe() => string.Create(CultureInfo.InvariantCulture, $"""
            - Access token   : {Has(token.AccessToken)}
            - Expires in     : {token.ExpiresIn}
            - Issued at      : {token.IssuedAt}
            -                 -> {new DateTime(token.IssuedAt)}
            - Refresh token  : {Has(token.RefreshToken)}
            - Scope          : {token.Scope}
            - Token type     : {token.TokenType}
            - ID Token       : {Has(token.IdToken)}
            - Device secret  : {Has(token.DeviceSecret)}
            """);
    }

    private static string Has(string secret) => secret.Length > 0 ? "set" : "empty";
}
