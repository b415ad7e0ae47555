namespace Pawnhollow.Sync;

/// <summary>Holds the synchroniser of each child, from when a caller first asks for it until the child leaves the list.</summary>
public sealed class ProfileSynchronizerManager : IDisposable
{
    private readonly Dictionary<string, (IProfile Child, ISynchronizer Synchronizer)> map = [];
    private readonly IProfileManager profiles;
    private readonly Func<IProfile, ISynchronizer> create;
    private readonly Func<IProfile, bool> isInCloud;

    /// <param name="profiles">The children on this device.</param>
    /// <param name="create">Makes what a child of this product needs.</param>
    /// <param name="isInCloud">Whether a child has a cloud now. That may begin when a user signs in.</param>
    public ProfileSynchronizerManager(IProfileManager profiles, Func<IProfile, ISynchronizer> create, Func<IProfile, bool> isInCloud)
    {
        (this.profiles, this.create, this.isInCloud) = (profiles, create, isInCloud);
        profiles.Removed += Remove;
    }

    /// <summary>After each change of <see cref="State"/>, or of that of a child.</summary>
    public event Action? StateChanged;

    /// <summary>That of the child who is furthest behind. Where no child has to be synchronised, all is well.</summary>
    public SynchronizationState State => map.Values.Select(one => one.Synchronizer.State).DefaultIfEmpty(SynchronizationState.Synchronized).Min();

    /// <summary>Whether a child has a cloud now. Where it has none, what is kept in line with it is always well, and says nothing.</summary>
    public bool IsInCloud(IProfile profile) => isInCloud(profile);

    /// <summary>The synchroniser of a child. A new one reacts to the game at once.</summary>
    public ISynchronizer GetOrCreate(IProfile profile)
    {
        // A child who has left and come back is another object, and what is kept in line with the old one is seen nowhere.
        profile = profiles.Get(profile.Id) ?? profile;
        // A caller that hears from a stub that all is well would delete what has never been sent.
        if (map.TryGetValue(profile.Id, out var known) && known.Child == profile
            && (known.Synchronizer is not ProfileSynchronizerStub || !isInCloud(profile))) return known.Synchronizer;
        known.Synchronizer?.Dispose();
        var made = create(profile);
        map[profile.Id] = (profile, made);
        made.StateChanged += _ => StateChanged.Raise();
        made.Initialize();
        return made;
    }

    /// <summary>Ends the synchroniser of a child. What the child has stays where it is.</summary>
    public void Remove(IProfile profile)
    {
        if (!map.Remove(profile.Id, out var known)) return;
        known.Synchronizer.Dispose();
        StateChanged.Raise();
    }

    /// <summary>
    /// Ends the synchroniser of exactly this object: a child that has not come into the list may be on its way once more as another one.
    /// </summary>
    public void Forget(IProfile profile)
    {
        if (map.TryGetValue(profile.Id, out var known) && known.Child == profile) Remove(profile);
    }

    public void Dispose()
    {
        profiles.Removed -= Remove;
        foreach (var (_, synchronizer) in map.Values) synchronizer.Dispose();
        map.Clear();
    }
}
