using Pawnhollow.Backend;
using Pawnhollow.Family;
using Pawnhollow.Framework;
using Pawnhollow.Sync;

namespace Pawnhollow.Tests;

/// <summary>
/// Randomised test of two games on one computer, perhaps different ones of the same publisher, and one on another. Two parents have
/// children that mostly share one name, and servers, disks and logins fail at random. At the end each child must have the most crowns that
/// were ever safely stored, wherever its parents log in. Deleted children must be gone, and added ones exist exactly once, although the
/// parent did not wait. After a logout without a warning, another computer must find all progress.
/// </summary>
internal sealed class FamilySimulation : IDisposable
{
    /// <summary>Parent who creates an account where the login of another one has ended.</summary>
    private const string NewParent = "Mia Berg";

    private readonly List<string> parents = ["Eva Lind", "Anna Home"];

    /// <summary>Ids of all named accounts that have signed in.</summary>
    private readonly List<string> accounts = [];

    private readonly IFamilyBackend backend;
    private readonly int seed;
    private readonly Random random;
    private readonly string folder = Directory.CreateTempSubdirectory("pawnhollow-").FullName;
    private readonly HeadlessFamilyGame[] games;

    /// <summary>
    /// Highest number of crowns that each simulated child had since its last reset. The generation is the number of its resets.
    /// </summary>
    private readonly Dictionary<string, (int Generation, int Crowns)> best = [];
    private readonly List<string> story = [];

    /// <summary>The simulated child behind each profile id, per game.</summary>
    private readonly Dictionary<(FamilyGameKind Game, string Child), string> known = [];

    /// <summary>The parent who was signed in when a game had a local profile. Only that parent's account may get it.</summary>
    private readonly Dictionary<(HeadlessFamilyGame Game, string Child), (string Parent, string IdInAccount)> families = [];

    /// <summary>Local profiles that were added to the account of another parent.</summary>
    private readonly List<string> strays = [];

    /// <summary>Ids of deleted children.</summary>
    private readonly HashSet<string> deleted = [];

    /// <summary>Ids of children who may come back after their deletion.</summary>
    private readonly HashSet<string> outdated = [];

    /// <summary>In which games each child has played, by its id in the account. Without the game that has deleted it.</summary>
    private readonly HashSet<(string Id, HeadlessFamilyGame Game)> places = [];

    /// <summary>Names of added children, each with its id if it was renamed since.</summary>
    private readonly Dictionary<string, string> added = [];

    /// <summary>Names of children that were cancelled before an account had them.</summary>
    private readonly HashSet<string> cancelled = [];

    /// <summary>Names of all children that have ever earned something. A cancelled one of these may stay.</summary>
    private readonly HashSet<string> played = [];

    /// <summary>How often the progress in a profile was deleted. No older progress may come back.</summary>
    private readonly Dictionary<(FamilyGameKind Game, string Child), int> restarts = [];

    /// <summary>Simulated children who may have got back what they had before a reset, because they have played on a later day elsewhere.</summary>
    private readonly HashSet<string> doubtful = [];

    private bool haveClocksChanged;
    private int childCount;

    public FamilySimulation(int seed, IFamilyBackend backend)
    {
        (this.seed, this.backend, random) = (seed, backend, new Random(seed));
        // Mostly start offline, so that children have played before a parent logs in.
        if (random.Next(3) > 0) backend.SetFault(FamilyFault.Down);
        games = [.. Enumerable.Range(0, 3).Select(number =>
            new HeadlessFamilyGame(backend, new NetworkHome(Path.Combine(folder, $"home-{number}")), Path.Combine(folder, number < 2 ? "first" : "second"),
                new FamilyGameKind(number == 1 && seed % 2 == 1 && backend.HasStoragePerGame ? "other" : "game")))];
        foreach (var game in games)
        {
            game.Joined += child =>
            {
                RememberChild(game, child, known.GetValueOrDefault((game.Kind, child.Id), ""));
                // An account that lists the child under its previous id has got it earlier, on another computer.
                if (families.TryGetValue((game, child.Id), out var local) && local.Parent != child.Account && local.IdInAccount != child.IdInAccount
                    // The id is free again after a deletion.
                    && !deleted.Contains(local.IdInAccount))
                    strays.Add($"{child.Id} belongs to the family of {local.Parent}, and has joined {child.Account}");
            };
        }
    }

