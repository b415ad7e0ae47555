namespace Pawnhollow.Sync;

/// <summary>Holds a session for each child of a list, as long as the child is in it.</summary>
public abstract class ProfileSessionManager : IProfileSessionManager
{
    private readonly Dictionary<string, IProfileSession> map = [];

    protected ProfileSessionManager(IProfileManager children)
    {
        Children = children;
        children.Added += OnAdded;
        children.Removed += OnRemoved;
    }

    /// <summary>Children who were in the list before get theirs when a caller first asks.</summary>
    public IEnumerable<IProfileSession> Sessions
    {
        get
        {
            foreach (var profile in Children) OnAdded(profile);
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
        Children.Added -= OnAdded;
        Children.Removed -= OnRemoved;
        map.Clear();
    }

    protected IProfileManager Children { get; }

    /// <summary>Makes what a child of this product needs.</summary>
    protected abstract IProfileSession CreateProfileContext(IProfile profile);

    private void OnAdded(IProfile profile)
    {
        if (!map.ContainsKey(profile.Id)) Create(profile);
    }

    private void OnRemoved(IProfile profile) => map.Remove(profile.Id);
}
