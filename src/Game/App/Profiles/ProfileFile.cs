namespace Pawnhollow;

/// <summary>The stored data of one profile: its progress and its avatar.</summary>
public sealed class ProfileFile(ProfileDataStorage storage, ProfileStatusManager progress, RandomNumbers random) : IStartable
{
    internal const string AvatarKey = "Face";

    public ProfileStatusManager Progress => progress;

    /// <summary>The underlying storage, for backups.</summary>
    internal ProfileDataStorage Storage => storage;

    /// <summary>Name of the avatar; empty if none is stored.</summary>
    public string Avatar
    {
        get => storage.GetStringSafe(AvatarKey);
        set => storage.SetString(AvatarKey, value);
    }

    /// <summary>Gives a new profile a random avatar.</summary>
    public void Start()
    {
        if (storage.GetAllKeys().Count == 0) Avatar = Avatars.Choose(random, []);
    }
}
