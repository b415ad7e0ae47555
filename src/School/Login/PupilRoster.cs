using Pawnhollow.Backend;
using Pawnhollow.Sync;

namespace Pawnhollow.School;

/// <summary>
/// Decides which pupils a shared computer lists: those of the signed-in user. On logout, each is removed once all its data is in the cloud,
/// or else archived. Local profiles always stay.
/// </summary>
public sealed class PupilRoster(IProfileManager children, ISyncProfileManager sync, ProfileArchive archive, LoginAccessMode mode,
    ServiceAddresses addresses, SchoolSettings settings) : IStartable
{
    /// <summary>
    /// Number of profiles that can still be added. Pupils without a class take no place: in August they would fill the list.
    /// </summary>
    public int FreePlaces => settings.ProfileCapacity - children.Count(child => child.Groups.Count > 0);

    /// <summary>Whether there are no profiles, not even local ones.</summary>
    public bool IsEmpty => children.Count == 0;

    /// <summary>
    /// Whether the school goes on without services: nobody can log in or import pupils, so this device lists all that it has, and deletes for good.
    /// False if the services file is missing or has a mistake: then the services will be back.
    /// </summary>
    public bool IsWithoutServices => mode.IsOffline && addresses.Fault is null;

    /// <summary>The listed profiles that the school knows.</summary>
    private IProfile[] Pupils => [.. children.Where(child => child.IsOnline)];

    public void Start()
    {
        if (!IsWithoutServices) return;
        foreach (var user in archive.All.Select(pupil => pupil.Account).Where(user => user.Length > 0).Distinct().ToArray()) archive.Restore(user);
    }

    /// <summary>Archives the pupils of other users, and restores those that this user had here before.</summary>
    public void SwitchTo(IUserInfo user)
    {
        foreach (var pupil in Pupils)
        {
            if (pupil.Account != user.Id) archive.Archive(pupil);
        }
        archive.Restore(user.Id);
    }

    /// <summary>
    /// Creates the profile of a pupil for a user, from the archive if it was here before. The archive stays as it is: if the pupil is not
    /// added after all, its previous user still gets it back.
    /// </summary>
    public Profile Claim(string id, string name, string user)
    {
        var pupil = archive.Find(id) is { } known ? Profile.CopyOf(known) : new Profile(id, name);
        pupil.AssignTo(user);
        return pupil;
    }

    /// <summary>Returns the profile of the signed-in pupil and selects it. Restores or creates it if it is not in the list.</summary>
    public IProfile AddSignedIn(IUserInfo user)
    {
        if (children.Get(user.Id) is not { } pupil)
        {
            pupil = Claim(user.Id, user.UserName, user.Id);
            // Local profiles may fill the list. Raise its limit, because a signed-in pupil must always be able to play.
            children.MakeRoomFor(children.Count + 1);
            children.Add(pupil);
        }
        children.Current = pupil;
        return pupil;
    }

    /// <summary>
    /// Removes all pupils once their data is in the cloud. Pupils whose data it refuses for good are archived. After any other error it throws
    /// and removes none.
    /// </summary>
    public async Task RemoveAllSynced(CancellationToken token)
    {
        var leaving = Pupils;
        await sync.SynchronizedRemove(leaving, token, toleratesRefusal: true);
        // Otherwise the next login could list only pupils who have left, as if the class were lost.
        foreach (var pupil in leaving.Where(pupil => pupil.Groups.Count == 0)) Release(pupil);
    }

    /// <summary>Archives all pupils without asking the cloud. Their data stays on this device until they are back.</summary>
    public void ArchiveAll()
    {
        foreach (var pupil in Pupils) archive.Archive(pupil);
    }

    /// <summary>
    /// Archives a pupil that an adult has removed, with all its files. It comes back when it is imported or signs in, but not with the current
    /// user.
    /// </summary>
    public void Archive(IProfile pupil)
    {
        archive.Archive(pupil);
        Release(pupil);
    }

    /// <summary>
    /// Keeps a removed pupil from coming back with the current user. Does nothing unless the pupil was archived, because its data is not all in
    /// the cloud.
    /// </summary>
    public void Release(IProfile pupil)
    {
        if (archive.Find(pupil.Id) is not { } archived || archived.Account != pupil.Account) return;
        archived.AssignTo("");
        archive.Remember(archived);
    }
}
