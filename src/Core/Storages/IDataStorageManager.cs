namespace Pawnhollow.Core;

/// <summary>Manages the open storages and saves their changes.</summary>
public interface IDataStorageManager
{
    event Action<StorageNotice> DataModelChanged;

    /// <summary>The data was passed on for writing. Reading the file returns it already, even before it is on the disk.</summary>
    event Action<StorageNotice> DataModelPersisted;

    /// <summary>A disabled storage keeps its changes, but is not saved.</summary>
    void SetEnabled(string id, bool enabled);

    void SetDirty(string id, bool dirty);

    /// <summary>Saves all changed storages in the background.</summary>
    void PersistChanges();

    IFullDataStorage? Get(string id);
}
