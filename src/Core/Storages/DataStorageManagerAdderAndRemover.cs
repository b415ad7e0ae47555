namespace Pawnhollow.Core;

/// <summary>Adds a storage to the manager for the lifetime of its container, such as that of a profile.</summary>
public sealed class DataStorageManagerAdderAndRemover(DataStorageManager manager, IFullDataStorage storage) : IStartable, ILateDisposable
{
    public void Start()
    {
        if (!manager.Contains(storage)) manager.AddOrSkip(storage);
    }

    public void LateDispose() => manager.Remove(storage);
}
