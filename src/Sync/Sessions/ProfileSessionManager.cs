namespace Pawnhollow.Sync;

/// <summary>Creates a session for each profile in a list, and keeps it as long as the profile is in the list.</summary>
public abstract class ProfileSessionManager : IProfileSessionManager
{
    private readonly Dictionary<string, IProfileSession> map = [];

    protected ProfileSessionManager(IProfileManager children)
    {
        Profiles = children;
        children.Added += OnAdded;
        children.Removed += OnRemoved;
    }

    /// <summary>Creates the missing sessions first, since some profiles may have been in the list before this object existed.</summary>
    public IEnumerable<IProfileSession> Sessions
    {
        get
        {
            foreach (var profile in Profiles) OnAdded(profile);
            return map.Values;
        }
    }

    public IProfileSession Create(IProfile profile)
    {
        if (map.ContainsKey(profile.Id)) throw new InvalidOperationException($"{profile} already added");
        return map[profile.Id] = CreateProfileContext(profile);
    }

    public void Remove(IProfile profile)
    {
        if (!map.Remove(profile.Id)) throw new InvalidOperationException($"{profile} not added");
    }

    public void Dispose()
    {
        Profiles.Added -= OnAdded;
        Profiles.Removed -= OnRemoved;
        map.Clear();
    }

    protected IProfileManager Profiles { get; }

    /// <summary>Creates the session of a profile for this product.</summary>
    protected abstract IProfileSession CreateProfileContext(IProfile profile);

    private void OnAdded(IProfile profile)
    {
        if (!map.ContainsKey(profile.Id)) Create(profile);
    }

    private void OnRemoved(IProfile profile) => map.Remove(profile.Id);
}
