namespace Pawnhollow.Sync;

/// <summary>Creates the synchroniser of each profile on first use, and keeps it until the profile leaves the list.</summary>
public sealed class ProfileSynchronizerManager : IDisposable
{
    private readonly Dictionary<string, (IProfile Profile, ProfileAccount Account, ISynchronizer Synchronizer)> map = [];
    private readonly IProfileManager profiles;
    private readonly Func<IProfile, ISynchronizer> create;
    private readonly Func<IProfile, bool> isInCloud;

    /// <param name="create">Creates the synchroniser of a profile, or a stub if the profile has no cloud.</param>
    /// <param name="isInCloud">Returns whether a profile has a cloud now. This may change when a user signs in.</param>
    public ProfileSynchronizerManager(IProfileManager profiles, Func<IProfile, ISynchronizer> create, Func<IProfile, bool> isInCloud)
    {
        (this.profiles, this.create, this.isInCloud) = (profiles, create, isInCloud);
        profiles.Removed += Remove;
        profiles.Updated += RemoveIfMoved;
    }

    /// <summary>Raised when the state of any synchroniser may have changed.</summary>
    public event Action? StateChanged;

    /// <summary>The synchronisers of all profiles that have one already.</summary>
    public IEnumerable<ISynchronizer> Synchronizers => map.Values.Select(entry => entry.Synchronizer);

    /// <summary>The lowest state of all synchronisers; <see cref="SynchronizationState.Synchronized"/> if there are none.</summary>
    public SynchronizationState State =>
        Synchronizers.Select(synchronizer => synchronizer.State).DefaultIfEmpty(SynchronizationState.Synchronized).Min();

    /// <summary>Whether a profile has a cloud now. If not, its synchroniser is a stub that always succeeds, and proves nothing.</summary>
    public bool IsInCloud(IProfile profile) => isInCloud(profile);

    /// <summary>The synchroniser of a profile, or null if it has none yet.</summary>
    public ISynchronizer? Find(IProfile profile) => map.GetValueOrDefault(profile.Id).Synchronizer;

    /// <summary>The synchroniser of a profile. A new one starts its triggers at once.</summary>
    public ISynchronizer GetOrCreate(IProfile profile)
    {
        // Use the object in the list. A profile that has left and come back is a new object, and changes of the old one would not be seen.
        profile = profiles.Get(profile.Id) ?? profile;
        // Replace a stub as soon as the profile has a cloud: a stub reports success, and callers would delete what was never uploaded.
        if (map.TryGetValue(profile.Id, out var existing) && existing.Profile == profile
            && (existing.Synchronizer is not ProfileSynchronizerStub || !isInCloud(profile))) return existing.Synchronizer;
        existing.Synchronizer?.Dispose();
        var created = create(profile);
        map[profile.Id] = (profile, AccountOf(profile), created);
        created.StateChanged += _ => StateChanged.Raise();
        created.Initialize();
        return created;
    }

    /// <summary>Disposes the synchroniser of a profile. The data of the profile stays.</summary>
    public void Remove(IProfile profile)
    {
        if (!map.Remove(profile.Id, out var existing)) return;
        existing.Synchronizer.Dispose();
        StateChanged.Raise();
    }

    /// <summary>
    /// Disposes the synchroniser only if it belongs to this very object: another attempt to add the same profile may be running, with an
    /// object of its own.
    /// </summary>
    public void Forget(IProfile profile)
    {
        if (map.TryGetValue(profile.Id, out var existing) && existing.Profile == profile) Remove(profile);
    }

    public void Dispose()
    {
        profiles.Removed -= Remove;
        profiles.Updated -= RemoveIfMoved;
        foreach (var (_, _, synchronizer) in map.Values) synchronizer.Dispose();
        map.Clear();
    }

    /// <summary>
    /// Disposes the synchroniser of a profile that has left its account. A running upload would go on with the next login, and could reach the account of
    /// another parent.
    /// </summary>
    private void RemoveIfMoved(IProfile profile)
    {
        if (map.TryGetValue(profile.Id, out var existing) && existing.Account is { Id.Length: > 0 } before && before != AccountOf(profile)) Remove(profile);
    }

    private static ProfileAccount AccountOf(IProfile profile) => profile.Find<ProfileAccount>() ?? new();
}
