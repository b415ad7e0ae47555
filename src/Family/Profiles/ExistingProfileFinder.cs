namespace Pawnhollow.Family;

/// <summary>Knows which child of the account is the one that a parent has tried to add before.</summary>
public sealed class ExistingProfileFinder(IProfileManager children, ProfileArchive archive, ISyncProfileManager sync, IProfileSessionManager sessions,
    FamilyLoginAccessController login, Func<IProfile, IProfileStateManager> createStateManager)
{
    /// <summary>
    /// Asks the account for all children before another one is added: the one of an earlier try may be among them. Fails when the account names nobody
    /// although it did today: it may have forgotten them for a moment, and another child would be one too many when they are back.
    /// </summary>
    /// <param name="isAwaited">Whether a parent waits for it. He is not held up by a doubt.</param>
    /// <param name="token">Gives up.</param>
    public async Task RefreshProfiles(bool isAwaited, CancellationToken token = default)
    {
        var account = login.CurrentUserId;
        var named = await sync.Synchronize(token, (_, _) => true);
        ExpectStill(account);
        if (named.Count == 0 && !isAwaited && (children.Any(child => child.Account == account) || archive.WentMissingToday(account)))
            throw new UnreadableAnswerException($"The account {account} names no child, though it had some today.");
    }

    /// <summary>Finds the child when an earlier try has added it to the account, and only the answer was lost. It has found nothing yet.</summary>
    public async Task<IProfile?> FindUnused(string nickname)
    {
        foreach (var other in children.Where(other => IsNamesake(other, nickname)).ToArray())
        {
            if (!await HasBegun(other)) return other;
        }
        return null;
    }

    /// <summary>The same when it has begun to play on another computer since.</summary>
    public IProfile? FindByName(string nickname) => children.FirstOrDefault(other => IsNamesake(other, nickname));

    /// <summary>Whether a child has begun to play, here or on another computer. Fails when the cloud does not tell.</summary>
    public async Task<bool> HasProgressAnywhere(IProfile child)
    {
        try
        {
            await sync.Synchronize(child);
        }
        catch (SynchronizationException exception) when (SynchronizationException.CauseOf<OutdatedClientSynchronizationException>(exception) is not null)
        {
            // It has played in a newer game.
            return true;
        }
        if (!children.Contains(child)) throw new OperationCanceledException($"{child} has left the list meanwhile.");
        return await HasBegun(child);
    }

    private async Task<bool> HasBegun(IProfile child)
    {
        var account = login.CurrentUserId;
        using var states = createStateManager(child);
        var hasBegun = await states.GetState() is not null || sessions.IsPlaying(child);
        ExpectStill(account);
        return hasBegun;
    }

    /// <summary>Whoever signs in meanwhile must not get the child of another parent.</summary>
    private void ExpectStill(string account)
    {
        if (login.CurrentUserId != account) throw new LoginAccessException("Another account has signed in before it was known whether it has the child.");
    }

    private bool IsNamesake(IProfile other, string nickname) => other.Account == login.CurrentUserId && other.Nickname == nickname;
}
