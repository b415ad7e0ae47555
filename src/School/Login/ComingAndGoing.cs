using Pawnhollow.Backend;
using Pawnhollow.Sync;

namespace Pawnhollow.School;

/// <summary>
/// The pupils on a computer that many share. Users who sign in find only their own, and take them along when they leave: what a pupil has is
/// deleted here only when it is safe in the cloud. Those who live on this device alone stay.
/// </summary>
public sealed class ComingAndGoing(IProfileManager children, ISyncProfileManager sync, LeftChildren left)
{
    /// <summary>Those whom the school knows.</summary>
    private IProfile[] Pupils => [.. children.Where(child => child.IsOnline)];

    /// <summary>Lets all pupils go who are not those of this user, and brings back those who left with him.</summary>
    public void Welcome(IUserInfo user)
    {
        foreach (var pupil in Pupils)
        {
            if (pupil.Account != user.Id) left.SendAway(pupil);
        }
        left.BringBack(user.Id);
    }

    /// <summary>The child of a pupil who has signed in, with all that it left here. It is the one who plays from now on.</summary>
    public IProfile Admit(IUserInfo user)
    {
        if (children.Get(user.Id) is not { } pupil)
        {
            pupil = left.Find(user.Id) ?? new Profile(user.Id, user.UserName);
            pupil.Keep(new ProfileAccount { Id = user.Id });
            // Those who live on this computer alone may have taken all places.
            children.MakeRoomFor(children.Count + 1);
            children.Add(pupil);
        }
        children.Current = pupil;
        return pupil;
    }

    /// <summary>Lets all pupils go together, when all that they have is safe. Otherwise it fails, and all are still here.</summary>
    public Task LetGo(CancellationToken token) => sync.LetGo(Pupils, token);

    /// <summary>Lets all pupils go at once. What they have stays here until they come back.</summary>
    public void SendAllAway()
    {
        foreach (var pupil in Pupils) left.SendAway(pupil);
    }
}