    /// <summary>Runs this number of random steps, then ends all failures and checks the result.</summary>
    public void Run(int steps)
    {
        try
        {
            if (random.Next(2) == 0) AddSameChildrenEverywhere();
            for (var step = 0; step < steps; step++)
            {
                var number = random.Next(games.Length);
                RunRandomStep($"game {number}", games[number]);
                if (random.Next(25) == 0) BeginAgain($"game {number}", games[number]);
            }
            FinishAndCheck();
        }
        catch (Exception exception)
        {
            throw new InvalidOperationException($"Seed {seed}: {exception.Message}\n{string.Join("\n", story)}", exception);
        }
    }

    public void Dispose()
    {
        foreach (var game in games) game.Dispose();
        backend.Dispose();
        Directory.Delete(folder, true);
    }

    private void RunRandomStep(string name, HeadlessFamilyGame game)
    {
        switch (random.Next(33))
        {
            case < 7:
                Earn(name, game, "");
                break;
            case 7:
                game.RunWithoutFolder(() => Earn(name, game, " while the folder is away"));
                break;
            case 8:
                game.RestartWithoutFolder(() => Earn(name, game, ", and the game ends and begins while the folder is away", isLast: true));
                break;
            case < 11:
                AddToStory($"{name} begins anew");
                game.Restart();
                break;
            case < 14:
                var (parent, isTimeless) = (parents[random.Next(parents.Count)], random.Next(3) == 0);
                AddToStory($"{parent} logs in at {name}{(isTimeless ? ", and nobody says for how long" : "")}");
                if (random.Next(2) == 0) game.LogIn(parent, isTimeless);
                else Disturb(game, () => game.LogIn(parent, isTimeless));
                if (random.Next(3) == 0) PlayElsewhere(game, parent);
                break;
            case 14:
                LogOut(name, game);
                break;
            case 15:
                AddToStory($"{name}: the login of {game.Login.CurrentUser?.Id} is worth nothing any more");
                game.RevokeLogin();
                break;
            case < 18:
                var fault = random.Next(2) == 0 ? FamilyFault.None : RandomFault();
                AddToStory($"fault: {fault}");
                SetFault(fault);
                break;
            case < 20:
                AddToStory($"{name} looks for news");
                game.FetchProfiles();
                break;
            case 20:
                var hours = (random.Next(2) * 2 - 1) * (random.Next(3) switch { 0 => 1, 1 => 24, _ => 365 * 24 });
                AddToStory($"{name}: its clock is {hours} hours further");
                game.TestTimeProvider.Advance(TimeSpan.FromHours(hours));
                outdated.UnionWith(game.Services.Get<PendingDeletions>().Ids);
                // A reset does not concern what is played on a later day.
                doubtful.UnionWith(restarts.Keys.Select(place => known.GetValueOrDefault(place, "")));
                restarts.Clear();
                haveClocksChanged = true;
                break;
            case 21:
                AddToStory($"{name}: {game.Login.CurrentUser?.Id} adds a child while the folder is away");
                game.RunWithoutFolder(game.AddChild);
                break;
            // Without persistent storage, a pending request may get lost.
            case 22 when game.IsPersistent && game.Children.Where(child => child.Account == game.Login.CurrentUserId).ToArray() is { Length: > 1 } own:
                Delete(name, game, own[random.Next(own.Length)]);
                break;
            case 23 when game.IsPersistent && game.OwnProfiles is { Length: > 0 and < 4 }:
                Add(name, game, $"Tim {++childCount}");
                break;
            case 24 when game.IsPersistent && game.OwnProfiles.FirstOrDefault(child => added.ContainsKey(child.Nickname)) is { } tim:
                Rename(name, game, tim, $"Tom {++childCount}");
                break;
            case 25 when game.IsPersistent && game.Children.FirstOrDefault(child => child.Find<UnansweredRequest>() is not null) is { } tim:
                DeleteUnconfirmed(name, game, tim);
                break;
            case 26 when accounts.Count > 0:
                FollowLink(name, game, accounts[random.Next(accounts.Count)]);
                break;
            case 27 when game.Login is { LoggedIn: true, CurrentUserIsStubUser: false }:
                SignUpAfterEndedLogin(name, game);
                break;
            case 28:
                var (next, frames) = (parents[random.Next(parents.Count)], random.Next(30));
                var isLogin = random.Next(2) == 0;
                AddToStory($"{name} looks for news, and {frames} frames later {(isLogin ? $"{next} logs in" : "the parent logs out")}");
                game.FetchProfiles(() =>
                {
                    game.Game.Step(frames);
                    if (isLogin) game.LogIn(next);
                    else game.LogOut();
                });
                break;
            case 29 when game.IsPersistent:
                LosePower(name, game, parents[random.Next(parents.Count)], random.Next(60));
                break;
            case 30:
                LogInFromTitle(name, game, parents[random.Next(parents.Count)]);
                break;
            case > 30 when !game.Login.HasNamedAccount:
                Visit(name, game);
                break;
            default:
                AddToStory($"{name} rests");
                game.Game.Step(10);
                break;
        }
        RecordChildren(game);
    }

