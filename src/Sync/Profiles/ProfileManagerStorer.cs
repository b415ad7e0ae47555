namespace Pawnhollow.Sync;

/// <summary>Keeps a list of children in a storage, and brings it back at the start.</summary>
/// <param name="manager">The list.</param>
/// <param name="storage">Where it lies.</param>
/// <param name="storageKey">Under which key.</param>
public sealed class ProfileManagerStorer(
    IProfileManager manager, IFullDataStorage storage, string storageKey = ProfileManagerStorer.UsualKey) : IStartable, IDisposable
{
    /// <summary>Under this key others find the children of the last time.</summary>
    public const string UsualKey = "profileManagerState";

    private IDisposable? subscription;

    public void Start()
    {
        // What can't be read is never written over.
        manager.SetState(storage.GetOrCreateSafe<ProfileManagerState>(storageKey,
            (key, _) => storage.Set($"{key}.unreadable", storage.Get(key))));
        subscription = manager.Subscribe(state => storage.Set(storageKey, state));
    }

    public void Dispose() => subscription?.Dispose();
}
