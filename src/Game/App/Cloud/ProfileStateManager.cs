using System.Text;

namespace Pawnhollow;

/// <summary>
/// Reads a profile's save for the cloud, and replaces it with a better one from there. Never replaces it during play, and keeps a backup of
/// the replaced save until the profile has been played for a while.
/// </summary>
public sealed class ProfileStateManager : IProfileStateManager
{
    private readonly IProfile profile;
    private readonly IProfileSessionManager sessions;
    private readonly DataStorageManager storages;
    private readonly IChildrenCloud cloud;
    private readonly ISerializer<string> serializer;
    private readonly ObjectFileStorer storer;
    private readonly MirroredFile saveFile;
    private readonly DataFolder folder;
    private readonly string appVersion;
    private readonly Log log;
    private readonly CloudSyncRecordFile syncRecord;
    private readonly ReplacedSave replacedSave;

    /// <summary>Cached result of <see cref="GetState"/>. Null after the file was written.</summary>
    private ProgressionCommit? commit;

    /// <summary>Whether the profile has changed since the last <see cref="GetState"/>.</summary>
    private bool hasChanged;

    /// <summary>Play time at the last <see cref="GetState"/>, in seconds.</summary>
    private float playTime;

    /// <summary>The storage of the last play session. The game writes to it once more after the profile has left.</summary>
    private IFullDataStorage? lastPlayed;

    /// <summary>The storage of an open game that still holds the replaced save.</summary>
    private IFullDataStorage? outdatedStorage;

    public ProfileStateManager(IProfile profile, IProfileSessionManager sessions, DataStorageManager storages, SaveMerger saveMerger,
        IChildrenCloud cloud, ISerializer<string> serializer, DataFolder folder, Log log, AppInfo app)
    {
        (this.profile, this.sessions, this.storages, this.cloud, this.serializer) = (profile, sessions, storages, cloud, serializer);
        (this.folder, this.log, appVersion) = (folder, log, app.Version ?? "");
        var path = StorageUtility.GetProfileSavePath(profile.Id);
        (storer, saveFile) = (new ObjectFileStorer(serializer, folder, path, log), new MirroredFile(folder, path, log));
        syncRecord = new CloudSyncRecordFile(profile, folder, log);
        replacedSave = new ReplacedSave(profile, syncRecord, saveMerger, folder, () => Load()?.Bytes, log);
        storages.DataModelChanged += OnChanged;
        storages.DataModelPersisted += OnPersisted;
    }

    public event Action? StateChanged;

    public async Task<ICommit?> GetState()
    {
        // Include recent changes that are not in the file yet.
        if (storages.IsDirty(profile.Id)) storages.PersistChanges();
        hasChanged = false;
        if (commit is not null) return commit;
        var found = await ReadWhenAvailable();
        if (hasChanged) return found;
        commit = found;
        playTime = found?.Progression.PlayTime ?? 0;
        replacedSave.DeleteIfObsolete(playTime);
        return found;
    }

    public int Compare(ICommit here, ICommit there)
    {
        var (order, file, known) = (here.CompareTo(there), HashOf(here.Data), syncRecord.Record);
        if (order == ICommit.WrittenByNewerGame) return order;
        if (file == there.GetFileHash() || (file == known.LastSyncedHash && there.GetIdentifier() == known.Identifier)) return 0;
        var (mine, others) = (new ProgressionCommit(here), new ProgressionCommit(there));
        // The cloud has an earlier upload of this device again, restored by another device. It may even look better, if coins have been
        // spent since.
        if (known.ConfirmedUploads.Contains(there.GetFileHash()) && mine.CanFollow(others)) return ICommit.LaterVersionOfOther;
        // No local changes since the last sync, so the cloud save wins: it is a later version of the local save, or has won against it. If
        // it can't be a later version, the server has lost data, and the local save stays.
        if (file == known.ReplacedHash || (file == known.LastSyncedHash && (order > 0 || others.CanFollow(mine)))) return 1;
        // The local save is new only because items were merged into it. The cloud save was played
        // since then, or has more progress without them.
        if (file == known.MergedHash && !known.Knows(there) && (others.CanFollow(mine) || known.HasLostTo(others))) return 1;
        if (mine.CanFollow(others))
        {
            if (known.Knows(there)) return ICommit.LaterVersionOfOther;
            if (known.KnowsWorldOf(others)) return -1;
        }
        if (mine.Progression.IsOtherGameThan(others.Progression))
        {
            if (cloud.KeepsBothGames) return ICommit.OtherGame;
            if (mine.Progression.Crowns != others.Progression.Crowns) return others.Progression.Crowns.CompareTo(mine.Progression.Crowns);
        }
        // Equal progress in different files: let the cloud save win, or the two would differ for ever.
        return order == 0 ? 1 : order;
    }

