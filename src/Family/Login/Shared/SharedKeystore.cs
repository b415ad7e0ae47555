namespace Pawnhollow.Family;

/// <summary>
/// The accounts that the publisher's games on this computer share, so that each can sign in to them without a browser. They only make signing
/// in easier, so a storage error is logged and never keeps a child from playing.
/// </summary>
public sealed class SharedKeystore(ISharedLoginStorage storage, IOAuthManager oAuth, LoginStore store, LaunchLink link, BackendSettings backend,
    UnnamedProfiles unnamed, TimeProvider calendar, Log log)
{
    private const int MaxExchanges = 3;

    /// <summary>Delay before the next attempt, in seconds.</summary>
    private const double RetryDelay = 1;

    /// <summary>
    /// Whether a tester simulates a computer with this game only. Then it neither reads the accounts of other games nor shares its own.
    /// </summary>
    private readonly bool isIsolated = link.BypassesSharedLogin;

    /// <summary>Returns the shared accounts to which a parent can sign in on this computer.</summary>
    public async Task<SharedLoginUsersList> GetUsers()
    {
        var found = new SharedLoginUsersList();
        if (isIsolated) return found;
        await Try(() =>
        {
            var stored = storage.Read();
            foreach (var user in stored.All.Where(user => user.Environment == backend.Name && user.HasExpired(calendar)))
                log.Info($"The shared login of the account {user.Uuid} has expired, so it is not offered.");
            found = stored.Usable(backend.Name, calendar);
        });
        return found;
    }

    /// <summary>
    /// Offers the signed-in account to the other games on this computer. Not while children here don't belong to it: the parent may only visit.
    /// </summary>
    /// <param name="isChecked">Whether to leave out an account that no game could sign in to.</param>
    public async Task Share(bool isChecked = true)
    {
        var login = store.Data;
        if (login.UserData.User is not { } user || login.IdToken.Length == 0) return;
        if (store.HasNamedAccount && unnamed.FindUsedOutside(user.Uuid).Count > 0) return;
        if (!IsTokenOf(login.IdToken, user.Uuid))
        {
            log.Error("The ID token is unreadable or belongs to another user. The account is not shared with other games.");
            return;
        }
        var shared = new SharedLoginUser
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
        };
        if (shared.IsValid(calendar) || !isChecked) await Change(list => list.Add(shared));
    }

    /// <summary>Stops offering an account to other games.</summary>
    public Task Remove(string uuid) => Change(list => list.Remove(uuid));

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
                await Remove(user.Uuid);
                throw;
            }
            catch (OAuthException exception) when (exception.ErrorCode != (int)ExchangeRefusal.Grant && tries < MaxExchanges)
            {
                log.Info($"Request failed - Remaining attempts: {MaxExchanges - tries}. {exception.Message}");
                await RealSeconds(RetryDelay, token);
            }
        }
    }

    /// <summary>Removes all accounts, also those of other environments.</summary>
    public Task Clear() => Try(() => storage.Change(list =>
    {
        list.Users.Clear();
        list.StubUsers.Clear();
    }));

    private Task Change(Action<SharedLoginUsersList> change) => isIsolated ? Task.CompletedTask : Try(() => storage.Change(change));

    private async Task Try(Action action)
    {
        try
        {
            // Another game may lock the file for a moment, so don't block the frame.
            await Work(() =>
            {
                action();
                return true;
            });
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            log.Error(exception, "Could not read or change the accounts that all games on this computer share");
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
