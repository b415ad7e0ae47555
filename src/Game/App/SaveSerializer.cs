namespace Pawnhollow;

/// <summary>Keeps the save of the world in the progress of the child, with which it travels.</summary>
public sealed class SaveSerializer(ProfileStatusManager profileStatusManager) : ISaveSerializer
{
    public void Serialize(Save save)
    {
        profileStatusManager.ProfileStatus.Save = save;
        profileStatusManager.Save();
    }

    public Save Deserialize() => profileStatusManager.ProfileStatus.Save ?? new Save();
}
