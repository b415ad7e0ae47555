using Pawnhollow.Backend;
using Pawnhollow.Framework;

namespace Pawnhollow.Sync;

/// <summary>
/// Deletes profiles for good, first in their account, then here. If the adult does not wait for the server, the profile disappears at once,
/// and the request is repeated until the account accepts it, even after a restart or another login. The profile comes back, and the next adult
/// sees a notice, if the account refuses, does not answer within a day, or has progress that this device has never had.
/// </summary>
public sealed class PendingDeletions : IStartable
{
    public const string DefaultKey = "deletedChildren";

    private const string FailureNotice = "late-delete";

    /// <summary>
    /// Time after which a request that could not be sent is dropped. The child may play on another computer by then, and its new progress would
    /// be deleted too.
    /// </summary>
    private static readonly TimeSpan MaxAge = TimeSpan.FromDays(1);

    private readonly IProfileManager profiles;
    private readonly IProfileService service;
    private readonly IProfileSessionManager sessions;
    private readonly ProfileArchive archive;
    private readonly IChildrenCloud cloud;
    private readonly Func<IProfile, IProfileStateManager> createStateManager;
    private readonly DataStorageManager storages;
    private readonly Screens screens;
    private readonly TimeProvider calendar;
    private readonly RoutineScope routineScope;
    private readonly Outbox<PendingDeletion> outbox;

    public PendingDeletions(IProfileManager profiles, IProfileService service, IProfileSessionManager sessions, ProfileArchive archive, IChildrenCloud cloud,
        Func<IProfile, IProfileStateManager> createStateManager, DataStorageManager storages, Screens screens, Game game, DataFolder folder,
        RoutineScope routineScope, string key = DefaultKey)
    {
        (this.profiles, this.service, this.sessions, this.archive) = (profiles, service, sessions, archive);
        this.cloud = cloud;
        (this.createStateManager, this.storages, this.screens) = (createStateManager, storages, screens);
        (this.routineScope, calendar) = (routineScope, game.Calendar);
        outbox = new Outbox<PendingDeletion>(
            $"{key}.json", DeleteInAccount, game, routineScope, deletion => !deletion.IsAccountGone && deletion.Account == service.Account, folder);
        outbox.Refused += Restore;
        outbox.Changed += ArchivePending;
        archive.IsExcluded = IsPending;
    }

    /// <summary>Raised when all local data of a profile is deleted.</summary>
    public event Action<IProfile>? Deleted;

    public void Start() => ArchivePending();

    /// <summary>Ids in the account of the profiles that an adult has deleted, but whose account has not confirmed it yet.</summary>
    public IReadOnlyList<string> Ids => [.. outbox.Waiting.Where(deletion => !deletion.IsAccountGone).Select(deletion => deletion.Id)];

    /// <summary>Returns whether an adult has deleted the profile, but its account has not confirmed it yet.</summary>
    public bool IsPending(IProfile profile) => outbox.Waiting.Any(deletion => Concerns(deletion, profile));

    /// <summary>
    /// Deletes a profile in its account, then here. Throws if the account does not accept that while the adult waits. Then the profile
    /// stays, and the request is not repeated.
    /// </summary>
    public Task Delete(IProfile profile, PendingOperation? pendingOperation) =>
        outbox.Deliver(RequestFor(profile), pendingOperation);

    /// <summary>Deletes a profile that an upload has created in the signed-in account, but that is no longer needed. Does not wait for the answer.</summary>
    /// <param name="knownSave">Hash of the save that the game has uploaded there; empty if there is none.</param>
    public void DeleteInBackground(IProfile profile, string knownSave)
    {
        var deletion = RequestFor(profile);
        deletion.KnownSave = knownSave;
        outbox.Add(deletion);
    }

    /// <summary>Sends all deletions again that the signed-in account has not confirmed.</summary>
    public void Retry()
    {
        ArchivePending();
        outbox.Send();
    }

    /// <summary>
    /// Sends all deletions that the signed-in account has not confirmed, and waits for the result, before a logout. Throws if one of them can't
    /// be sent. If the account refuses one, this does not throw, and the profile comes back.
    /// </summary>
    public Task Flush(CancellationToken token) => outbox.Flush(token);

    /// <summary>
    /// Moves the pending deletions of a removed account to <paramref name="heir"/>. If that is empty, the profiles are deleted here at once,
    /// and the requests wait for an account that lists them.
    /// </summary>
    public void Reassign(string account, string heir)
    {
        if (heir.Length > 0) outbox.Change(deletion => deletion.Account == account, deletion => deletion.Account = heir);
        else _ = routineScope.Run(async () =>
        {
            foreach (var deletion in outbox.Waiting.Where(deletion => deletion.Account == account && !outbox.IsAwaited(deletion)).ToArray())
            {
                var profile = Find(deletion);
                var known = FindKnownSave(profile);
                await DeleteLocally(profile);
                outbox.Change(other => other == deletion, _ => (deletion.IsAccountGone, deletion.KnownSave) = (true, known));
            }
        });
    }

    /// <summary>
    /// Deletes a local profile, and keeps the request until an account lists the profile: another device may have merged its former account
    /// into a parent's.
    /// </summary>
    public async Task DeleteWithoutAccount(IProfile profile)
    {
        var known = FindKnownSave(profile);
        await DeleteLocally(profile);
        outbox.Add(new PendingDeletion { Id = profile.IdInAccount, Name = profile.Nickname, IsAccountGone = true, KnownSave = known });
    }