    public void MarkSending(ICommit here) => syncRecord.Change(record => record.RecordUpload(HashOf(here.Data)));

    public void MarkSynced(ICommit here, IMetadataHolder there)
    {
        var (file, identifier) = (HashOf(here.Data), there.GetIdentifier());
        if (syncRecord.Record is { UnconfirmedUploads.Count: 0 } known
            && (known.LastSyncedHash, known.Identifier) == (file, identifier)) return;
        syncRecord.Change(record =>
        {
            record.MarkUploaded(file, identifier);
            record.LastSyncedProgression = new ProgressionCommit(here).Progression;
        });
    }

    public async Task<bool> IsFullyUploaded(bool ignoresTime = false)
    {
        try
        {
            if (await GetState() is not { } here) return true;
            var known = syncRecord.Record;
            return !known.HasUnmergedItems && (HashOf(here.Data) == known.LastSyncedHash || (ignoresTime
                && known.LastSyncedProgression is { } before && !new ProgressionCommit(here).Progression.HasFoundMoreThan(before)));
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            // An unreadable file may hold progress that was never uploaded.
            return false;
        }
    }

    public void ThrowIfInUse()
    {
        if (sessions.IsPlaying(profile))
            throw new ProfileStateSynchronizationException(profile, "unable to restore commit during profile play session");
        if (hasChanged || storages.IsDirty(profile.Id))
            throw new ProfileStateSynchronizationException(profile, "unable to restore commit: the profile has changed meanwhile");
    }

    public async Task<bool> SetState(ICommit? state)
    {
        ThrowIfInUse();
        if (state is null)
        {
            DisableOpenStorage();
            commit = null;
            syncRecord.Forget();
            folder.DeleteProfile(profile.Id);
            log.Info($"===> Profile {profile.Id} State reset");
            return false;
        }
        if (new ProgressionCommit(state).IsFromNewerGame) throw new OutdatedClientSynchronizationException(SynchronizationState.NonSynchronized);
        var (before, loser, more) = await Work(() =>
        {
            // Throws if the new save is damaged, before anything is replaced.
            CheckIntact(state.Data);
            return replacedSave.Compare(state.Data);
        });
        if (loser is not null)
        {
            await replacedSave.Write(loser);
            // After a restart, the sync state recognizes only this local save as the replaced one. An older one could overwrite the cloud save.
            if (!folder.IsFlushed(StorageUtility.GetProfileSavePath(profile.Id)))
                throw new IOException($"The save of profile {profile.Id} could not be written, so the cloud save does not replace it yet.");
        }
        // Play may have begun during the awaits above. There is none between here and the replacement.
        ThrowIfInUse();
        Replace(more ?? state.Data);
        var known = new ProgressionCommit(state);
        syncRecord.Change(record =>
        {
            // After a power loss, the local save may be the merged one already. Then nothing was replaced.
            var replaced = before is null || before.AsSpan().SequenceEqual(more) ? "" : HashOf(before);
            record.MarkSynced(HashOf(state.Data), state.GetIdentifier(), replaced);
            (record.LastSyncedProgression, record.BackupPlayTime, record.HasUnmergedItems) = (known.Progression, known.Progression.PlayTime, false);
            if (more is not null) record.RecordMerge(HashOf(more), HashOf(state.Data), known.Worlds, known.Progression);
        });
        log.Info($"===> Profile {profile.Id} State set from cloud | {state.Metadata.GetValueOrDefault(MetadataField.LastModified)}");
        return more is not null;
    }

    public Task KeepReplaced(ICommit loser) => replacedSave.BackUp(loser.Data, playTime);