    private void RecordChildren(HeadlessFamilyGame game)
    {
        story[^1] += $" -> {Describe(game)}";
        foreach (var child in game.Children) RememberChild(game, child, game.Read(child).Who);
        if (game.Login is not { LoggedIn: true, CurrentUserIsStubUser: false } login) return;
        if (!accounts.Contains(login.CurrentUserId)) accounts.Add(login.CurrentUserId);
        foreach (var child in game.Children.Where(child => child.Account.Length == 0 && !child.IsExcludedFrom(login.CurrentUserId)))
            families.TryAdd((game, child.Id), (login.CurrentUserId, child.IdInAccount));
    }

    /// <summary>
    /// A parent logs in and answers that the children of this computer stay here. Checks that none of them disappears during the visit or
    /// after it, however it ends.
    /// </summary>
    private void Visit(string name, HeadlessFamilyGame game)
    {
        var (visitor, ending) = (parents[random.Next(parents.Count)], random.Next(5));
        AddToStory($"{name}: {visitor} visits, and {ending switch { 0 => "stays", 1 => "forgets to log out", 2 => "loses power", _ => "logs out" }} -> {Describe(game)}");
        var hosts = game.Children.Where(child => child.Account.Length == 0 || child.Account == game.Login.CurrentUserId)
            .Select(child => (child.Id, Before: game.Read(child))).Where(host => host.Before.Who.Length > 0).ToArray();
        if (ending == 2 && game.IsPersistent) game.LosePowerDuring(() => game.BeginLogin(visitor, isVisitor: true), random.Next(20));
        else game.LogIn(visitor, isVisitor: true);
        // An earlier login may have promised them to an account, which does not get them any more.
        foreach (var (id, _) in hosts) families.Remove((game, id));
        ExpectHosts("during the visit");
        RecordChildren(game);
        if (ending == 0) return;
        Earn(name, game, " during the visit");
        if (random.Next(2) == 0) SetFault(RandomFault());
        if (ending == 1)
        {
            game.RevokeLogin();
            game.Restart();
        }
        else game.LogOut();
        ExpectHosts("after the visit");

        void ExpectHosts(string when)
        {
            foreach (var (id, before) in hosts)
            {
                Assert.True(game.Children.Get(id) is { } host && game.Read(host).Who == before.Who && game.Read(host).Crowns >= before.Crowns,
                    $"{id} had {before}, and is missing {when}: {Describe(game)}");
            }
        }
    }

    private void SetFault(FamilyFault fault)
    {
        backend.SetFault(fault);
        // The account answers that it has no such child, as after a deletion, and lists it again later.
        if (fault == FamilyFault.NoChildren) outdated.UnionWith(games.SelectMany(game => game.Services.Get<PendingDeletions>().Ids));
    }

    /// <summary>While children are added, another one begins to play or chooses an avatar, or the server failure changes.</summary>
    private void Disturb(HeadlessFamilyGame game, Action work)
    {
        var (what, fault) = (random.Next(3), RandomFault());
        game.RunWithInterruptions(work, child =>
        {
            if (what == 0) game.BeginToPlay(child);
            else if (what == 1) game.ChooseAvatar(child, "panda");
            if (what != 1) SetFault(fault);
            story[^1] += $", meanwhile {child.IdInAccount} {what switch { 0 => $"begins to play, fault: {fault}", 1 => "chooses a face", _ => $"sees fault: {fault}" }}";
        });
    }

    private FamilyFault RandomFault() => (FamilyFault)random.Next(Enum.GetValues<FamilyFault>().Length);

    /// <summary>The power fails while the game changes the account or fetches its profiles.</summary>
    private void LosePower(string name, HeadlessFamilyGame game, string parent, int frames)
    {
        (string What, Action Lose)[] all =
        [
            ("looks for news", () => game.LosePowerDuring(() => game.Services.Get<AccountProfiles>().Fetch(), frames)),
            ($"is used by {parent}, who logs in", () => game.LosePowerDuring(() => game.BeginLogin(parent), frames)),
            ("loses its login", () => game.LosePowerDuring(() => game.Login.Logout(), frames)),
            ($"is left by {game.Login.CurrentUserId}, who logs out", () => game.LosePowerDuring(game.Services.Get<LogoutMenu>().Open, frames, "logout")),
        ];
        var (what, lose) = all[random.Next(game.Login.HasNamedAccount ? all.Length : 2)];
        AddToStory($"{name} {what}, and the power fails {frames} frames later");
        lose();
    }

