namespace Pawnhollow.Family;

/// <summary>
/// Connects the children here with the signed-in account. Each step can be repeated: after a lost response or a power loss at any moment, the next list
/// of the account goes on. An anonymous account takes in all children who belong to no parent's account.
/// </summary>
public sealed class ProfileConnector(IProfileManager children, ProfileArchive archive, ISyncProfileManager sync, ProfileSynchronizerManager synchronizers,
    FamilyLoginAccessController login, IProfileService service, IChildrenCloud cloud, UnnamedProfiles unnamed, ProfileFiles files, Screens screens, Game game,
    RoutineScope routineScope) : IStartable
{
    /// <summary>Text key of the notice for the next adult, with the children who have got another name and face.</summary>
    private const string Renamed = "DuplicateProfiles.Message";

    /// <summary>Text key of the notice for the next adult when the account has refused a child.</summary>
    private const string Refused = "late-child";

    public void Start()
    {
        sync.Connecting = Connect;
        login.CurrentUserChanged += _ => FollowLogin();
        FollowLogin();
        // A child may have begun to play before the account was there.
        game.Scenes.SceneUnloaded += scene =>
        {
            if (scene.Name == nameof(ProfileContext)) JoinInBackground();
        };
    }

    /// <summary>
    /// Assigns a free profile to the signed-in account. Call it before somebody begins to play with it, names it or chooses its avatar, and then
    /// <see cref="JoinInBackground"/>.
    /// </summary>
    public void Claim(IProfile child)
    {
        if (service.Account.Length > 0 && child.Account.Length == 0 && unnamed.IsFree(child)) Assign(child);
    }

    /// <summary>Tells the account about new children, if there are any.</summary>
    public void JoinInBackground()
    {
        if (service.Account.Length > 0 && children.Any(IsJoining)) _ = routineScope.Run(sync.TrySynchronizeAll);
    }

    /// <summary>Returns whether the account is to get the child, but has not confirmed it yet.</summary>
    private bool IsJoining(IProfile child) => child.Account == service.Account ? !child.IsConfirmed
        : service.IsAnonymous && !child.HasParent && !unnamed.IsFree(child);

    private void FollowLogin()
    {
        if (service.Account.Length == 0) return;
        foreach (var child in children.ToArray())
        {
            // A running upload for another account would go on with this login.
            if (child.Account != service.Account) synchronizers.Remove(child);
            // The anonymous account has got the name of a parent.
            else if (!child.HasParent && !service.IsAnonymous) Assign(child, child.IsConfirmed ? child.IdInAccount : "");
        }
        archive.Restore(service.Account);
    }

    /// <summary>
    /// Connects each child whose game the account has. One who joins the account also gets a profile of the same name that has no save, or the account
    /// is asked to add it.
    /// </summary>
    private async Task Connect(ReceivedList<IProfile> listed, CancellationToken token)
    {
        var account = service.Account;
        var free = listed.Where(there => FindHere(there) is not { } known || children.Contains(known) && FindGame(known) is null).ToList();
        var saves = new Dictionary<string, MetadataResult?>();
        foreach (var child in children.Where(child => !child.HasParent || IsJoining(child)).ToArray())
        {
            if (child.IsConfirmed && child.Account == account) continue;
            try
            {
                if (await FindSame(child) is { } there) await Join(child, there);
                else if (IsJoining(child)) await Add(child, listed, token);
            }
            catch (ServiceException exception)
            {
                // The account may refuse the name of one child. That must not hold up the others.
                game.Log.Info($"{child} can't join the account now. The next sync tries again: {exception.GetBaseException().Message}");
                if (ServiceFaults.IsPermanent(exception)) screens.Notices.Add(Refused, NameValidator.Shorten(child.Nickname), screens.Notices.Account());
            }
            if (service.Account != account) return;
        }

        async Task<IProfile?> FindSame(IProfile child)
        {
            var (id, unused) = (FindGame(child), (IProfile?)null);
            if (id is null && !IsJoining(child)) return null;
            foreach (var there in free)
            {
                if (!saves.TryGetValue(there.Id, out var save)) saves[there.Id] = save = await FindSave(there, account, token);
                if (save is null && there.Nickname == child.Nickname) unused ??= there;
                else if (save is not null && id is { Length: > 0 } && new ProgressionCommit(new Commit(save.Metadata)).Progression.GameId == id) return there;
            }
            return IsJoining(child) ? unused : null;
        }

        async Task Join(IProfile child, IProfile there)
        {
            // An earlier list may have added the profile without a save. From now on, the child stands for it.
            if (FindHere(there) is { } empty) await sync.DeleteHere(empty);
            if (service.Account != account || !children.Contains(child)) return;
            free.Remove(there);
            Assign(child, there.Id);
        }
    }

    /// <summary>Adds a child to the account. If that has another one of this name, the child gets a number and another face.</summary>
    private async Task Add(IProfile child, ReceivedList<IProfile> listed, CancellationToken token)
    {
        if (listed.Any(there => there.Nickname.Equals(child.Nickname, StringComparison.OrdinalIgnoreCase)))
        {
            child.Nickname = NameValidator.AddNumber(child.Nickname, [.. listed.Concat(children).Select(other => other.Nickname)]);
            child.Family = child.Family with { EmoteId = Avatars.Choose(game.Random, listed.Concat(children).Select(other => other.Family.EmoteId)) };
            children.Update(child);
            screens.Notices.Add(Renamed, [child.ToListItem()], screens.Notices.Account());
        }
        await sync.SynchronizedCreate(child, token);
        listed.Add(new Profile(child.IdInAccount, child.Nickname, child.Family));
    }

    private void Assign(IProfile child, string idInAccount = "")
    {
        child.AssignTo(service.Account, idInAccount, service.IsAnonymous);
        children.Update(child);
    }

    /// <summary>Returns the profile here that is connected with one of the signed-in account, or null.</summary>
    private IProfile? FindHere(IProfile there) => children.Concat(archive.All)
        .FirstOrDefault(known => known.IsConfirmed && known.Account == service.Account && known.IdInAccount == there.Id);

    /// <summary>Returns the id of the child's game; null if it has not played here.</summary>
    private string? FindGame(IProfile child) => files.Use(child, file => file.Progress.Status is { Save: not null } status ? status.GameId : null);

    /// <summary>Returns the metadata of the save that the account has of a profile, or null.</summary>
    private async Task<MetadataResult?> FindSave(IProfile there, string account, CancellationToken token)
    {
        var profile = new Profile(there.Id, "");
        profile.AssignTo(account, there.Id);
        if (!cloud.Knows(profile)) return null;
        var storage = cloud.StorageOf(profile);
        return await storage.Service.Find(storage.PathOfState, token);
    }
}
