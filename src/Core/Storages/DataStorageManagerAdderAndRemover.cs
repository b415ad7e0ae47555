namespace Pawnhollow.Core;

/// <summary>Hands a storage to the manager for as long as its container lives, such as that of a profile.</summary>
public sealed class DataStorageManagerAdderAndRemover(DataStorageManager manager, IFullDataStorage storage) : IStartable, ILateDisposable
{
    public void Start()
    {
        if (!manager.Contains(storage)) manager.AddOrSkip(storage);
    }

    public void LateDispose() => manager.Remove(storage);
}
