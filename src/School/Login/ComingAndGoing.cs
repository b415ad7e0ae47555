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

    /// <summary>Sends what all pupils have. Fails when something of it could not be sent.</summary>
    public async Task Synchronize(CancellationToken token)
    {
        var results = await Pupils.Select(pupil => sync.Synchronize(pupil, token)).WhenAllOrException();
        token.ThrowIfCancellationRequested();
        foreach (var result in results)
        {
            result.Match(_ => { }, failure =>
            {
                // The cloud has something better, which waits there for the child.
                if (SynchronizationException.CauseOf<ProfileStateSynchronizationException>(failure) is null)
                    throw new LoginAccessException("Some profile could not be synchronized", failure);
            });
        }
    }

    /// <summary>Lets all pupils go, with a last look whether really all of it has arrived.</summary>
    public Task RemoveAll() => All(Pupils.Select(pupil => sync.LetGo(pupil)).ToArray());

    /// <summary>Lets all pupils go at once. What they have stays here until they come back.</summary>
    public void SendAllAway()
    {
        foreach (var pupil in Pupils) left.SendAway(pupil);
    }
}
