namespace Pawnhollow;

/// <summary>
/// Keeps the save of the world in the progress of the child, with which it travels. When the child begins anew, the world in which it
/// still is belongs to the past and is no longer saved.
/// </summary>
public sealed class SaveSerializer(ProfileStatusManager progress) : ISaveSerializer
{
    private IReadOnlyProfileStatus? played;

    /// <summary>Lets others write into the record what they know beside the save, so that no reader ever sees one without the other.</summary>
    public event Action<ProfileStatus>? Saving;

    public void Serialize(Save save)
    {
        played ??= progress.Status;
        if (played != progress.Status) return;
        progress.Change(status =>
        {
            status.Save = save;
            Saving.Raise(status);
        });
    }

    public Save Deserialize()
    {
        // Others write into the same save, such as where the child is.
        if (progress.Status.Save is null) progress.Change(status => status.Save = new Save());
        played = progress.Status;
        return played.Save!;
    }
}
