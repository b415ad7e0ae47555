namespace Pawnhollow;

/// <summary>All that is kept of one child: its progress and its face.</summary>
public sealed class ProfileFile(IFullDataStorage storage, ProfileStatusManager progress)
{
    private const string FaceKey = "Face";

    public ProfileStatusManager Progress => progress;

    /// <summary>The name of its picture; empty for a child who has never chosen one.</summary>
    public string Face
    {
        get => storage.GetString(FaceKey);
        set => storage.SetString(FaceKey, value);
    }
}
