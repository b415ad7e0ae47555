namespace Pawnhollow;

/// <summary>
/// Stores the save of the world in the progress of the profile. After a reset, the world that is still open is outdated and no longer
/// saved.
/// </summary>
public sealed class SaveSerializer(ProfileStatusManager progress) : ISaveSerializer
{
    private IReadOnlyProfileStatus? loadedStatus;

    /// <summary>
    /// Raised before the record is stored. Handlers add key figures here, so that readers never see the save without them or the other way
    /// round.
    /// </summary>
    public event Action<ProfileStatus>? Saving;

    public void Serialize(Save save)
    {
        loadedStatus ??= progress.Status;
        if (loadedStatus != progress.Status) return;
        progress.Change(status =>
        {
            status.Save = save;
            Saving.Raise(status);
        });
    }

    public Save Deserialize()
    {
        // Other code, such as the bookmark of the story, writes into the same object.
        if (progress.Status.Save is null) progress.Change(status => status.Save = new Save());
        loadedStatus = progress.Status;
        return loadedStatus.Save!;
    }
}
