using Pawnhollow.Core;
using Pawnhollow.Sync;

namespace Pawnhollow.Account;

/// <summary>
/// Remembers those who had to leave this device before all that they have was sent: their face, their name and whose they are. Their files
/// are still here, and they go on with them when they come back.
/// </summary>
public sealed class LeftChildren(IFullDataStorage storage)
{
    private const string Key = "profilesLeft";

    public void Keep(IProfile child) => Change(left => left.Add(Profile.CopyOf(child)));

    /// <summary>The child of this id as it was when it left; null when it has not left anything.</summary>
    public Profile? Find(string id) =>
        storage.HasKey(Key) ? storage.GetSafe<ProfileManagerState>(Key).Profiles.Find(child => child.Id == id) : null;

    /// <summary>The same, and it is here again.</summary>
    public Profile? TakeBack(string id) => TakeBack(child => child.Id == id).FirstOrDefault();

    /// <summary>All who left with somebody who signs in again.</summary>
    public IReadOnlyList<Profile> TakeBackAllOf(string account) =>
        TakeBack(child => child.Metadata.OfType<ProfileAccount>().Any(one => one.Id == account));

    private IReadOnlyList<Profile> TakeBack(Predicate<Profile> wanted)
    {
        if (!storage.HasKey(Key)) return [];
        Profile[] found = [];
        Change(left =>
        {
            found = [.. left.Where(child => wanted(child))];
            left.RemoveAll(wanted);
        });
        return found;
    }

    private void Change(Action<List<Profile>> change)
    {
        var state = storage.GetOrCreateSafe<ProfileManagerState>(Key);
        change(state.Profiles);
        storage.Set(Key, state);
    }
}
