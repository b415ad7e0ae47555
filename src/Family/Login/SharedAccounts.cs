namespace Pawnhollow.Family;

/// <summary>Lets the games of the maker on this computer sign in each other's accounts, without a page in the browser.</summary>
public sealed class SharedAccounts(IOAuthManager oAuth, SharedKeystore accounts, LoginStore store, BackendSettings backend, Log log)
{
    private const int MaxExchanges = 3;

    /// <summary>In seconds.</summary>
    private const double BetweenExchanges = 1;

    /// <summary>Other games can greet the account that is signed in here from now on.</summary>
    /// <param name="isChecked">Whether it is left out when no game could sign it in.</param>
    public async Task Share(bool isChecked = true)
    {
        var login = store.Data;
        if (login.UserData.User is not { } user || login.IdToken.Length == 0) return;
        if (!Proves(login.IdToken, user.Uuid))
        {
            log.Error("The server has given a proof of identity for somebody else, or none. No other game hears of this account.");
            return;
        }
        await accounts.Add(new SharedLoginUser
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

    /// <summary>Other games no longer greet the account.</summary>
    public Task Withdraw(string account) => accounts.Remove(account);

    /// <summary>
    /// Gets a token for an account that another game has shared. A server that has a bad moment is asked again. An account that it refuses is worth
    /// nothing any more, and no game greets it again.
    /// </summary>
    public async Task<AuthorizationToken> Exchange(SharedLoginUser user, CancellationToken token)
    {
        for (var tries = 1; ; tries++)
        {
            try
            {
                return await oAuth.ExchangeToken(user.Oauth!.IdToken, user.Oauth.DeviceSecret, token);
            }
            catch (OAuthException exception) when (IsWorthless(exception))
            {
                await accounts.Remove(user.Uuid);
                throw;
            }
            catch (OAuthException exception) when (exception.ErrorCode != (int)ExchangeRefusal.Grant && tries < MaxExchanges)
            {
                log.Info($"Request failed - Remaining attempts: {MaxExchanges - tries}. {exception.Message}");
                await RealSeconds(BetweenExchanges, token);
            }
        }
    }

    private static bool IsWorthless(OAuthException failure) => failure.IsRefused || failure.ErrorCode == (int)ExchangeRefusal.DeviceSecret
        || failure.ErrorCode == (int)ExchangeRefusal.Grant && failure.Error.Contains("grant", StringComparison.Ordinal);

    private static bool Proves(string idToken, string userId)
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

    /// <summary>The numbers with which the server refuses an account of another game.</summary>
    private enum ExchangeRefusal
    {
        Grant = 91,
        DeviceSecret = 214,
    }
}
