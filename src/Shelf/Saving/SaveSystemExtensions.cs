namespace Pawnhollow.Shelf;

/// <summary>Loads and deletes single records, and deletes whole saves.</summary>
public static class SaveSystemExtensions
{
    /// <summary>Throws if the save has no record for the saver.</summary>
    public static void LoadEntity(this SaveSystem system, ISaver saver) => saver.Load(system.Records.GetSaveEntityData(saver.SaveGuid));

    public static void ClearEntity(this SaveSystem system, ISaver saver) => system.Records.ClearSaveEntityData(saver.SaveGuid);

    /// <summary>Deletes all records in memory, but not the stored save.</summary>
    public static void ClearRuntimeSave(this SaveSystem system) => system.Records.Clear();

    public static void ClearRuntimeAndPersistentSave(this SaveSystem system, ISaveSerializer serializer)
    {
        system.Records.Clear();
        serializer.Serialize(system.Records);
    }

    /// <summary>
    /// Replaces the stored save with an empty one. The next <see cref="SaveSystem.Save"/> stores the records in memory again.
    /// </summary>
    public static void ClearPersistentSave(this ISaveSerializer serializer) => serializer.Serialize(new Save());
}
