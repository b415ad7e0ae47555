using Pawnhollow.Framework;

namespace Pawnhollow.Sync;

/// <summary>
/// Keeps the children on this device in line with those on the server, and each of them with what it has reached elsewhere. When something
/// can't be done, the list and all that the children have stay as they are.
/// </summary>
public interface ISyncProfileManager
{
    /// <summary>A child was deleted for good. One that only leaves this device is not.</summary>
    event Action<IProfile>? Deleted;

    /// <summary>
    /// Takes over who was added or deleted on the server, then synchronises each child, and brings back the server's list. Fails with a
    /// <see cref="ProfileSynchronizationException"/> for the first child with whom it did not work, unless that can be ignored.
    /// </summary>
    Task<IReadOnlyList<IProfile>> Synchronize(CancellationToken token = default, Func<IProfile, Exception, bool>? catchException = null);

    /// <summary>The same for one child. Somebody else who asks for it meanwhile goes first, and then it is asked for once more.</summary>
    Task<IProfile> Synchronize(IProfile profile, CancellationToken token = default);

    /// <summary>Adds a new child, first on the server.</summary>
    Task<IProfile> SynchronizedCreate(string nickname, CancellationToken token = default);

    /// <summary>
    /// Deletes a child for good, everywhere. It is too late to turn back as soon as the server is asked. When the user does not wait for the
    /// answer, the child is not seen any more, and comes back only if the server refuses that.
    /// </summary>
    Task<IProfile> SynchronizedDelete(IProfile profile, PendingOperation? pendingOperation = null);

    /// <summary>Deletes for good a child of whom no server knows, or no longer.</summary>
    Task DeleteHere(IProfile profile);

    /// <summary>Adds a child that is known elsewhere, with what it has there.</summary>
    Task<IProfile> SynchronizedAdd(IProfile profile, CancellationToken token = default);

    /// <summary>Lets a child go from this device. What it has is deleted here only when it is safe in the cloud.</summary>
    Task<IProfile> SynchronizedRemove(IProfile profile, CancellationToken token = default);

    /// <summary>
    /// Lets children go from this device together, when the cloud has all that they have. Given up, or when that fails, nobody has left. What a
    /// child gets in the last moment waits here until it comes back, and so does what the cloud refuses for good.
    /// </summary>
    Task SynchronizeAndRemoveAll(IEnumerable<IProfile> leaving, CancellationToken token = default);

    /// <summary>Sends what was changed about a child.</summary>
    Task<IProfile> SynchronizedUpdate(IProfile profile, CancellationToken token = default);
}
