using Pawnhollow.Framework;

namespace Pawnhollow.Sync;

/// <summary>
/// Synchronises the profile list with the server, and the data of each profile with the cloud. An error never costs a profile its progress.
/// </summary>
public interface ISyncProfileManager
{
    /// <summary>Raised when a profile was deleted for good, not when it only leaves this device.</summary>
    event Action<IProfile>? Deleted;

    /// <summary>Fetches the list of the account, then does the same as the other overload.</summary>
    async Task<IReadOnlyList<IProfile>> Synchronize(CancellationToken token = default, Func<IProfile, Exception, bool>? catchException = null) =>
        await Synchronize(await FetchList(token), token, catchException);

    /// <summary>Fetches the list of the account without changing anything here.</summary>
    Task<AccountList> FetchList(CancellationToken token = default);

    /// <summary>
    /// Adds and archives profiles to match the list of the account, then synchronises each of them, and returns them. Throws a
    /// <see cref="ProfileSynchronizationException"/> for the first profile that failed, unless <paramref name="catchException"/> returns
    /// true for it.
    /// </summary>
    Task<IReadOnlyList<IProfile>> Synchronize(AccountList list, CancellationToken token = default, Func<IProfile, Exception, bool>? catchException = null);

    /// <summary>Synchronises one profile. If a request of another caller replaces this one, it is repeated after that.</summary>
    Task<IProfile> Synchronize(IProfile profile, CancellationToken token = default);

    /// <summary>Creates a profile of this device in the signed-in account, too.</summary>
    Task<IProfile> SynchronizedCreate(IProfile profile, CancellationToken token = default);

    /// <summary>
    /// Deletes a profile for good, on the server and then here. If the server does not confirm that, it throws, and the profile stays. This can't be cancelled
    /// once the request is sent. If it fails after the user has stopped waiting, the next adult is told.
    /// </summary>
    Task<IProfile> SynchronizedDelete(IProfile profile, PendingOperation? pendingOperation = null);

    /// <summary>Deletes a profile and its data on this device. Asks no server, so progress that exists only here is lost.</summary>
    Task DeleteHere(IProfile profile);

    /// <summary>Downloads the data of a profile that exists elsewhere, then adds it to the list.</summary>
    Task<IProfile> SynchronizedAdd(IProfile profile, CancellationToken token = default);

    /// <summary>
    /// Uploads the data of profiles, then removes them from this device together. If this fails or is cancelled, all of them stay. Those whose cloud is not
    /// available with this login are archived, and so is progress of the last moment.
    /// </summary>
    /// <param name="toleratesRefusal">
    /// Whether a profile leaves although the cloud refuses its data for good, for example because a pupil has left the class, or has a save
    /// there from a newer version of the game. Then progress that exists only here is archived.
    /// </param>
    Task SynchronizedRemove(IEnumerable<IProfile> leaving, CancellationToken token = default, bool toleratesRefusal = false);

    /// <summary>Stores changed details of a profile here, then uploads them.</summary>
    Task<IProfile> SynchronizedUpdate(IProfile profile, CancellationToken token = default);

    /// <summary>Synchronises one profile in the background. Logs a service error instead of throwing it.</summary>
    Task TrySynchronize(IProfile profile, CancellationToken token = default);

    /// <summary>
    /// Stores changed details of a profile here, then uploads them in the background. Logs a service error instead of throwing it.
    /// </summary>
    Task TryUpdate(IProfile profile);

    /// <summary>
    /// Keeps a profile in the list until its game has loaded, even if its account no longer names it: otherwise another game would start. Meanwhile it counts
    /// as a profile with new progress.
    /// </summary>
    Task KeepDuring(IProfile? profile, Func<Task> load);

    /// <summary>Returns whether this device has progress of the profile, or the profile is playing.</summary>
    Task<bool> HasProgress(IProfile profile);

    /// <summary>Returns whether this device has progress of the profile that no cloud has confirmed. Play time alone is no progress.</summary>
    Task<bool> HasUnsentProgress(IProfile profile);
}
