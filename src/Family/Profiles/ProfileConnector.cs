namespace Pawnhollow.Family;

/// <summary>
/// Connects the children here with the profiles of the signed-in account. Each step can be repeated: after a lost response or a power loss at any moment, the
/// next list of the account goes on. An anonymous account takes in all children who belong to no parent's account.
/// </summary>
public sealed class ProfileConnector(IProfileManager children, ProfileArchive archive, ISyncProfileManager sync, ProfileSynchronizerManager synchronizers,
    IProfileService service, IChildrenCloud cloud, UnnamedProfiles unnamed, ProfileFiles files, Screens screens, Log log)
{
    /// <summary>Text key of the notice for the next adult when the account has refused a child.</summary>
    private const string Refused = "late-child";

    /// <summary>Ids of the children whom the account has refused since the start. The adult is told once.</summary>
    private readonly HashSet<string> refused = [];

    /// <summary>Restores the archived children of the account that has signed in, and separates all others from its login.</summary>
    public void FollowLogin()
    {
        if (service.Account.Length == 0) return;
        // Those whom the account has not confirmed yet are not in its list.
        archive.Restore(service.Account);
        foreach (var child in children.ToArray())
        {
            // A running upload for another account would go on with this login.
            if (child.Account != service.Account) synchronizers.Remove(child);
            // The anonymous account has got the name of a parent.
            else if (!child.HasParent && !service.IsAnonymous) Assign(child, child.IsConfirmed ? child.IdInAccount : "");
        }
    }

    /// <summary>
    /// Assigns an unused profile to the signed-in account. Call it before somebody begins to play with it, names it or chooses its avatar, and then
    /// <see cref="AccountProfiles.JoinInBackground"/>.
    /// </summary>
    public void Claim(IProfile child)
    {
        if (service.Account.Length > 0 && !child.HasParent && child.Account != service.Account && unnamed.IsUnused(child)) Assign(child);
    }

    /// <summary>Returns whether the account is to get the child, but has not confirmed it yet.</summary>
    public bool IsJoining(IProfile child) =>
        IsUnconnected(child) && (child.Account == service.Account || service.IsAnonymous && !unnamed.IsUnused(child));

    /// <summary>
    /// Connects each child with the profile that has the same game. One who joins the account also gets a profile of the same name, or the account adds it.
    /// </summary>
    public async Task Connect(AccountList list, CancellationToken token)
    {
        var candidates = FindCandidates(list);
        foreach (var child in children.Where(IsUnconnected).ToArray())
        {
            if (service.Account != list.Account) return;
            try
            {
                if (await FindSameGame(child, candidates, token) is { } same) await Connect(child, same, candidates);
                else if (!IsJoining(child)) continue;
                else if (await FindSameName(child, candidates, token) is { } namesake) await Connect(child, namesake, candidates);
                else if (IsJoining(child)) list.Add(await sync.SynchronizedCreate(child, token));
            }
            catch (ServiceException exception)
            {
                // The account may refuse the name of one child. That must not hold up the others.
                log.Info($"{child} can't join the account now. The next sync tries again: {exception.GetBaseException().Message}");
                if (ServiceFaults.IsPermanent(exception) && refused.Add(child.Id))
                    screens.Notices.Add(Refused, NameValidator.Shorten(child.Nickname), screens.Notices.Account());
            }
        }
    }

    /// <summary>Returns whether the child may have a profile in the account, but is not connected with it.</summary>
    private bool IsUnconnected(IProfile child) => service.Account.Length > 0 && children.Contains(child)
        && (child.Account == service.Account ? !child.IsConfirmed : !child.HasParent);

    /// <summary>Returns the listed profiles without the archived ones, which come back with their own saves.</summary>
    private List<Candidate> FindCandidates(AccountList list)
    {
        var candidates = new List<Candidate>();
        foreach (var listed in list.Profiles)
        {
            var there = new Profile(listed.Id, listed.Nickname);
            there.AssignTo(list.Account, listed.Id);
            if (FindHere(there) is not { } known || children.Contains(known)) candidates.Add(new(there));
        }
        return candidates;
    }

    private async Task<Candidate?> FindSameGame(IProfile child, List<Candidate> candidates, CancellationToken token)
    {
        if (files.GameIdOf(child) is not { Length: > 0 } game) return null;
        foreach (var candidate in candidates)
        {
            if ((await FetchProgress(candidate, token)).GameId == game) return candidate;
        }
        return null;
    }

    /// <summary>Returns a profile with the name of the child, if one of the two has no crown. Otherwise they belong to two children.</summary>
    private async Task<Candidate?> FindSameName(IProfile child, List<Candidate> candidates, CancellationToken token)
    {
        foreach (var candidate in candidates.Where(candidate => candidate.Profile.Nickname == child.Nickname))
        {
            var progress = await FetchProgress(candidate, token);
            // Another child plays with it on this computer.
            if (FindHere(candidate.Profile) is { } known && files.HasSave(known)) continue;
            // Two siblings can have the default name. A new one must not go on in the game of the other.
            if (progress.Crowns == 0 || files.CrownsOf(child) == 0 && !unnamed.HasDefaultName(child)) return candidate;
        }
        return null;
    }

    /// <summary>
    /// Connects a child with a profile of the account. If an earlier list has added that profile here, the child replaces it, unless a sibling has begun to
    /// play with it.
    /// </summary>
    private async Task Connect(IProfile child, Candidate candidate, List<Candidate> candidates)
    {
        var there = candidate.Profile;
        if (FindHere(there) is { } known)
        {
            var isSameGame = files.HasSave(known) && files.GameIdOf(known) == files.GameIdOf(child);
            if (known.Equals(sync.Starting) || await (isSameGame ? sync.HasUnsentProgress(known) : sync.HasProgress(known))) return;
            await sync.DeleteHere(known);
        }
        if (service.Account != there.Account || !children.Contains(child)) return;
        candidates.Remove(candidate);
        Assign(child, there.IdInAccount);
    }

    private void Assign(IProfile child, string idInAccount = "")
    {
        child.AssignTo(service.Account, idInAccount, service.IsAnonymous);
        children.Update(child);
    }

    /// <summary>Returns the profile here that is connected with one of the account, also if it is archived; null if there is none.</summary>
    private IProfile? FindHere(IProfile there) =>
        children.Concat(archive.All).FirstOrDefault(known => known.IsConfirmed && known.StorageId == there.StorageId);

    /// <summary>Returns the progress that the account has of a profile in this game. Asks the storage once.</summary>
    private async Task<ProfileProgression> FetchProgress(Candidate candidate, CancellationToken token)
    {
        if (candidate.Progress is { } known) return known;
        if (!cloud.Knows(candidate.Profile)) return new();
        var storage = cloud.StorageOf(candidate.Profile);
        var save = await storage.Service.Find(storage.PathOfState, token);
        return candidate.Progress = save is null ? new() : new ProgressionCommit(new Commit(save.Metadata)).Progression;
    }

    /// <summary>A profile of the account with which a child here may be connected.</summary>
    private sealed record Candidate(IProfile Profile)
    {
        /// <summary>Null until it was fetched.</summary>
        public ProfileProgression? Progress { get; set; }
    }
}
