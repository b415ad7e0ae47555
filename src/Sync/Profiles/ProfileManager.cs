/*
 * Keeps the profiles in the order of their addition and remembers the current one by its id. Add,
 * Remove, Update and the setter of Current first check the list and throw if it doesn't fit, then
 * raise their own event and end in RaiseChanged, which sends a snapshot of copies. SetState is
 * silent, so a stored list has to be loaded before Subscribe, which sends the state at once.
 */
using System.Collections;

namespace Pawnhollow.Sync;

/// <inheritdoc cref="IProfileManager"/>
public sealed class ProfileManager : IProfileManager
{
    private readonly List<IProfile> profiles;

    /// <summary>
    /// An id and not a reference, so it outlives Remove: Current then finds nothing and returns
    /// null until a profile with this id is added again.
    /// </summary>
    private string current = "";

    public ProfileManager(int capacity) => (profiles, Capacity) = ([], capacity);

    /// <summary>Creates a list that is full with these profiles.</summary>
    public ProfileManager(IEnumerable<IProfile> profiles)
    {
        this.profiles = [.. profiles];
        Capacity = this.profiles.Count;
    }

    public event Action<IProfile>? Added;

    public event Action<IProfile>? Removed;

    public event Action<IProfile>? Updated;

    public event Action<IProfile>? Selected;

    public event Action<ProfileManagerState>? Changed;

    /// <summary>Grows only by <see cref="MakeRoomFor"/>. Otherwise <see cref="Add"/> throws when the list is full.</summary>
    public int Capacity { get; private set; }

    public int Count => profiles.Count;

    public bool IsReadOnly => false;

    public IProfile? Current
    {
        get => Get(current);
        set
        {
            ThrowIfMissing(value!, "{0} not added");
            if (value!.Id == current) return;
            current = value.Id;
            Selected.Raise(value);
            RaiseChanged();
        }
    }

    public void Add(IProfile profile)
    {
        // Checked first, so a duplicate in a full list is reported as excess too. With 3 of 3
        // places taken, a fourth profile needs MakeRoomFor(4) before.
        if (Count >= Capacity) throw new ProfileException(profile, "{0} would provoke an excess of capacity");
        if (Contains(profile)) throw new ProfileException(profile, "{0} has already been added");
        profiles.Add(profile);
        Added.Raise(profile);
        RaiseChanged();
    }

    /// <summary>
    /// Throws if the profile is not in the list. After the current profile was removed, none is current until another one is chosen or this one comes back.
    /// </summary>
    public bool Remove(IProfile profile)
    {
        ThrowIfMissing(profile, "{0} has not been added");
        // Matches by equality, so another object with the same id removes the stored one; handlers
        // get the object that was passed.
        profiles.RemoveAt(profiles.FindIndex(profile.Equals));
        Removed.Raise(profile);
        RaiseChanged();
        return true;
    }

    public void Update(IProfile profile)
    {
        ThrowIfMissing(profile, "{0} not added");
        Updated.Raise(profile);
        RaiseChanged();
    }

    public void Clear()
    {
        // Listeners get one snapshot, but no Removed for the entries. The capacity stays.
        profiles.Clear();
        current = "";
        RaiseChanged();
    }

    public IProfile? Get(string id) => profiles.Find(profile => profile.Id == id);

    public void MakeRoomFor(int count) => Capacity = Math.Max(Capacity, count);

    public bool Contains(IProfile profile) => profiles.Exists(profile.Equals);

    public void CopyTo(IProfile[] array, int arrayIndex) => profiles.CopyTo(array, arrayIndex);

    public IEnumerator<IProfile> GetEnumerator() => profiles.GetEnumerator();

    IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();

    /// <summary>Returns an independent copy of the list.</summary>
    public ProfileManagerState GetState() => new() { Profiles = [.. profiles.Select(Profile.CopyOf)], Current = current };

    /// <summary>Loads a stored list without raising any event.</summary>
    public void SetState(ProfileManagerState state)
    {
        profiles.Clear();
        profiles.AddRange(state.Profiles);
        // Runs after the list is filled, so that a longer stored list is kept whole: 5 profiles
        // raise a capacity of 3 to 5.
        MakeRoomFor(Count);
        current = state.Current;
    }

    public IDisposable Subscribe(Action<ProfileManagerState> changed)
    {
        // A delegate that is already subscribed is neither added nor called again. Without
        // subscribers the left side is null, which passes as well.
        if (Changed?.GetInvocationList().Contains(changed) != true)
        {
            Changed += changed;
            changed(GetState());
        }
        return new Subscription(() => Changed -= changed);
    }

    private void ThrowIfMissing(IProfile profile, string message)
    {
        if (!Contains(profile)) throw new ProfileException(profile, message);
    }

    private void RaiseChanged()
    {
        // Without listeners, no profile is copied.
        if (Changed is not null) Changed.Raise(GetState());
    }

    private sealed class Subscription(Action end) : IDisposable
    {
        public void Dispose() => end();
    }
}
