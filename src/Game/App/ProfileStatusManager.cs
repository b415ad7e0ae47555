namespace Pawnhollow;

/// <summary>Owns the progress of the child who plays. Everybody reads one record, and <see cref="Change"/> is the way to write.</summary>
/// <example><code>
/// progress.Change(status => status.AssistMode = true);
/// </code></example>
public sealed class ProfileStatusManager(IFullDataStorage storage) : IStateable<ProfileStatus>, IStartable
{
    public const string StorageKey = "Status";

    private ProfileStatus status = new();

    public IReadOnlyProfileStatus Status => status;

    /// <summary>After each change, with the whole record.</summary>
    public event Action<IReadOnlyProfileStatus>? Changed;

    /// <summary>Changes the record. That reaches the disk within a moment, and all who listen hear of it at once.</summary>
    public void Change(Action<ProfileStatus> change)
    {
        change(status);
        SetState(status);
    }

    /// <summary>Begins anew and returns when that is safe. What was before is in no copy of the file any more.</summary>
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
    /// Reads the record. Where there is none a new one begins, of the version that was here before; what lies there and can't be read is kept beside it.
    /// </summary>
    public void Start() => status = storage.HasKey(StorageKey)
        ? storage.GetSafe<ProfileStatus>(StorageKey, (key, _) => storage.Set($"{key}.unreadable", storage.Get(key)))
        : new ProfileStatus { Version = status.Version };
}
