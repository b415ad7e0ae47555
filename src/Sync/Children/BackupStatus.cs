namespace Pawnhollow.Sync;

/// <summary>Knows how safe it is what children have found. All texts and signs that say something about it are made from this.</summary>
public sealed class BackupStatus(IProfileManager children, ProfileSynchronizerManager synchronizers, DataStorageManager storages)
{
    /// <summary>How safe all children are, which is as safe as the one who is furthest behind.</summary>
    public BackupState OfAll => Of(children);

    /// <summary>How safe those children are who leave with their account. Those who live on this device alone stay.</summary>
    public BackupState OfLeaving => Of(children.Where(child => child.Account.Length > 0));

    public BackupState Of(IProfile child)
    {
        if (!synchronizers.IsInCloud(child)) return BackupState.OnlyHere;
        var synchronizer = synchronizers.GetOrCreate(child);
        if (synchronizer.IsSynchronizing || storages.IsDirty(child.Id)) return BackupState.OnItsWay;
        var backupState = synchronizer.State switch
        {
            SynchronizationState.Synchronized => BackupState.Safe,
            SynchronizationState.Faulted => synchronizer.Fault is { IsAllSent: true } || ProfileStateSynchronizationException.IsCauseOf(synchronizer.Fault)
                ? BackupState.Safe : BackupState.OnlyHere,
            _ => BackupState.NotYet,
        };
        return backupState == BackupState.Safe && synchronizer.HasMore ? BackupState.OnItsWay : backupState;
    }

    public BackupState Of(IEnumerable<IProfile> some) => some.Select(Of).DefaultIfEmpty(BackupState.Safe).Min();
}
