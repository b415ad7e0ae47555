using Pawnhollow.Backend;

namespace Pawnhollow.Sync;

/// <summary>The token of whoever is signed in, and whether it can still be refreshed. All his children share one.</summary>
public sealed class LoginToken(ILoginAccessController login, IAuthorizationTokenProvider provider) : IStorageToken
{
    private string? refused;

    public string AuthToken => provider.AuthorizationToken?.AccessToken ?? "";

    /// <summary>Only the server at which people sign in can say so. Whoever signs in anew has another token.</summary>
    public bool IsRefused => refused is not null && refused == provider.AuthorizationToken?.RefreshToken;

    /// <summary>By the clock of this device, which may be wrong.</summary>
    public bool HasRunOut => login.SessionExpired;

    public async Task RefreshToken(CancellationToken token = default)
    {
        var current = provider.AuthorizationToken?.RefreshToken;
        try
        {
            await login.RefreshSession(token);
        }
        catch (LoginAccessException exception) when (exception.IsRefused)
        {
            refused = current;
            throw;
        }
    }
}
