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

    /// <summary>The progress that the account has of its profiles, as far as it was fetched for the current list.</summary>
    private readonly Dictionary<string, ProfileProgression> progress = [];

    /// <summary>Restores the archived children of the account that has signed in, and separates all others from its login.</summary>
    public void FollowLogin()
    {
        if (service.Account.Length == 0) return;
        // Don't leave that to the list of the account: it lacks the children whom the account has not confirmed yet.
        archive.Restore(service.Account);
        foreach (var child in children.ToArray())
        {
            // A running upload for another account would go on with this login.
            if (child.Account != service.Account) synchronizers.Remove(child);
            // A parent has registered the anonymous account, so its children belong to the parent now.
            else if (!child.HasParent && !service.IsAnonymous) Assign(child, child.IsConfirmed ? child.IdInAccount : "");
        }
    }

    /// <summary>
    /// Assigns an unused profile to the signed-in account. Call it before somebody begins to play with it or changes its details, and then
    /// <see cref="AccountProfiles.JoinInBackground"/>.
    /// </summary>
    public void Claim(IProfile child)
    {
        if (service.Account.Length > 0 && !child.HasParent && child.Account != service.Account && unnamed.IsUnused(child)) Assign(child);
    }

    /// <summary>Returns whether the account is to get the child, but has not confirmed it yet.</summary>
    public bool IsJoining(IProfile child) => service.Account.Length > 0 && children.Contains(child)
        && (child.Account == service.Account ? !child.IsConfirmed : service.IsAnonymous && !child.HasParent && !unnamed.IsUnused(child));

    /// <summary>Connects each child who joins the account with its profile there. If there is none, asks the account to add one.</summary>
    public async Task Connect(AccountList list, CancellationToken token)
    {
        progress.Clear();
        // An archived profile comes back with its own save.
        var free = list.Profiles.Where(there => FindHere(there) is not { } known || children.Contains(known)).ToList();
        foreach (var child in children.Where(IsJoining).ToArray())
        {
            if (service.Account != list.Account) return;
            try
            {
                var there = await FindSameGame(child, free, token);
                if (there is null)
                {
                    // A copy that stayed here after a logout may have been reset. Without its old sync record, it can't reset the profile in the account.
                    files.DeleteSyncRecord(child);
                    there = await FindSameName(child, free, token);
                }
                if (there is not null) await Join(child, there, free, token);
                // An adult may have deleted the child meanwhile.
                else if (IsJoining(child)) list.Profiles.Add(await sync.SynchronizedCreate(child, token));
            }
            catch (ServiceException exception)
            {
                // The account may refuse the name of one child. That must not hold up the others.
                log.Info($"{child} can't join the account now. The next sync tries again: {exception.GetBaseException().Message}");
                // If the storage refuses a save, another name would not help.
                if (exception is not CloudStorageExceptionBase && ServiceFaults.IsPermanent(exception) && refused.Add(child.Id))
                    screens.Notices.Add(Refused, NameValidator.Shorten(child.Nickname), screens.Notices.Account());
            }
        }
    }

    private async Task<IProfile?> FindSameGame(IProfile child, IEnumerable<IProfile> free, CancellationToken token)
    {
        if (files.GameIdOf(child) is not { Length: > 0 } game) return null;
        foreach (var there in free)
        {
            if ((await FetchProgress(there, token)).GameId == game) return there;
        }
        return null;
    }

    /// <summary>
    /// Returns a profile with the name of the child, if one of the two has no crown. Otherwise they are two children of the same name.
    /// </summary>
    private async Task<IProfile?> FindSameName(IProfile child, IEnumerable<IProfile> free, CancellationToken token)
    {
        foreach (var there in free.Where(there => there.Nickname == child.Nickname))
        {
            var game = await FetchProgress(there, token);
            // Skip a profile with which another child plays here. In an anonymous account, that is always another child: no parent has said that
            // the two are the same.
            if (FindHere(there) is { } known && files.HasSave(known) && (service.IsAnonymous || files.GameIdOf(known) != game.GameId)) continue;
            // Two siblings can have the default name. One must not go on in the game that the other has begun.
            // Crowns must not join a profile that was reset: they may be from before, in a copy that a parent has left here. The sync would reset them, too.
            if (unnamed.HasDefaultName(child)
                ? game is { Crowns: 0, GameId: "" }
                : files.CrownsOf(child) == 0 || game is { Crowns: 0, Version: 0 }) return there;
        }
        return null;
    }

    /// <summary>
    /// Connects a child with a profile of the account. If an earlier list has added that profile here, the child replaces it, unless a sibling has begun to
    /// play with it.
    /// </summary>
    private async Task Join(IProfile child, IProfile there, List<IProfile> free, CancellationToken token)
    {
        if (FindHere(there) is { } known)
        {
            var isLoaded = files.HasSave(known) && files.GameIdOf(known) == (await FetchProgress(there, token)).GameId;
            if (await (isLoaded ? sync.HasUnsentProgress(known) : sync.HasProgress(known))) return;
            await sync.DeleteHere(known);
        }
        if (service.Account != there.Account || !children.Contains(child)) return;
        free.Remove(there);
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

    /// <summary>Returns the progress that the account has of a profile in this game. Asks the storage once for each list.</summary>
    private async Task<ProfileProgression> FetchProgress(IProfile there, CancellationToken token)
    {
        if (progress.TryGetValue(there.StorageId, out var known)) return known;
        if (!cloud.Knows(there)) return new();
        var storage = cloud.StorageOf(there);
        var save = await storage.Service.Find(storage.PathOfState, token);
        return progress[there.StorageId] = save is null ? new() : new ProgressionCommit(new Commit(save.Metadata)).Progression;
    }
}
