namespace Pawnhollow;

/// <summary>
/// Keeps the save of the world in the progress of the child, with which it travels. When the child begins anew, the world in which it
/// still is belongs to the past and is no longer saved.
/// </summary>
public sealed class SaveSerializer(ProfileStatusManager profileStatusManager) : ISaveSerializer
{
    private ProfileStatus? played;

    public void Serialize(Save save)
    {
        played ??= profileStatusManager.ProfileStatus;
        if (played != profileStatusManager.ProfileStatus) return;
        played.Save = save;
        profileStatusManager.Save();
    }

    public Save Deserialize()
    {
        played = profileStatusManager.ProfileStatus;
        return played.Save ?? new Save();
    }
}
