using System.Text;

namespace Pawnhollow;

/// <summary>
/// Gives a child's file to the cloud, and takes over what comes from there. A child who plays is never interrupted by that, and whatever
/// is replaced lies beside the file until the child has played on for a while.
/// </summary>
public sealed class ProfileStateManager : IProfileStateManager
{
    private readonly IProfile profile;
    private readonly IProfileSessionManager sessions;
    private readonly DataStorageManager storages;
    private readonly ISerializer<string> serializer;
    private readonly DataFolder folder;
    private readonly string appVersion;
    private readonly Log log;
    private readonly string path;
    private readonly CloudSyncRecordFile notes;
    private readonly ReplacedSave save;

    /// <summary>What the file holds, as long as it is not written anew.</summary>
    private ProgressionCommit? commit;

    /// <summary>Whether the child has got or lost something since a caller last asked what it has.</summary>
    private bool hasGoneOn;

    /// <summary>How long the child had played by then, in seconds.</summary>
    private float playTime;

    /// <summary>The storage with which the child has played last. Its game writes once more when the child has already left.</summary>
    private IFullDataStorage? played;

    /// <summary>The storage of a game that has yet to begin again, and still holds what was before.</summary>
    private IFullDataStorage? outdated;

    public ProfileStateManager(IProfile profile, IProfileSessionManager sessions, DataStorageManager storages, SaveMerger saveMerger,
        ISerializer<string> serializer, DataFolder folder, Log log, AppInfo app)
    {
        (this.profile, this.sessions, this.storages, this.serializer) = (profile, sessions, storages, serializer);
        (this.folder, this.log, appVersion) = (folder, log, app.Version ?? "");
        path = StorageUtility.GetProfileSavePath(profile.Id);
        notes = new CloudSyncRecordFile(profile, folder, log);
        save = new ReplacedSave(profile, notes, saveMerger, folder, log);
        storages.DataModelChanged += OnChanged;
        storages.DataModelPersisted += OnPersisted;
    }

    public event Action? StateChanged;

    public bool IsGameOutdated => outdated is not null && storages.Get(profile.Id) == outdated;

    public async Task<ICommit?> GetState()
    {
        // What the child has earned a moment ago belongs to it.
        if (storages.IsDirty(profile.Id)) storages.PersistChanges();
        hasGoneOn = false;
        if (commit is not null) return commit;
        var found = await ReadInTime();
        if (hasGoneOn) return found;
        commit = found;
        playTime = found?.Progression.PlayTime ?? 0;
        save.DeleteIfObsolete(playTime);
        return found;
    }

    public int Compare(ICommit here, ICommit there)
    {
        var (order, file, known) = (here.CompareTo(there), HashOf(here.Data), notes.Note);
        if (order == ICommit.WrittenByNewerGame) return order;
        if (file == there.GetFileHash() || (file == known.LastSyncedHash && there.GetIdentifier() == known.Identifier)) return 0;
        var (mine, others) = (new ProgressionCommit(here), new ProgressionCommit(there));
        // Another device has brought back what this one had before, perhaps because the child has spent its coins since.
        if (known.ConfirmedUploads.Contains(there.GetFileHash()) && mine.CanFollow(others)) return ICommit.GrownFromOther;
        // This device has nothing new, so the cloud's file goes first: it has grown from this one, or has won against it. Only a file that
        // can't have grown from this one does not: then a server has lost something.
        if (file == known.ReplacedHash || (file == known.LastSyncedHash && (order > 0 || others.CanFollow(mine)))) return 1;
        // The file here is new only by what was joined to it from another save. In the cloud the child has played on, or has come further
        // in another world.
        if (file == known.MergedHash && !known.Knows(there) && (others.CanFollow(mine) || known.HasLostTo(others))) return 1;
        if (mine.CanFollow(others))
        {
            if (known.Knows(there)) return ICommit.GrownFromOther;
            if (known.KnowsWorldOf(others)) return -1;
        }
        // Of two that are worth the same one has to go first, or they would differ for ever.
        return order == 0 ? 1 : order;
    }

    public void MarkSending(ICommit here) => notes.Change(note => note.Send(HashOf(here.Data)));

    public void MarkSynced(ICommit here, IMetadataHolder there)
    {
        var (file, identifier) = (HashOf(here.Data), there.GetIdentifier());
        if (notes.Note is { UnconfirmedUploads.Count: 0 } known && (known.LastSyncedHash, known.Identifier) == (file, identifier)) return;
        notes.Change(note => note.MarkUploaded(file, identifier));
    }

    public async Task<bool> IsFullyUploaded()
    {
        try
        {
            return await GetState() is not { } here || (HashOf(here.Data) == notes.Note.LastSyncedHash && !notes.Note.HasUnmergedItems);
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            // What can't be read now may be anything.
            return false;
        }
    }

    public void ThrowIfInUse()
    {
        if (sessions.IsPlaying(profile))
            throw new ProfileStateSynchronizationException(profile, "unable to restore commit during profile play session");
        if (hasGoneOn || storages.IsDirty(profile.Id))
            throw new ProfileStateSynchronizationException(profile, "unable to restore commit: the profile has changed meanwhile");
    }

