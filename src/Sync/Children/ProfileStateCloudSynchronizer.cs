using Pawnhollow.Framework;

namespace Pawnhollow.Sync;

/// <summary>Synchronises the progress of a profile with the cloud.</summary>
public sealed class ProfileStateCloudSynchronizer(IProfile profile, IProfileStateManager states,
    ProfileStorage storage, IProfileManager profiles, FailureNotices notices, SynchronizerServices services,
    IEnumerable<ISynchronizationTrigger>? triggers = null)
    : CloudStorageSynchronizer(storage.Service, services, triggers)
{
    /// <summary>Text key of the notice for the next adult if another device has another game, and both stay.</summary>
    private const string SecondGame = "second-game";

    protected override string RemoteResourcePath { get; } = storage.PathOfState;

    protected override bool KeepsReplaced => true;

    public override void Dispose()
    {
        base.Dispose();
        states.Dispose();
    }

    public override string ToString() => $"{base.ToString()}[{profile.Id}]";

    protected override Task<ICommit?> GetLocal() => states.GetState();

    /// <summary>Compares the two saves. If they are different games, both stay: the one of this device gets a profile of its own.</summary>
    protected override int Compare(ICommit local, ICommit remote)
    {
        var order = states.Compare(local, remote);
        if (order != ICommit.OtherGame) return order;
        profiles.Separate(profile);
        notices.Add(SecondGame, NameValidator.Shorten(profile.Nickname), notices.Account());
        throw new OperationCanceledException($"{profile} is local now, because another device has begun another game with the same profile of the account.");
    }

    protected override Task KeepReplaced(ICommit loser) => states.KeepReplaced(loser);

    protected override Task<bool> ApplyPendingMerge() => states.ApplyPendingMerge();

    protected override void MarkSending(ICommit local) => states.MarkSending(local);

    protected override void MarkSynced(ICommit local, IMetadataHolder remote) => states.MarkSynced(local, remote);

    protected override Task<bool> HasSentAll() => states.IsFullyUploaded();

    protected override void ThrowIfInUse() => states.ThrowIfInUse();

    protected override Task<bool> SetLocal(ICommit commit) => states.SetState(commit);
}
