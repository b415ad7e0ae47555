namespace Pawnhollow.Core;

/// <summary>Knows the storages that are open and sees to it that what changes in them reaches their files.</summary>
public interface IDataStorageManager
{
    event Action<StorageNotice> DataModelChanged;

    /// <summary>What the storage holds is on its way to the disk; reading its file gives it already.</summary>
    event Action<StorageNotice> DataModelPersisted;

    /// <summary>A storage that is switched off keeps its changes, but is not written.</summary>
    void SetEnabled(string id, bool enabled);

    void SetDirty(string id, bool dirty);

    /// <summary>Writes every storage that has changed, away from the frame.</summary>
    void PersistChanges();

    IFullDataStorage? Get(string id);
}