    /// <summary>Deletes profiles in the signed-in account that were deleted here before another device merged them into it.</summary>
    /// <param name="listed">The profiles that the account has returned.</param>
    internal void DeleteMerged(IReadOnlyCollection<IProfile> listed)
    {
        outbox.Change(deletion => deletion.IsAccountGone && listed.FindInAccount(deletion.Id) is not null,
            deletion => (deletion.Account, deletion.IsAccountGone, deletion.RequestedAt) = (service.Account, false, calendar.UtcNow.Ticks));
        outbox.Send();
    }

    /// <summary>Deletes a profile and its data on this device. Asks no server, so progress that exists only here is lost.</summary>
    public async Task DeleteLocally(IProfile profile)
    {
        using (var states = createStateManager(profile)) await states.SetState(null);
        archive.Forget(profile);
        if (profiles.Contains(profile)) profiles.Remove(profile);
        // Save the list before the request is removed from its file. Otherwise, a power loss would bring back an empty profile.
        storages.PersistChanges();
        Deleted.Raise(profile);
    }

    /// <summary>Returns whether a profile is to be deleted. In another account, one with the same id is another child.</summary>
    private static bool Concerns(PendingDeletion deletion, IProfile profile) =>
        !deletion.IsAccountGone && deletion.Id == profile.IdInAccount && deletion.Account == profile.Account;

    /// <summary>Returns the hash of the last save that both this device and the cloud have had; empty if there is none.</summary>
    private string FindKnownSave(IProfile profile)
    {
        using var states = createStateManager(profile);
        return states.SyncedHash;
    }

    private PendingDeletion RequestFor(IProfile profile) =>
        new() { Id = profile.IdInAccount, Name = profile.Nickname, Account = service.Account, RequestedAt = calendar.UtcNow.Ticks };

    private IProfile Find(PendingDeletion deletion)
    {
        if (profiles.Concat(archive.All).FirstOrDefault(known => known.IdInAccount == deletion.Id && known.Account == deletion.Account) is { } known) return known;
        var profile = new Profile(deletion.Id, deletion.Name);
        profile.AssignTo(deletion.Account);
        return profile;
    }

    /// <summary>Archives the profiles whose deletion is pending, unless an adult waits for the result or the profile is playing.</summary>
    private void ArchivePending()
    {
        foreach (var deletion in outbox.Waiting.Where(deletion => !outbox.IsAwaited(deletion)).ToArray())
        {
            if (profiles.FirstOrDefault(profile => Concerns(deletion, profile)) is { } profile && !sessions.IsPlaying(profile)) archive.Archive(profile);
        }
    }

    /// <summary>Sends a request. An outdated one is dropped instead, even without a network, and its profile comes back.</summary>
    private async Task DeleteInAccount(PendingDeletion deletion)
    {
        // The clock may have been corrected in either direction since.
        if (Math.Abs(calendar.UtcNow.Ticks - deletion.RequestedAt) >= MaxAge.Ticks)
        {
            Restore(deletion);
            return;
        }
        if (!outbox.IsAwaited(deletion) && await HasChangedElsewhere(deletion))
        {
            Restore(deletion);
            return;
        }
        try
        {
            await service.Delete(new Profile(deletion.Id, ""));
        }
        catch (ServiceException exception) when (outbox.IsAwaited(deletion) && !ServiceFaults.IsPermanent(exception))
        {
            // The account may have deleted the profile although its answer got lost. Ask again before the adult is told that it stays.
            await service.Delete(new Profile(deletion.Id, ""));
        }
        // Another account does not know the profile, so its answer "deleted" means nothing.
        if (service.Account != deletion.Account)
            throw new LoginAccessException("Another account has signed in, so it is not known whether the profile was deleted.");
        var profile = Find(deletion);
        screens.Notices.Forget(FailureNotice, NameValidator.Shorten(profile.Nickname), deletion.Account);
        // After a power loss, a request is repeated. If the profile is gone here, that of a sibling may have its id on this device.
        if (profiles.Concat(archive.All).Any(other => other.Id == profile.Id && other.IdInAccount != deletion.Id)) return;
        if (outbox.IsAwaited(deletion) || !sessions.IsPlaying(profile)) await DeleteLocally(profile);
    }

    /// <summary>
    /// Returns whether the profile has got another name, or progress that this device has never had, on another device. The adult did not know of that
    /// when deleting it.
    /// </summary>
    private async Task<bool> HasChangedElsewhere(PendingDeletion deletion)
    {
        var profile = Find(deletion);
        if (!cloud.Knows(profile)) return false;
        using var states = createStateManager(profile);
        try
        {
            // Under another name, it may be the profile of a sibling by now.
            if (cloud.KeepsBothGames && deletion.Name.Length > 0 && (await service.Get(deletion.Id)).Nickname != deletion.Name) return true;
            var storage = cloud.StorageOf(profile);
            return await storage.Service.Find(storage.PathOfState) is { } there
                && (deletion.KnownSave is { } known ? there.GetFileHash() != known : !states.Knows(there));
        }
        catch (ServiceException exception) when (ServiceFaults.Of(exception) == ServiceFault.Refused
            && !(cloud.KeepsBothGames && exception is CloudStorageBackendException))
        {
            // The account may have no such profile any more. The request that follows tells. If only the storage refuses, the progress is unknown.
            return false;
        }
    }

    /// <summary>Brings the profile back, and tells the next adult that it was not deleted.</summary>
    private void Restore(PendingDeletion deletion)
    {
        var profile = Find(deletion);
        screens.Notices.Add(FailureNotice, NameValidator.Shorten(profile.Nickname), deletion.Account);
        if (profile.Account != service.Account || profiles.Contains(profile)) return;
        profiles.MakeRoomFor(profiles.Count + 1);
        profiles.Add(profile);
    }
}
