namespace Pawnhollow.Family;

/// <summary>
/// Synchronises the children here with the profiles of the signed-in account: after a login, for a new child, and whenever an adult opens the profiles.
/// </summary>
public sealed class AccountProfiles(ISyncProfileManager sync, ProfileConnector connector, IProfileManager children, FamilyLoginAccessController login,
    PrePlaySync play, BackendSettings backend, Game game, RoutineScope routineScope, IAnalytics analytics) : IStartable
{
    /// <summary>Whether a list of the account is being fetched, and children are being connected with it.</summary>
    private bool isConnecting;

    public void Start()
    {
        login.CurrentUserChanged += _ => connector.FollowLogin();
        connector.FollowLogin();
        // Also asks again for children who have begun to play while the account did not answer.
        game.Scenes.SceneLoaded += _ =>
        {
            if (children.FirstOrDefault(play.IsPlaying) is { } player) connector.Claim(player);
            JoinInBackground();
        };
    }

    /// <summary>
    /// Fetches the list of the account, connects the children here with it, then adds and archives profiles to match it, and synchronises each of them.
    /// Throws if the service does not return the list; a single profile that can't be synchronised keeps its local save.
    /// </summary>
    /// <returns>
    /// <c>IsOutdated</c>: whether a save is from a newer version of the game, which this one can't read. <c>IsIncomplete</c>: whether some
    /// progress could not be read from the cloud. It is still there, so a later call can load it.
    /// </returns>
    public async Task<(bool IsOutdated, bool IsIncomplete)> Synchronize(CancellationToken token = default)
    {
        // One list at a time: an older one would lack the profiles that another call has just added to the account.
        while (isConnecting) await Until(() => !isConnecting, token);
        isConnecting = true;
        AccountList list;
        try
        {
            list = await sync.FetchList(token);
            await connector.Connect(list, token);
        }
        finally
        {
            isConnecting = false;
        }
        var (isOutdated, isIncomplete) = (false, false);
        await sync.Synchronize(list, token, (child, exception) =>
        {
            isOutdated |= SynchronizationException.CauseOf<OutdatedClientSynchronizationException>(exception) is not null;
            isIncomplete |= !ProfileStateSynchronizationException.IsCauseOf(exception);
            game.Log.Info($"{child} could not be synchronised and plays with its local save: {exception.GetBaseException().Message}");
            return true;
        });
        return (isOutdated, isIncomplete);
    }

    /// <summary>Does the same as <see cref="Synchronize"/> after a login, and reports an error to analytics.</summary>
    public async Task<(bool IsOutdated, bool IsIncomplete)> Fetch()
    {
        try
        {
            return await Synchronize();
        }
        catch (Exception exception) when (exception is not OperationCanceledException)
        {
            analytics.LogEvent("Authenticate SynchronizeProfiles Error", new Dictionary<string, object>
            {
                ["authentication_action"] = login.Method.Action,
                ["exception"] = exception.GetBaseException().GetType().Name,
            });
            throw;
        }
    }

    /// <summary>Synchronises in the background. Logs an error, because the next call tries again.</summary>
    public async Task TrySynchronize()
    {
        try
        {
            await Synchronize();
        }
        catch (Exception exception) when (exception is ServiceException or OperationCanceledException and not RoutineStoppedException)
        {
            game.Log.Info($"Could not synchronise the list of profiles. The next sync tries again: {exception.GetBaseException().Message}");
        }
    }

    /// <summary>Starts to fetch which profiles were added, changed or deleted elsewhere. Does not wait for the result.</summary>
    public void RefreshInBackground()
    {
        if (login.LoggedIn && backend.HasAccounts) _ = routineScope.Run(TrySynchronize);
    }

    /// <summary>Starts to synchronise if there are children who join the account. Does not wait for the result.</summary>
    public void JoinInBackground()
    {
        if (children.Any(connector.IsJoining)) _ = routineScope.Run(TrySynchronize);
    }
}
