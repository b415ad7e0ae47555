namespace Pawnhollow.Family;

/// <summary>Lets the publisher's games on this computer sign in to each other's accounts without a browser.</summary>
public sealed class SharedAccounts(IOAuthManager oAuth, SharedKeystore keystore, LoginStore store, BackendSettings backend, Log log)
{
    private const int MaxExchanges = 3;

    /// <summary>Delay before the next attempt, in seconds.</summary>
    private const double RetryDelay = 1;

    /// <summary>Offers the signed-in account to the other games on this computer.</summary>
    /// <param name="isChecked">Whether to leave out an account that no game could sign in to.</param>
    public async Task Share(bool isChecked = true)
    {
        var login = store.Data;
        if (login.UserData.User is not { } user || login.IdToken.Length == 0) return;
        if (!IsTokenOf(login.IdToken, user.Uuid))
        {
            log.Error("The ID token is unreadable or belongs to another user. The account is not shared with other games.");
            return;
        }
        await keystore.Add(new SharedLoginUser
        {
            UserName = user.UserName,
            Uuid = user.Uuid,
            Name = user.Name,
            Avatar = user.Avatar,
            Environment = backend.Name,
            Oauth = new SharedLoginOauthData
            {
                Expires = login.Token.ExpiresAt is { } end ? new DateTimeOffset(end).ToUnixTimeMilliseconds() : 0,
                IdToken = login.IdToken,
                DeviceSecret = login.DeviceSecret,
            },
        }, isChecked);
    }

    /// <inheritdoc cref="SharedKeystore.HasNamedAccount"/>
    public Task<bool> HasNamedAccount() => keystore.HasNamedAccount();

    /// <summary>Stops offering the account to other games.</summary>
    public Task Withdraw(string account) => keystore.Remove(account);

    /// <summary>
    /// Gets a token for an account that another game has shared, and tries again after a temporary server error. An account that the server
    /// rejects is removed from the shared list, so that no game offers it again.
    /// </summary>
    public async Task<AuthorizationToken> Exchange(SharedLoginUser user, CancellationToken token)
    {
        for (var tries = 1; ; tries++)
        {
            try
            {
                return await oAuth.ExchangeToken(user.Oauth!.IdToken, user.Oauth.DeviceSecret, token);
            }
            catch (OAuthException exception) when (IsRejected(exception))
            {
                await keystore.Remove(user.Uuid);
                throw;
            }
            catch (OAuthException exception) when (exception.ErrorCode != (int)ExchangeRefusal.Grant && tries < MaxExchanges)
            {
                log.Info($"Request failed - Remaining attempts: {MaxExchanges - tries}. {exception.Message}");
                await RealSeconds(RetryDelay, token);
            }
        }
    }

    private static bool IsRejected(OAuthException failure) => failure.IsRefused || failure.ErrorCode == (int)ExchangeRefusal.DeviceSecret
        || failure.ErrorCode == (int)ExchangeRefusal.Grant && failure.Error.Contains("grant", StringComparison.Ordinal);

    private static bool IsTokenOf(string idToken, string userId)
    {
        try
        {
            return JwtTokenDecoder.ExtractUserIdFromToken(idToken) == userId;
        }
        catch (ArgumentException)
        {
            return false;
        }
    }

    /// <summary>Error codes with which the server refuses a shared account.</summary>
    private enum ExchangeRefusal
    {
        Grant = 91,
        DeviceSecret = 214,
    }
}