    public async Task<bool> SetState(ICommit? state)
    {
        ThrowIfInUse();
        if (state is null)
        {
            LeaveOpenStorage();
            commit = null;
            notes.Forget();
            folder.DeleteProfile(profile.Id);
            log.Info($"===> Profile {profile.Id} State reset");
            return false;
        }
        if (new ProgressionCommit(state).IsFromNewerGame) throw new OutdatedClientSynchronizationException(SynchronizationState.NonSynchronized);
        var (before, loser, more) = await Work(() =>
        {
            // Only a whole file may take the place of another.
            _ = Parse(state.Data);
            return save.Compare(state.Data);
        });
        if (loser is not null) await save.Write(loser);
        // The child may have begun to play meanwhile. From here on it can't.
        ThrowIfInUse();
        Replace(more ?? state.Data);
        var known = new ProgressionCommit(state);
        notes.Change(note =>
        {
            // After an empty battery the child may have had all of it already.
            var replaced = before is null || before.AsSpan().SequenceEqual(more) ? "" : HashOf(before);
            // What comes from another child of this device is in no cloud yet.
            if (state.Metadata.GetValueOrDefault(MetadataField.Identifier) is { } identifier) note.MarkSynced(HashOf(state.Data), identifier, replaced);
            else note.MarkSynced("", "");
            (note.BackupPlayTime, note.HasUnmergedItems) = (known.Progression.PlayTime, false);
            if (more is not null) note.Join(HashOf(more), HashOf(state.Data), known.Worlds, known.Progression);
        });
        log.Info($"===> Profile {profile.Id} State set from cloud | {state.Metadata.GetValueOrDefault(MetadataField.LastModified)}");
        return more is not null;
    }

    public Task KeepReplaced(ICommit loser) => save.BackUp(loser.Data, playTime);

    public async Task<bool> ApplyPendingMerge()
    {
        if (!notes.Note.HasUnmergedItems) return false;
        ThrowIfInUse();
        var (before, more) = await Work(save.MergeMissingItems);
        ThrowIfInUse();
        var reached = commit?.Progression;
        if (more is not null) Replace(more);
        notes.Change(note =>
        {
            note.HasUnmergedItems = false;
            if (more is not null) note.Join(HashOf(more), HashOf(before!), note.WorldsOf(HashOf(before!)), reached);
        });
        return more is not null;
    }

    public void Dispose()
    {
        storages.DataModelChanged -= OnChanged;
        storages.DataModelPersisted -= OnPersisted;
    }

    /// <summary>
    /// A child that has never played has nothing, though it may have a face: else a new device would win against an old one whose child has
    /// no crown yet.
    /// </summary>
    private static bool HasBegun(ProfileStatus status) => status.Version > 0 || status.Save is { Entities.Count: > 0 };

    private static string HashOf(byte[] file) => CloudSyncRecord.HashOf(file);

    private void Replace(byte[] file)
    {
        LeaveOpenStorage();
        folder.WriteSoon(path, file);
        commit = null;
    }

    /// <summary>
    /// Switches off the storage of a game that is still open but rests, so that it does not write what was before over what is now.
    /// </summary>
    private void LeaveOpenStorage()
    {
        outdated = storages.Get(profile.Id);
        storages.SetEnabled(profile.Id, false);
    }

    private void OnChanged(StorageNotice notice)
    {
        if (notice.Id != profile.Id) return;
        hasGoneOn = true;
        if (notice.Storage != outdated || !sessions.IsPlaying(profile)) return;
        // The game has not begun again, so the child plays on with what was before. What the cloud has counts as that of another device now.
        outdated = null;
        notes.Change(note => note.MarkSynced("", ""));
        storages.SetEnabled(profile.Id, true);
    }

    private void OnPersisted(StorageNotice notice)
    {
        if (notice.Id != profile.Id) return;
        commit = null;
        hasGoneOn = true;
        if (sessions.IsPlaying(profile)) played = notice.Storage;
        if (notice.Storage == played) StateChanged.Raise();
    }

    /// <summary>
    /// Reads the child's file, and waits for one that is away for a moment: such a child is not taken for one that has nothing.
    /// </summary>
    private async Task<ProgressionCommit?> ReadInTime()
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
        if (folder.Read(path) is { Length: > 0 } bytes)
        {
            try
            {
                return Describe(bytes, Parse(bytes));
            }
            catch (UnreadableDataException)
            {
                // The next start would still find something.
            }
        }
        try
        {
            var found = new ObjectFileStorer(serializer, folder, path, log).LoadObject<DataPersistenceObjectModel>();
            return Describe(Encoding.UTF8.GetBytes(serializer.Serialize(found)), found);
        }
        catch (Exception exception) when (exception is FileNotFoundException or DirectoryNotFoundException or UnreadableDataException)
        {
            return null;
        }
    }

    private DataPersistenceObjectModel Parse(byte[] bytes) =>
        serializer.Deserialize<DataPersistenceObjectModel>(Encoding.UTF8.GetString(bytes)) is { Data.Count: > 0 } model
            ? model
            : throw new UnreadableDataException($"{bytes.Length} bytes should be the file of the child {profile.Id}, but hold nothing.");

    private ProgressionCommit? Describe(byte[] bytes, DataPersistenceObjectModel model) =>
        model.Data.GetValueOrDefault(ProfileStatusManager.StorageKey) is ProfileStatus status && HasBegun(status)
            ? new ProgressionCommit(bytes, ProfileProgression.Of(status), appVersion, notes.Note.WorldsOf(HashOf(bytes)))
            : null;
}
