namespace Pawnhollow.Sync;

/// <summary>Reports how safe the progress of profiles is. All messages and icons about backups are based on it.</summary>
public sealed class BackupStatus(IProfileManager allProfiles, IProfileService service, ProfileSynchronizerManager synchronizers,
    DataStorageManager storages)
{
    /// <summary>
    /// The lowest state of the profiles that leave this device at a logout: those of the signed-in account. If its login has ended, nothing counts as safe.
    /// </summary>
    public BackupState OfLeaving => service.Account is { Length: > 0 } account ? Of(allProfiles.Where(profile => profile.Account == account))
        : BackupState.NotUploaded;

    public BackupState Of(IProfile profile)
    {
        if (!synchronizers.IsInCloud(profile)) return BackupState.NotUploaded;
        var synchronizer = synchronizers.GetOrCreate(profile);
        if (synchronizer.IsSynchronizing || storages.IsDirty(profile.Id)) return BackupState.InProgress;
        var backupState = synchronizer.State switch
        {
            SynchronizationState.Synchronized => BackupState.Safe,
            SynchronizationState.Faulted => synchronizer.Fault is { IsAllSent: true } || ProfileStateSynchronizationException.IsCauseOf(synchronizer.Fault)
                ? BackupState.Safe : BackupState.NotUploaded,
            _ => BackupState.Unknown,
        };
        return backupState == BackupState.Safe && synchronizer.HasMore ? BackupState.InProgress : backupState;
    }

    public BackupState Of(IEnumerable<IProfile> profiles) => profiles.Select(Of).DefaultIfEmpty(BackupState.Safe).Min();
}
