namespace Pawnhollow.Sync;

/// <summary>
/// The children on this device, and who of them plays. A caller that wants to keep the list subscribes to it: each change brings one snapshot,
/// after all events.
/// </summary>
public interface IProfileManager : ICollection<IProfile>, IStateable<ProfileManagerState>
{
    event Action<IProfile>? Added;

    event Action<IProfile>? Removed;

    /// <summary>Something about a child in the list has changed.</summary>
    event Action<IProfile>? Updated;

    /// <summary>Another child plays now.</summary>
    event Action<IProfile>? Selected;

    /// <summary>Brings the list as it is after each change.</summary>
    event Action<ProfileManagerState>? Changed;

    /// <summary>How many children there is room for.</summary>
    int Capacity { get; }

    /// <summary>Who plays, or played last. It has to be in the list.</summary>
    [System.Diagnostics.CodeAnalysis.DisallowNull]
    IProfile? Current { get; set; }

    /// <summary>The id of who plays or played last, also when that one is not in the list any more.</summary>
    string CurrentId { get; }

    /// <summary>Tells everybody that a child in the list has changed.</summary>
    void Update(IProfile profile);

    IProfile? Get(string id);

    /// <summary>Children who are there already, wherever they were until now, always find room.</summary>
    void MakeRoomFor(int count);

    /// <summary>Calls it with the list as it is now, and again after each change, until the result is disposed.</summary>
    IDisposable Subscribe(Action<ProfileManagerState> changed);

    /// <summary>Adds a child that plays from now on.</summary>
    void AddAndSelect(IProfile profile)
    {
        Add(profile);
        Current = profile;
    }
}
