using System.Net;
using Pawnhollow.Backend;

namespace Pawnhollow.Sync;

/// <summary>The access token of the signed-in user, for requests to all services. In a family, it also opens the storage of all profiles.</summary>
public sealed class LoginToken(ILoginAccessController login, IAuthorizationTokenProvider provider) : IStorageToken
{
    private (string, string)? refused;

    /// <summary>Raised when the login server refuses to refresh the token: the user has to sign in again.</summary>
    public event Action? Refused;

    public string AuthToken => provider.AuthorizationToken?.AccessToken ?? "";

    /// <summary>
    /// True after the login server has refused to refresh this token. After a new login the token is another one, and this is false again.
    /// </summary>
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
    /// Sends a request with a valid token. If the service rejects the token, perhaps because the clock of this device is wrong, refreshes
    /// it and tries once more, unless another user has signed in meanwhile.
    /// </summary>
    public async Task<T> Ask<T>(Func<Task<T>> request, CancellationToken token = default)
    {
        var user = login.CurrentUser?.Id;
        if (login.TokenExpired) await RefreshToken(token);
        try
        {
            return await request();
        }
        catch (BackendException exception) when (exception.StatusCode == HttpStatusCode.Unauthorized && login.CurrentUser?.Id == user)
        {
            await RefreshToken(token);
            return await request();
        }
    }
}
