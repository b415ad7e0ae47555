using Pawnhollow.Core;
using Pawnhollow.Sync;

namespace Pawnhollow.School;

/// <summary>
/// Remembers those who had to leave this device before all that they have was sent: their face, their name and whose they are. Their files
/// are still here, and they go on with them when they come back.
/// </summary>
public sealed class LeftChildren(IFullDataStorage storage)
{
    private const string Key = "profilesLeft";

    public void Keep(IProfile child) => Change(left =>
    {
        left.RemoveAll(child.Equals);
        left.Add(Profile.CopyOf(child));
    });

    /// <summary>The child of this id as it was when it left; null when it has not left anything.</summary>
    public Profile? Find(string id) => All.Find(child => child.Id == id);

    /// <summary>All who left with somebody who signs in again.</summary>
    public IReadOnlyList<Profile> FindAllOf(string account) =>
        All.FindAll(child => child.Account == account);

    /// <summary>It is here again. Say so only then: whoever is forgotten before could be lost on the way.</summary>
    public void Forget(string id)
    {
        if (Find(id) is { } child) Change(left => left.RemoveAll(child.Equals));
    }

    private List<Profile> All => storage.HasKey(Key) ? storage.GetSafe<ProfileManagerState>(Key).Profiles : [];

    private void Change(Action<List<Profile>> change)
    {
        var state = storage.GetOrCreateSafe<ProfileManagerState>(Key);
        change(state.Profiles);
        storage.Set(Key, state);
    }
}
