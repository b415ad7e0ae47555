namespace Pawnhollow.Family;

/// <summary>
/// Connects the children here with the signed-in account. Each step can be repeated: after a lost response or a power loss at any moment, the next list
/// of the account goes on. An anonymous account takes in all children who belong to no parent's account.
/// </summary>
public sealed class ProfileConnector(IProfileManager children, ProfileArchive archive, ISyncProfileManager sync, ProfileSynchronizerManager synchronizers,
    FamilyLoginAccessController login, IProfileService service, IChildrenCloud cloud, UnnamedProfiles unnamed, ProfileFiles files, PrePlaySync play,
    Screens screens, Game game, RoutineScope routineScope) : IStartable
{
    /// <summary>Text key of the notice for the next adult when the account has refused a child.</summary>
    private const string Refused = "late-child";

    /// <summary>Ids of the children whom the account has refused since the start. The adult is told once.</summary>
    private readonly HashSet<string> refused = [];

    public void Start()
    {
        sync.Connecting = Connect;
        login.CurrentUserChanged += _ => FollowLogin();
        FollowLogin();
        // Also asks again for children who have begun to play while the account did not answer.
        game.Scenes.SceneLoaded += _ =>
        {
            if (children.FirstOrDefault(play.IsPlaying) is { } player) Claim(player);
            JoinInBackground();
        };
    }

    /// <summary>
    /// Assigns an unused profile to the signed-in account. Call it before somebody begins to play with it, names it or chooses its avatar, and then
    /// <see cref="JoinInBackground"/>.
    /// </summary>
    public void Claim(IProfile child)
    {
        if (service.Account.Length > 0 && !child.HasParent && child.Account != service.Account && unnamed.IsUnused(child)) Assign(child);
    }

    /// <summary>Tells the account about new children, if there are any.</summary>
    public void JoinInBackground()
    {
        if (service.Account.Length > 0 && children.Any(IsJoining)) _ = routineScope.Run(sync.TrySynchronizeAll);
    }

    /// <summary>Returns whether the account is to get the child, but has not confirmed it yet.</summary>
    private bool IsJoining(IProfile child) => children.Contains(child) && (child.Account == service.Account ? !child.IsConfirmed
        : service.IsAnonymous && !child.HasParent && !unnamed.IsUnused(child));

    private void FollowLogin()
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
    /// Connects each child whose game the account has. One who joins the account also gets a profile of the same name, if one of the two has no crown, or the
    /// account is asked to add it.
    /// </summary>
    private async Task Connect(ReceivedList<IProfile> listed, CancellationToken token)
    {
        var account = service.Account;
        // An archived profile comes back with its own save.
        var free = listed.Where(there => FindHere(there) is not { } known || children.Contains(known)).ToList();
        var games = new Dictionary<string, ProfileProgression?>();
        foreach (var child in children.Where(child => !child.HasParent || IsJoining(child)).ToArray())
        {
            if (child.IsConfirmed && child.Account == account) continue;
            try
            {
                if (await FindSame(child) is { } there) await Join(child, there);
                else if (IsJoining(child)) listed.Add(new Profile((await sync.SynchronizedCreate(child, token)).IdInAccount, child.Nickname));
            }
            catch (ServiceException exception)
            {
                // The account may refuse the name of one child. That must not hold up the others.
                game.Log.Info($"{child} can't join the account now. The next sync tries again: {exception.GetBaseException().Message}");
                if (ServiceFaults.IsPermanent(exception) && refused.Add(child.Id))
                    screens.Notices.Add(Refused, NameValidator.Shorten(child.Nickname), screens.Notices.Account());
            }
            if (service.Account != account) return;
        }

        // Returns the profile of the account that has the game of the child. If there is none, and the child joins, returns one with its name.
        async Task<IProfile?> FindSame(IProfile child)
        {
            var (game, namesake) = (FindGame(child), (IProfile?)null);
            if (game is null && !IsJoining(child)) return null;
            foreach (var there in free.Where(there => game is not null || there.Nickname == child.Nickname))
            {
                if (!games.TryGetValue(there.Id, out var gameThere)) games[there.Id] = gameThere = await FindGameInAccount(there, account, token);
                if (game is { GameId.Length: > 0 } && gameThere?.GameId == game.GameId) return there;
                // Another child plays with it on this computer.
                if (FindHere(there) is { } known && FindGame(known) is not null) continue;
                // Two siblings can have the default name. A new one must not go on in the game of the other.
                if (there.Nickname == child.Nickname && (gameThere is not { Crowns: > 0 } || game is not { Crowns: > 0 } && !unnamed.HasDefaultName(child)))
                    namesake ??= there;
            }
            return IsJoining(child) ? namesake : null;
        }

        async Task Join(IProfile child, IProfile there)
        {
            // An earlier list may have added the profile. From now on, the child stands for it, unless a sibling has begun to play with it.
            if (FindHere(there) is { } known)
            {
                var isSameGame = FindGame(known) is { } game && game.GameId == FindGame(child)?.GameId;
                if (known.Equals(sync.Starting) || await (isSameGame ? sync.HasUnsentProgress(known) : sync.HasProgress(known))) return;
                await sync.DeleteHere(known);
            }
            if (service.Account != account || !children.Contains(child)) return;
            free.Remove(there);
            Assign(child, there.Id);
        }
    }

    private void Assign(IProfile child, string idInAccount = "")
    {
        child.AssignTo(service.Account, idInAccount, service.IsAnonymous);
        children.Update(child);
    }

    /// <summary>Returns the profile here that is connected with one of the signed-in account, also if it is archived; null if there is none.</summary>
    private IProfile? FindHere(IProfile there) => children.Concat(archive.All)
        .FirstOrDefault(known => known.IsConfirmed && known.Account == service.Account && known.IdInAccount == there.Id);

    /// <summary>Returns the progress of a child in this game; null if it has not played here.</summary>
    private ProfileProgression? FindGame(IProfile child) =>
        files.Use(child, file => file.Progress.Status is { Save: not null } status ? ProfileProgression.Of(status) : null);

    /// <summary>Returns the progress that the account has of a profile in this game, or null.</summary>
    private async Task<ProfileProgression?> FindGameInAccount(IProfile there, string account, CancellationToken token)
    {
        var profile = new Profile(there.Id, "");
        profile.AssignTo(account, there.Id);
        if (!cloud.Knows(profile)) return null;
        var storage = cloud.StorageOf(profile);
        return await storage.Service.Find(storage.PathOfState, token) is { } save ? new ProgressionCommit(new Commit(save.Metadata)).Progression : null;
    }
}