    public async Task<bool> ApplyPendingMerge()
    {
        if (!syncRecord.Record.HasUnmergedItems) return false;
        ThrowIfInUse();
        var (before, more) = await Work(replacedSave.MergeMissingItems);
        ThrowIfInUse();
        var progression = commit?.Progression;
        if (more is not null) Replace(more);
        syncRecord.Change(record =>
        {
            record.HasUnmergedItems = false;
            if (more is not null) record.RecordMerge(HashOf(more), HashOf(before!), record.WorldsOf(HashOf(before!)), progression);
        });
        return more is not null;
    }

    public void Dispose()
    {
        storages.DataModelChanged -= OnChanged;
        storages.DataModelPersisted -= OnPersisted;
    }

    /// <summary>
    /// A profile that was never played counts as empty, even if it has an avatar. Otherwise a new device could win against an old one whose
    /// profile has no crown yet.
    /// </summary>
    private static bool HasBeenPlayed(ProfileStatus status) => status.Version > 0 || status.Save is { Entities.Count: > 0 };

    private static string HashOf(byte[] file) => CloudSyncRecord.HashOf(file);

    private void Replace(byte[] save)
    {
        DisableOpenStorage();
        saveFile.WriteUnchanged(save);
        commit = null;
    }

    /// <summary>Disables the storage of a game that is still open, so that it can't overwrite the new save with the old one.</summary>
    private void DisableOpenStorage()
    {
        outdatedStorage = storages.Get(profile.Id);
        storages.SetEnabled(profile.Id, false);
    }

    private void OnChanged(StorageNotice notice)
    {
        if (notice.Id != profile.Id) return;
        hasChanged = true;
        if (notice.Storage != outdatedStorage || !sessions.IsPlaying(profile)) return;
        // The game did not restart and continues with the old save. From now on the cloud save counts as that of another device.
        outdatedStorage = null;
        syncRecord.Change(record => record.MarkSynced("", ""));
        storages.SetEnabled(profile.Id, true);
    }

    private void OnPersisted(StorageNotice notice)
    {
        if (notice.Id != profile.Id) return;
        commit = null;
        hasChanged = true;
        if (sessions.IsPlaying(profile)) lastPlayed = notice.Storage;
        if (notice.Storage == lastPlayed) StateChanged.Raise();
    }

    /// <summary>
    /// Reads the save. If the file is temporarily unavailable, waits for it, so that the profile is not taken for an empty one.
    /// </summary>
    private async Task<ProgressionCommit?> ReadWhenAvailable()
    {
        try
        {
            return await Work(Read);
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            await folder.WaitForProfile(profile.Id);
            return await Work(Read);
        }
    }

    private ProgressionCommit? Read()
    {
        if (Load() is not (var bytes, var model) || model.Data.GetValueOrDefault(ProfileStatusManager.StorageKey) is not ProfileStatus status
            || !HasBeenPlayed(status)) return null;
        return new ProgressionCommit(bytes, ProfileProgression.Of(status), appVersion, syncRecord.Record.WorldsOf(HashOf(bytes)));
    }

    /// <summary>Loads the save as the game does, so that both have the same progress even if a file is damaged. Null if there is none.</summary>
    private (byte[] Bytes, DataPersistenceObjectModel Model)? Load()
    {
        try
        {
            var model = storer.LoadObject<DataPersistenceObjectModel>(out var bytes);
            return (bytes, model);
        }
        catch (Exception exception) when (exception is FileNotFoundException or DirectoryNotFoundException or UnreadableDataException)
        {
            return null;
        }
    }

    /// <summary>
    /// Throws if a save from the cloud is damaged. Only if this device has no progress, a wrong checksum is accepted: most of the progress
    /// is better than none.
    /// </summary>
    private void CheckIntact(byte[] save)
    {
        if (serializer.Deserialize<DataPersistenceObjectModel>(Encoding.UTF8.GetString(save)) is not { Data.Count: > 0 })
            throw new UnreadableDataException($"The cloud save of profile {profile.Id} ({save.Length} bytes) holds no data.");
        if (commit is not null && TrailingChecksum.Verify(save) == false)
            throw new UnreadableDataException($"The cloud save of profile {profile.Id} has a wrong checksum, so the local one stays.");
    }
}