    /// <summary>A parent logs in while a child sees the title. The child plays on.</summary>
    private void LogInFromTitle(string name, HeadlessFamilyGame game, string parent)
    {
        game.Game.RunToEnd(() => game.Services.Get<DefaultProfiles>().EnsureActiveProfile());
        game.Game.Load("Title");
        AddToStory($"{parent} logs in at {name} from the title");
        game.LogIn(parent);
        RecordChildren(game);
        Earn(name, game, " after the login from the title");
        game.Game.RunOnMainThread(() => game.Services.Get<Scenes.SceneSystem>().UnloadScene(nameof(ProfileContext)));
    }

    /// <summary>A parent logs out. If the game does not warn, a new computer must find the progress of all children in the account.</summary>
    private void LogOut(string name, HeadlessFamilyGame game)
    {
        var (account, parent) = (game.Login.CurrentUserId, (game.Login.CurrentUser as ServiceUser)?.Name ?? "");
        var leaving = game.OwnProfiles
            .Where(child => game.Read(child).Who is { Length: > 0 } who && !doubtful.Contains(who) && !deleted.Contains(child.IdInAccount)
                // It may have begun again on another computer.
                && game.GenerationOf(child) >= restarts.GetValueOrDefault((game.Kind, child.IdInAccount)))
            .Select(child => (game.Read(child).Who, Reached: ReadReached(game, child))).ToArray();
        var isWarned = game.LogOut();
        AddToStory($"{name}: {parent} logs out{(isWarned ? " although not everything is uploaded" : "")}");
        if (isWarned || leaving.Length == 0 || game.Login.CurrentUserId == account) return;
        // Start without a network, so that the new computer adds no profile.
        backend.SetFault(FamilyFault.Down);
        var home = Path.Combine(folder, $"new-{story.Count}");
        using var other = new HeadlessFamilyGame(backend, new NetworkHome(home), $"{home}-accounts", game.Kind);
        backend.SetFault(FamilyFault.None);
        other.LogIn(parent);
        AddToStory($"{parent} logs in at a new computer -> {Describe(other)}");
        // If a sibling has begun with the same unnamed profile elsewhere, the account has the child under a new id.
        foreach (var (who, reached) in leaving)
            Assert.Contains(other.Children, child => other.Read(child).Who == who && ReadReached(other, child).CompareTo(reached) >= 0);
    }

    /// <summary>Logs in on the other computer and lets a child play there offline, perhaps without its save.</summary>
    private void PlayElsewhere(HeadlessFamilyGame game, string parent)
    {
        var other = game == games[2] ? 0 : 2;
        backend.SetFault(FamilyFault.None);
        AddToStory($"{parent} logs in at game {other}");
        games[other].LogIn(parent);
        RecordChildren(games[other]);
        backend.SetFault(FamilyFault.Down);
        Earn($"game {other}", games[other], " without a network");
        if (random.Next(2) == 0) backend.SetFault(FamilyFault.None);
    }

    /// <summary>Another game starts this one with a link that names an account. Where another one is in use, nothing may change.</summary>
    private void FollowLink(string name, HeadlessFamilyGame game, string account)
    {
        AddToStory($"{name} begins anew with a link to {account}");
        var previous = game.Login.CurrentUserId;
        var isInUse = previous.Length > 0 || game.Children.Any(child => child.Account.Length > 0 && child.Account != account);
        game.Link = $"pawnhollow://play?userId={Uri.EscapeDataString(account)}";
        game.Restart();
        game.Link = null;
        if (isInUse && previous != account) Assert.NotEqual(account, game.Login.CurrentUserId);
    }

    /// <summary>The login of a parent ends. Instead of logging in again, the parent creates another account.</summary>
    private void SignUpAfterEndedLogin(string name, HeadlessFamilyGame game)
    {
        AddToStory($"{name}: the login of {game.Login.CurrentUserId} has ended, and {NewParent} creates an account");
        game.RevokeLogin();
        game.Restart();
        if (!parents.Contains(NewParent)) parents.Add(NewParent);
        game.LogIn(NewParent);
    }

