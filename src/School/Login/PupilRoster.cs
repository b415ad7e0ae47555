using Pawnhollow.Backend;
using Pawnhollow.Sync;

namespace Pawnhollow.School;

/// <summary>
/// The pupils on a computer that many share. Users who sign in find only their own, and take them along when they leave: what a pupil has is
/// deleted here only when it is safe in the cloud. Those who live on this device alone stay.
/// </summary>
public sealed class PupilRoster(IProfileManager children, ISyncProfileManager sync, ProfileArchive archive) : IStartable, IDisposable
{
    /// <summary>Those whom the school knows.</summary>
    private IProfile[] Pupils => [.. children.Where(child => child.IsOnline)];

    public void Start() => children.Removed += KeepForOthers;

    public void Dispose() => children.Removed -= KeepForOthers;

    /// <summary>Lets all pupils go who are not those of this user, and brings back those who left with him.</summary>
    public void SwitchTo(IUserInfo user)
    {
        foreach (var pupil in Pupils)
        {
            if (pupil.Account != user.Id) archive.Archive(pupil);
        }
        archive.Restore(user.Id);
        var awaited = archive.All.FindAll(pupil => WaitingFor(pupil).Contains(user.Id) && children.Get(pupil.Id) is null);
        children.MakeRoomFor(children.Count + awaited.Count);
        foreach (var pupil in awaited)
        {
            AssignTo(pupil, user.Id, WaitingFor(pupil).Append(pupil.Account));
            children.Add(pupil);
        }
    }

    /// <summary>Gives a user a pupil, with all that it left here. Should it not come, it still waits for those with whom it was.</summary>
    public Profile Claim(string id, string name, string user)
    {
        var pupil = archive.Find(id) is { } known ? Profile.CopyOf(known) : new Profile(id, name);
        AssignTo(pupil, user, WaitingFor(pupil).Append(pupil.Account));
        return pupil;
    }

    /// <summary>The child of a pupil who has signed in, with all that it left here. It is the one who plays from now on.</summary>
    public IProfile AddSignedIn(IUserInfo user)
    {
        if (children.Get(user.Id) is not { } pupil)
        {
            pupil = Claim(user.Id, user.UserName, user.Id);
            // Those who live on this computer alone may have taken all places.
            children.MakeRoomFor(children.Count + 1);
            children.Add(pupil);
        }
        children.Current = pupil;
        return pupil;
    }

    /// <summary>Lets all pupils go together, when all that they have is safe. Otherwise it fails, and all are still here.</summary>
    public Task RemoveAllSynced(CancellationToken token) => sync.SynchronizeAndRemoveAll(Pupils, token);

    /// <summary>Lets all pupils go at once. What they have stays here until they come back.</summary>
    public void ArchiveAll()
    {
        foreach (var pupil in Pupils) archive.Archive(pupil);
    }

    private static IReadOnlyList<string> WaitingFor(IProfile pupil) => pupil.Find<PreviousUsers>()?.Users ?? [];

    /// <summary>Notes that a pupil is with this user from now on, and that these others find it again.</summary>
    private static void AssignTo(IProfile pupil, string user, IEnumerable<string> others)
    {
        string[] waiting = [.. others.Where(one => one.Length > 0 && one != user).Distinct()];
        if (waiting.Length > 0) pupil.Keep(new PreviousUsers { Users = waiting });
        else pupil.Forget<PreviousUsers>();
        pupil.Keep(new ProfileAccount { Id = user });
    }

    /// <summary>Keeps a pupil whom one user has removed for the others who still wait for it.</summary>
    private void KeepForOthers(IProfile pupil)
    {
        if (WaitingFor(pupil) is not [var next, ..] || archive.Find(pupil.Id) is not null) return;
        AssignTo(pupil, next, WaitingFor(pupil));
        archive.Remember(pupil);
    }
}
