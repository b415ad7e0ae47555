namespace Pawnhollow;

/// <summary>
/// Stores the save of the world in the progress of the profile. After a reset, the world that is still open is outdated and no longer
/// saved. A world without any change is not saved either: a game that was only opened must not replace the progress that the player has
/// made on another device since.
/// </summary>
public sealed class SaveSerializer(ProfileStatusManager progress, WorldContext? world = null) : ISaveSerializer
{
    private IReadOnlyProfileStatus? loadedStatus;

    /// <summary>The records in the stored save, without the counters of visits and time.</summary>
    private SaveEntity[]? storedRecords;

    /// <summary>
    /// Raised before the record is stored. Handlers add key figures here, so that readers never see the save without them or the other way
    /// round.
    /// </summary>
    public event Action<ProfileStatus>? Saving;

    public void Serialize(Save save)
    {
        loadedStatus ??= progress.Status;
        var records = RecordsOf(save);
        if (loadedStatus != progress.Status || storedRecords?.SequenceEqual(records) == true) return;
        storedRecords = records;
        progress.Change(status =>
        {
            status.Save = save;
            Saving.Raise(status);
        });
    }

    public Save Deserialize()
    {
        // Other code, such as the bookmark of the story, writes into the same object.
        if (progress.Status.Save is null) progress.Change(status => (status.Save, status.Crowns) = (new Save(), 0));
        loadedStatus = progress.Status;
        storedRecords = RecordsOf(loadedStatus.Save!);
        return loadedStatus.Save!;
    }

    private SaveEntity[] RecordsOf(Save save) => [.. save.Entities.Where(record => record.Guid != world?.SaveGuid)];
}
