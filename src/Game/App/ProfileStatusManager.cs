namespace Pawnhollow;

/// <summary>
/// Owns the progress of the child who plays. Everybody reads and changes the same record; <see cref="Save"/> puts it into the file.
/// </summary>
public sealed class ProfileStatusManager(IFullDataStorage storage) : IStateable<ProfileStatus>, IStarted
{
    public const string StorageKey = "Status";

    public ProfileStatus ProfileStatus { get; set; } = new();

    public void Started() => Load();

    /// <summary>Reads the record. Where there is none a new one begins; what lies there and can't be read is kept beside it.</summary>
    public void Load() => ProfileStatus = storage.HasKey(StorageKey)
        ? storage.GetSafe<ProfileStatus>(StorageKey, (key, _) => storage.Set($"{key}.unreadable", storage.Get(key)))
        : new ProfileStatus { Version = ProfileStatus.Version };

    /// <summary>Hands the record to the storage, which reaches the disk within a moment.</summary>
    public void Save() => storage.Set(StorageKey, ProfileStatus);

    /// <summary>Begins anew and returns when that is safe.</summary>
    public void Reset()
    {
        ProfileStatus = new ProfileStatus
        {
            Generation = ProfileStatus.Generation + 1,
            Version = ProfileStatus.Version + 1,
            Crowns = 0,
            Save = new Save(),
            CurrentOutfit = "",
        };
        Save();
        storage.Save();
    }

    public ProfileStatus GetState() => ProfileStatus;

    public void SetState(ProfileStatus state)
    {
        ProfileStatus = state;
        Save();
    }
}