    private void Delete(string name, HeadlessFamilyGame game, IProfile child)
    {
        backend.SetFault(FamilyFault.Down);
        AddToStory($"{name}: {game.Login.CurrentUser?.Id} deletes {child.IdInAccount} without a network, and does not wait");
        game.DeleteWithoutWaiting(child);
        deleted.Add(child.IdInAccount);
        places.Remove((child.IdInAccount, game));
        // The game drops a late deletion if a child has played with the profile elsewhere.
        if (game.Read(child).Who.Length == 0 || game.Services.Get<UnnamedProfiles>().HasDefaultName(child)) outdated.Add(child.IdInAccount);
        // No longer expect exactly one child of this name: after a lost response, the game may add it again.
        added.Remove(child.Nickname);
        // This computer may not know the new name yet, so search by id.
        foreach (var (other, id) in added) if (id == child.IdInAccount) added.Remove(other);
    }

    private void Add(string name, HeadlessFamilyGame game, string newcomer)
    {
        backend.SetFault(FamilyFault.Down);
        AddToStory($"{name}: {game.Login.CurrentUser?.Id} adds {newcomer} without a network, and does not wait");
        game.AddWithoutWaiting(newcomer);
        added.Add(newcomer, "");
    }

    /// <summary>Deletes a child whose account has not confirmed it.</summary>
    private void DeleteUnconfirmed(string name, HeadlessFamilyGame game, IProfile child)
    {
        var id = child.IdInAccount;
        game.Delete(child);
        var isDeleted = !game.Children.Contains(child);
        AddToStory($"{name}: {game.Login.CurrentUser?.Id} does not want {child.Nickname} any more, deleted: {isDeleted}");
        if (!isDeleted) return;
        deleted.Add(id);
        added.Remove(child.Nickname);
        cancelled.Add(child.Nickname);
    }

    /// <summary>Only one parent renames a child, otherwise its final name would be undefined.</summary>
    private void Rename(string name, HeadlessFamilyGame game, IProfile child, string other)
    {
        AddToStory($"{name}: {game.Login.CurrentUser?.Id} calls {child.IdInAccount} {other} in place of {child.Nickname}");
        added.Remove(child.Nickname);
        added.Add(other, child.IdInAccount);
        game.Rename(child, other);
    }

    /// <summary>Remembers the child behind a profile id. Ids are unique, even after the account is deleted.</summary>
    private void RememberChild(HeadlessFamilyGame game, IProfile child, string who)
    {
        if (who.Length > 0) known.TryAdd((game.Kind, child.IdInAccount), who);
    }

    /// <summary>Both computers are set up without a parent's account, each with the same children.</summary>
    private void AddSameChildrenEverywhere()
    {
        foreach (var game in games)
        {
            var first = game.Children.First();
            game.Rename(first, "Nora");
            game.ChooseAvatar(first, "robot");
            game.AddChild("Emil", "panda");
            AddToStory($"the same children are added: {Describe(game)}");
        }
    }

    /// <summary>A parent deletes the progress of a child, which may play on another computer without a network.</summary>
    private void BeginAgain(string name, HeadlessFamilyGame game)
    {
        var child = game.OwnProfiles.ElementAtOrDefault(random.Next(4));
        if (!game.IsPersistent || child is null || game.Read(child).Who is not { Length: > 0 } who) return;
        game.BeginAgain(child);
        places.Add((child.IdInAccount, game));
        // If an older save had won against the last reset, this one has the same number.
        if (game.GenerationOf(child) is var generation && generation >= best.GetValueOrDefault(who).Generation) best[who] = (generation, 0);
        if (haveClocksChanged) doubtful.Add(who);
        else restarts[(game.Kind, child.IdInAccount)] = Math.Max(restarts.GetValueOrDefault((game.Kind, child.IdInAccount)), game.GenerationOf(child));
        AddToStory($"{name}: {child.IdInAccount} begins again as {who} -> {Describe(game)}");
    }

    private static (int Generation, int Crowns) ReadReached(HeadlessFamilyGame game, IProfile child) => (game.GenerationOf(child), game.Read(child).Crowns);

    private static void RaiseBest(Dictionary<string, (int, int)> all, string who, (int, int) reached)
    {
        if (reached.CompareTo(all.GetValueOrDefault(who)) >= 0) all[who] = reached;
    }

