namespace Pawnhollow.Sync;

/// <summary>
/// The profiles on this device, and which of them is the current one. To store the list, subscribe to it: each change sends one snapshot,
/// after all other events.
/// </summary>
public interface IProfileManager : ICollection<IProfile>, IStateable<ProfileManagerState>
{
    event Action<IProfile>? Added;

    event Action<IProfile>? Removed;

    /// <summary>Raised when the name or other details of a profile in the list have changed.</summary>
    event Action<IProfile>? Updated;

    /// <summary>Raised when another profile becomes the current one.</summary>
    event Action<IProfile>? Selected;

    /// <summary>Raised after each change, with a snapshot of the list.</summary>
    event Action<ProfileManagerState>? Changed;

    /// <summary>Maximum number of profiles.</summary>
    int Capacity { get; }

    /// <summary>The profile that plays or has played last; null if it is not in the list. Only a profile in the list can be set.</summary>
    [System.Diagnostics.CodeAnalysis.DisallowNull]
    IProfile? Current { get; set; }

    /// <summary>Raises <see cref="Updated"/> for a profile in the list.</summary>
    void Update(IProfile profile);

    IProfile? Get(string id);

    /// <summary>
    /// Raises <see cref="Capacity"/> to at least <paramref name="count"/>, for profiles that must always find room, such as those that an
    /// account has already.
    /// </summary>
    void MakeRoomFor(int count);

    /// <summary>Calls <paramref name="changed"/> now and after each change, until the result is disposed.</summary>
    IDisposable Subscribe(Action<ProfileManagerState> changed);

    /// <summary>Adds a profile and makes it the current one.</summary>
    void AddAndSelect(IProfile profile)
    {
        Add(profile);
        Current = profile;
    }
}
