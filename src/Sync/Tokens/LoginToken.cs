using System.Net;
using Pawnhollow.Backend;

namespace Pawnhollow.Sync;

/// <summary>The token of the user who is signed in, and whether it can still be refreshed. All his children share one.</summary>
public sealed class LoginToken(ILoginAccessController login, IAuthorizationTokenProvider provider) : IStorageToken
{
    private (string, string)? refused;

    /// <summary>The server lets this user do nothing more before he has signed in anew.</summary>
    public event Action? Refused;

    public string AuthToken => provider.AuthorizationToken?.AccessToken ?? "";

    /// <summary>Only the server at which people sign in can say so. A user who signs in anew has another token.</summary>
    public bool IsRefused => refused is not null && refused == Current;

    private (string, string)? Current => provider.AuthorizationToken is { } token ? (token.AccessToken, token.RefreshToken) : null;

    public async Task RefreshToken(CancellationToken token = default)
    {
        var current = Current;
        try
        {
            await login.RefreshToken(token);
        }
        catch (LoginAccessException exception) when (exception.IsRefused)
        {
            refused = current;
            Refused.Raise();
            throw;
        }
    }

    /// <summary>
    /// Asks a service with a token that holds. The clock of this device may be wrong: one that the service refuses is refreshed, and it is
    /// asked once more, but never in the name of a user who has signed in meanwhile.
    /// </summary>
    public async Task<T> Ask<T>(Func<Task<T>> question, CancellationToken token = default)
    {
        var user = login.CurrentUser?.Id;
        if (login.TokenExpired) await RefreshToken(token);
        try
        {
            return await question();
        }
        catch (BackendException exception) when (exception.StatusCode == HttpStatusCode.Unauthorized && login.CurrentUser?.Id == user)
        {
            await RefreshToken(token);
            return await question();
        }
    }
}