    private void Earn(string name, HeadlessFamilyGame game, string how, bool isLast = false)
    {
        if (game.Children.Count == 0) game.Game.RunToEnd(() => game.Services.Get<DefaultProfiles>().EnsureActiveProfile());
        var child = game.Children.ElementAt(random.Next(game.Children.Count));
        // After a lost response, the account can have a save that no game has loaded yet. It is unknown which child is behind it.
        if (!known.ContainsKey((game.Kind, child.IdInAccount)) && game.Read(child).Who.Length == 0
            && backend.HasFile(game.Services.Get<IChildrenCloud>().StorageOf(child).PathOfState))
        {
            AddToStory($"{name}: {child.IdInAccount} waits for its save");
            return;
        }
        // If the storage is unavailable, a child of the account starts a new save but is still the same child.
        // An added child may play on two computers before both know that it is the same one.
        var player = known.GetValueOrDefault((game.Kind, child.IdInAccount))
            ?? (added.ContainsKey(child.Nickname) ? child.Nickname : $"child {++childCount}");
        var (who, crowns) = game.Earn(child, random.Next(1, 4), player, isLast);
        RememberChild(game, child, who);
        played.Add(child.Nickname);
        places.Add((child.IdInAccount, game));
        RaiseBest(best, who, (game.GenerationOf(child), crowns));
        AddToStory($"{name}: {child.IdInAccount} has {crowns} crowns as {who}{how}");
        Assert.True(isLast || game.IsPersistent, $"{name} will not remember it. {string.Join("\n", game.Game.Failures)}");
    }

    private static string Describe(HeadlessFamilyGame game) => game.Services.Get<AccountOverview>().Describe()
        + $" In the list: {string.Join(", ", game.Children.Select(child => $"{child.IdInAccount} {child.Nickname} {game.Read(child)}"))}";

    private void AddToStory(string what) => story.Add(what);

    /// <summary>
    /// Logs in all parents on all games, in several rounds: what the last game uploads reaches the first one in the next round.
    /// </summary>
    private void FinishAndCheck()
    {
        backend.SetFault(FamilyFault.None);
        foreach (var game in games) game.Restart();
        var found = new Dictionary<string, (int Generation, int Crowns)>();
        var there = new HashSet<(string Id, string Name)>();
        for (var round = 0; round < 3; round++)
        {
            found.Clear();
            there.Clear();
            foreach (var game in games)
            {
                foreach (var parent in parents)
                {
                    game.LogIn(parent);
                    game.FinishPendingRequests();
                    AddToStory($"at last {parent} -> {Describe(game)}");
                    // A game that has lost its anonymous account may keep a local profile without a save. No account has that.
                    there.UnionWith(game.Children.Where(child => child.Account.Length > 0).Select(child => (child.IdInAccount, child.Nickname)));
                    foreach (var child in game.Children) RaiseBest(found, game.Read(child).Who, ReadReached(game, child));
                    if (round == 0) continue;
                    // A reset in a game that has also deleted the profile is sent only after the deletion was dropped.
                    foreach (var child in game.OwnProfiles.Where(child => !deleted.Contains(child.IdInAccount)))
                        Assert.True(game.GenerationOf(child) >= restarts.GetValueOrDefault((game.Kind, child.IdInAccount)), $"The old progress of {child} is back.");
                    Assert.Distinct(game.OwnProfiles.Select(child => (child.Nickname, Avatars.PictureOf(child.Family.EmoteId))));
                }
            }
        }
        Assert.Empty(strays);
        Assert.DoesNotContain(there, child => deleted.Contains(child.Id) && !outdated.Contains(child.Id) && places.All(place => place.Id != child.Id));
        foreach (var (name, id) in added)
        {
            // The account stores all data of a child together, so a new avatar from another computer may have restored the old name.
            var times = there.Count(child => child.Name == name || child.Name.StartsWith($"{name} ", StringComparison.Ordinal) || child.Id == id);
            // A renamed child that has begun on two computers may be two siblings.
            Assert.True(times == 1 || (times == 2 && id.Length > 0), $"{name} was added once, and is there {times} times.");
        }
        Assert.DoesNotContain(there, child => cancelled.Contains(child.Name) && !played.Contains(child.Name));
        foreach (var (who, most) in best.Where(one => !known.Any(place => place.Value == one.Key && deleted.Contains(place.Key.Child))))
        {
            var now = found.GetValueOrDefault(who);
            Assert.True(most.Crowns == 0 || (doubtful.Contains(who) ? now.Crowns >= most.Crowns : now.CompareTo(most) >= 0),
                $"{who} had {most} (generation, crowns), and has {now}.");
        }
    }
}
