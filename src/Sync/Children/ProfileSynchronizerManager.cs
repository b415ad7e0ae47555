namespace Pawnhollow.Sync;

/// <summary>Holds the synchroniser of each child, from when somebody first asks for it until the child leaves the list.</summary>
public sealed class ProfileSynchronizerManager : IDisposable
{
    private readonly Dictionary<string, ISynchronizer> map = [];
    private readonly IProfileManager profiles;
    private readonly Func<IProfile, ISynchronizer> create;

    /// <param name="profiles">The children on this device.</param>
    /// <param name="create">Makes what a child of this product needs.</param>
    public ProfileSynchronizerManager(IProfileManager profiles, Func<IProfile, ISynchronizer> create)
    {
        (this.profiles, this.create) = (profiles, create);
        profiles.Removed += Remove;
    }

    /// <summary>After each change of <see cref="State"/>, or of that of a child.</summary>
    public event Action? StateChanged;

    /// <summary>That of the child who is furthest behind. Where nobody has to be synchronised, all is well.</summary>
    public SynchronizationState State => map.Values.Select(synchronizer => synchronizer.State).DefaultIfEmpty(SynchronizationState.Synchronized).Min();

    /// <summary>It reacts to the game from now on.</summary>
    public ISynchronizer GetOrCreate(IProfile profile)
    {
        if (map.TryGetValue(profile.Id, out var known)) return known;
        var made = map[profile.Id] = create(profile);
        made.StateChanged += _ => StateChanged.Raise();
        made.Initialize();
        return made;
    }

    /// <summary>What the child has stays where it is.</summary>
    public void Remove(IProfile profile)
    {
        if (!map.Remove(profile.Id, out var synchronizer)) return;
        synchronizer.Dispose();
        StateChanged.Raise();
    }

    public void Dispose()
    {
        profiles.Removed -= Remove;
        foreach (var synchronizer in map.Values) synchronizer.Dispose();
        map.Clear();
    }
}
