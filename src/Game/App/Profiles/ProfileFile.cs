namespace Pawnhollow;

/// <summary>All that is kept of one child: its progress and its face.</summary>
public sealed class ProfileFile(IFullDataStorage storage, ProfileStatusManager progress, RandomNumbers random) : IStartable
{
    internal const string FaceKey = "Face";

    public ProfileStatusManager Progress => progress;

    /// <summary>All of it, for those who keep a copy.</summary>
    internal IFullDataStorage Storage => storage;

    /// <summary>The name of its picture; empty for a child who comes from a time without faces.</summary>
    public string Face
    {
        get => storage.GetString(FaceKey);
        set => storage.SetString(FaceKey, value);
    }

    /// <summary>A child who plays for the first time gets a face by chance.</summary>
    public void Start()
    {
        if (storage.GetAllKeys().Count == 0) Face = Avatars.Choose(random, []);
    }
}
