namespace Pawnhollow.Family;

/// <summary>
/// Synchronises name, avatar and birthday of a profile with the server. Local changes that are still unsent win, even after days; otherwise
/// the server's data does. A copy in the cloud serves while the server does not answer.
/// </summary>
public sealed class ProfileDataSynchronizer(IProfile profile, IProfileService service, ISynchronizer copy,
    FailureNotices notices, SynchronizerServices services)
    : SynchronizerBase(services)
{
    /// <summary>Text key of the notice for the next adult if the account keeps another name.</summary>
    private const string RefusedName = "late-name";

    public override void Dispose()
    {
        base.Dispose();
        copy.Dispose();
    }

    public override string ToString() => $"{base.ToString()}({profile.Id})";

    protected override Task<bool> HasSentAll() => Task.FromResult(profile.Find<UnsentChange>() is null);

    protected override async Task SynchronizeState(SynchronizationState state)
    {
        // Read the copy first: the server's data overrides it, and unsent local changes override both.
        var own = profile.Family;
        await copy.Synchronize();
        var (name, copied, unsent) = (profile.Nickname, profile.Family, profile.Find<UnsentChange>());
        // The copy may be from before the child had an avatar and an age.
        var known = profile.Family = (unsent ?? UnsentChange.None).Merge(own, copied);
        var there = await service.Get(profile.IdInAccount);
        if (IsChanged()) return;
        // The account has only the name of a child who has just joined it. Send what it lacks.
        if (!UnsentChange.None.Merge(known, there.Family).Equals(there.Family)) unsent ??= UnsentChange.None;
        if (unsent is not { KeepsName: false }) profile.Nickname = name = there.Nickname;
        profile.Family = known = unsent?.Merge(known, there.Family) ?? there.Family;
        if (unsent is null) return;
        try
        {
            await service.Update(new Profile(profile.IdInAccount, name, known));
        }
        catch (ServiceException exception) when (!IsChanged() && name != there.Nickname && ServiceFaults.IsPermanent(exception))
        {
            // The server may have refused the name. Send all else with the name that the account has.
            await service.Update(new Profile(profile.IdInAccount, there.Nickname, known));
            // No parent signs in to an anonymous account, so any adult is told.
            notices.Add(RefusedName, NameValidator.Shorten(name), profile.HasParent ? profile.Account : "");
            if (IsChanged()) return;
            profile.Nickname = name = there.Nickname;
        }
        if (IsChanged()) return;
        profile.Forget<UnsentChange>();
        // The next sync updates the copy.
        if (!known.Equals(copied)) profile.InternalUpdate();

        // A change that was made meanwhile is sent by the next sync.
        bool IsChanged() => profile.Nickname != name || !profile.Family.Equals(known);
    }
}
