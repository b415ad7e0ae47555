namespace Pawnhollow.Sync;

/// <summary>Loads a profile list at the start, and stores it after each change.</summary>
public sealed class ProfileManagerStorer(
    IProfileManager manager, IAppDataStorage storage, string storageKey = ProfileManagerStorer.DefaultKey) : IStartable, IDisposable
{
    /// <summary>Part of the file format: with another key, stored profile lists would not be found.</summary>
    public const string DefaultKey = "profileManagerState";

    private IDisposable? subscription;

    public void Start()
    {
        // Keep a copy of an unreadable list, since Subscribe overwrites it at once.
        manager.SetState(storage.GetOrCreateSafe<ProfileManagerState>(storageKey,
            (key, _) => storage.Set($"{key}.unreadable", storage.Get(key))));
        subscription = manager.Subscribe(state => storage.Set(storageKey, state));
    }

    public void Dispose() => subscription?.Dispose();
}
