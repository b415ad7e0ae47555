namespace Pawnhollow;

/// <summary>Owns the progress of a profile. Read it from <see cref="Status"/>, write it by <see cref="Change"/>.</summary>
/// <example><code>
/// progress.Change(status => status.AssistMode = true);
/// </code></example>
public sealed class ProfileStatusManager(ProfileDataStorage storage) : IStateable<ProfileStatus>, IStartable
{
    public const string StorageKey = "Status";

    private ProfileStatus status = new();

    public IReadOnlyProfileStatus Status => status;

    /// <summary>Raised after each change, with the whole record.</summary>
    public event Action<IReadOnlyProfileStatus>? Changed;

    /// <summary>Changes the record and raises <see cref="Changed"/> at once. The file is written within a moment.</summary>
    public void Change(Action<ProfileStatus> change)
    {
        var crowns = status.Crowns;
        change(status);
        if (crowns == 0 && status.Crowns > 0) status.GameId = ProfileStatus.NewGameId;
        SetState(status);
    }

    /// <summary>
    /// Deletes all progress, with its backups, and returns when that is on the disk. Other devices follow at their next sync, unless the child has found more
    /// crowns there since than in the new game.
    /// </summary>
    public void Reset()
    {
        storage.ForgetCopies();
        SetState(new ProfileStatus
        {
            Generation = status.Generation + 1,
            Version = status.Version + 1,
            Crowns = 0,
            Save = new Save(),
            CurrentOutfit = "",
        });
        storage.Save();
    }

    public ProfileStatus GetState() => status;

    public void SetState(ProfileStatus state)
    {
        status = state;
        storage.Set(StorageKey, status);
        Changed.Raise(status);
    }

    /// <summary>
    /// Reads the record, or creates a new one that keeps the version. An unreadable record is kept under a key of its own,
    /// "Status.unreadable".
    /// </summary>
    public void Start() => status = storage.HasKey(StorageKey)
        ? storage.GetSafe<ProfileStatus>(StorageKey, (key, _) => storage.Set($"{key}.unreadable", storage.Get(key)))
        : new ProfileStatus { Version = status.Version };
}
