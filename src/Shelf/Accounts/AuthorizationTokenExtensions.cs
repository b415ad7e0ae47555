using System.Globalization;

namespace Pawnhollow.Shelf;

/// <summary>Tells what a token is for and what is in it, without its secrets.</summary>
public static class AuthorizationTokenExtensions
{
    extension(AuthorizationToken token)
    {
        /// <summary>What it opens, one by one.</summary>
        public IReadOnlyList<string> Scopes => token.Scope.Split(' ');

        /// <summary>One line for each part. Of what would let others in it says only whether it is there.</summary>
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
