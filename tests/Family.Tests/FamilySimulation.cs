using Pawnhollow.Backend;
using Pawnhollow.Family;
using Pawnhollow.Sync;

namespace Pawnhollow.Tests;

/// <summary>
/// Randomised test of two games on one computer, perhaps different ones of the same publisher, and one on another. Parents log in and out, children play, and
/// servers, disks, logins and the power fail at random. At the end, each child is there at least once with all its crowns, and in no account that no parent has
/// chosen for it.
/// </summary>
internal sealed class FamilySimulation : IDisposable
{
    private static readonly string[] Parents = ["Eva Lind", "Anna Home", "Mia Berg"];

    private readonly IFamilyBackend backend;
    private readonly int seed;
    private readonly Random random;
    private readonly string folder = Directory.CreateTempSubdirectory("pawnhollow-").FullName;
    private readonly HeadlessFamilyGame[] games;

    /// <summary>Most crowns of each child since its game was last deleted. The name of a child is in its save.</summary>
    private readonly Dictionary<string, int> best = [];

    /// <summary>The accounts that may have each child: a parent has said "Yes" there, or the child has begun to play while it was signed in.</summary>
    private readonly HashSet<(string Who, string Account)> chosen = [];

    /// <summary>The children who have played with each profile of an account. Each of the publisher's games has a save of its own for it.</summary>
    private readonly HashSet<(string Who, string Account, string Profile, FamilyGameKind Kind)> members = [];

    /// <summary>The profiles that parents have deleted or reset. A computer that does not know of that may still have the old game.</summary>
    private readonly HashSet<(string Account, string Profile)> ended = [];

    /// <summary>The saves that parents have reset.</summary>
    private readonly HashSet<((string Account, string Profile) Key, string Hash)> reset = [];

    /// <summary>Who plays with each profile of a game. If its save is unavailable for a moment, the same child begins anew.</summary>
    private readonly Dictionary<(HeadlessFamilyGame Game, string Profile), string> players = [];
    private readonly List<string> story = [];
    private int childCount;
    private FamilyFault fault;

    public FamilySimulation(int seed, IFamilyBackend backend)
    {
        (this.seed, this.backend, random) = (seed, backend, new Random(seed));
        // Mostly start offline, so that children have played before a parent logs in.
        if (random.Next(3) > 0) SetFault(FamilyFault.Down);
        games = [.. Enumerable.Range(0, 3).Select(number => new HeadlessFamilyGame(backend, new NetworkHome(Path.Combine(folder, $"home-{number}")),
            Path.Combine(folder, number < 2 ? "first" : "second"), new FamilyGameKind(number == 1 && seed % 2 == 1 && backend.HasStoragePerGame ? "other" : "game")))];
    }

    /// <summary>Runs this number of random steps, then ends all failures and checks the result.</summary>
    public void Run(int steps)
    {
        try
        {
            for (var step = 0; step < steps; step++)
            {
                var number = random.Next(games.Length);
                story.Add($"game {number} ");
                RunRandomStep(games[number]);
                RecordMembers(games[number]);
                story[^1] += $" -> {Describe(games[number])}";
                CheckAccount(games[number]);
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

    private void RecordMembers(HeadlessFamilyGame game) =>
        members.UnionWith(game.Children.Select(child => (game.Read(child).Who, child.Account, child.IdInAccount, game.Kind)));

    private void SetFault(FamilyFault next) => backend.SetFault(fault = next);

    private void RunRandomStep(HeadlessFamilyGame game)
    {
        switch (random.Next(24))
        {
            case < 6:
                Earn(game);
                break;
            case 6:
                game.RunWithoutFolder(() => Earn(game, " while the folder is away"));
                break;
            case 7:
                game.RestartWithoutFolder(() => Earn(game, ", and ends and begins while the folder is away", isLast: true));
                break;
            case < 10:
                story[^1] += "begins anew";
                game.Restart();
                break;
            case < 13:
                LogIn(game, Parents[random.Next(Parents.Length)], isVisitor: false);
                break;
            case 13:
                Visit(game, Parents[random.Next(Parents.Length)]);
                break;
            case 14:
                LogOut(game);
                break;
            case 15:
                story[^1] += "has a login that is refused from now on";
                game.RevokeLogin();
                break;
            case < 18:
                SetFault(random.Next(2) == 0 ? FamilyFault.None : (FamilyFault)random.Next(Enum.GetValues<FamilyFault>().Length));
                story[^1] += $"sees fault {fault}";
                break;
            case 18:
                story[^1] += "looks for news";
                game.FetchProfiles();
                break;
            case 19 when game.Children.Count < 6:
                story[^1] += "gets a new child";
                game.AddChild(random.Next(2) == 0 ? "Tim" : $"Tim {++childCount}", "panda");
                break;
            case 20 when game.IsPersistent && game.Children.Count > 1:
                Delete(game, game.Children.ElementAt(random.Next(game.Children.Count)));
                break;
            case 21 when game.IsPersistent && game.Children.Count > 0:
                BeginAgain(game, game.Children.ElementAt(random.Next(game.Children.Count)));
                break;
            case 22 when game.IsPersistent:
                LosePower(game, Parents[random.Next(Parents.Length)], random.Next(60));
                break;
            default:
                var hours = (random.Next(2) * 2 - 1) * (random.Next(2) == 0 ? 1 : 24);
                story[^1] += $"has a clock that is {hours} hours further";
                game.TestTimeProvider.Advance(TimeSpan.FromHours(hours));
                break;
        }
    }

    private void Earn(HeadlessFamilyGame game, string how = "", bool isLast = false)
    {
        if (game.Children.Count == 0) game.Game.RunToEnd(() => game.Services.Get<DefaultProfiles>().EnsureActiveProfile());
        var child = game.Children.ElementAt(random.Next(game.Children.Count));
        var isNew = game.Read(child).Who.Length == 0;
        var (who, crowns) = game.Earn(child, random.Next(1, 4), players.GetValueOrDefault((game, child.Id)) ?? $"child {++childCount}", isLast);
        players[(game, child.Id)] = who;
        if (isNew && child.HasParent) chosen.Add((who, child.Account));
        best[who] = Math.Max(best.GetValueOrDefault(who), crowns);
        story[^1] += $"has {child.Id} with {crowns} crowns as {who}{how}";
        Assert.True(isLast || game.IsPersistent, $"The game will not remember it. {string.Join("\n", game.Game.Failures)}");
    }

    private void LogIn(HeadlessFamilyGame game, string parent, bool isVisitor)
    {
        story[^1] += $"is used by {parent}, who logs in{(isVisitor ? " for a visit" : "")}";
        LogIn(game, () => game.LogIn(parent, isTimeless: !isVisitor && random.Next(4) == 0, isVisitor));
    }

    /// <summary>Records the children whom a parent adds to her account while she logs in. No other child may join it.</summary>
    private void LogIn(HeadlessFamilyGame game, Action logIn)
    {
        var before = ReadAll();
        logIn();
        // Some saves arrive only during the login.
        chosen.UnionWith(before.Concat(ReadAll()).Where(child => game.Chosen.Profiles.Contains(child.Id)).Select(child => (child.Who, game.Chosen.Account)));
        // A reset that the account has not received yet also resets a copy that is back in its profile. A copy with fewer crowns has got all of them there.
        var back = game.Children.Where(child => game.Chosen.Profiles.Contains(child.Id));
        foreach (var child in back.Where(child => reset.Contains((KeyOf(child), game.HashOf(child)))).ToArray())
        {
            var (who, crowns) = game.Read(child);
            if (best.GetValueOrDefault(who) <= crowns) End(KeyOf(child), [who], ReadCopies(child, crowns));
        }
        var own = game.OwnProfiles.Select(child => child.Id).Except(game.Chosen.Profiles);
        Assert.DoesNotContain(before, child => own.Contains(child.Id) && child.Account != game.Login.CurrentUserId);

        (string Id, string Account, string Who)[] ReadAll() => [.. game.Children.Select(child => (child.Id, child.Account, game.Read(child).Who))];
    }

    /// <summary>A parent logs in and out again. The children who are not hers play on here, whatever fails.</summary>
    private void Visit(HeadlessFamilyGame game, string visitor)
    {
        var all = ReadActive(game, game.Children);
        LogIn(game, visitor, isVisitor: true);
        Expect(game, all, "during the visit");
        // Those of the visitor's own account leave with it.
        var hosts = ReadActive(game, game.Children.Except(game.OwnProfiles));
        if (random.Next(2) == 0) SetFault((FamilyFault)random.Next(Enum.GetValues<FamilyFault>().Length));
        if (random.Next(2) == 0) game.Restart();
        game.LogOut();
        Expect(game, hosts, "after the visit");
    }

    /// <summary>
    /// A parent logs out. If the game does not warn, a new computer must find the progress of all children in the account. If it does, or a copy is wanted,
    /// they stay here.
    /// </summary>
    private void LogOut(HeadlessFamilyGame game)
    {
        if (!game.Login.HasNamedAccount) return;
        var (account, parent) = (game.Login.CurrentUserId, ((ServiceUser)game.Login.CurrentUser!).Name);
        var leaving = ReadActive(game, game.OwnProfiles);
        var (leavesCopy, isReachable) = (game.OwnProfiles.Length > 0 && random.Next(3) == 0, fault == FamilyFault.None && !game.IsLoginRevoked);
        // An empty list removes no profiles here. If all were deleted elsewhere, the logout tries to upload them, fails and warns.
        var areAllEnded = game.OwnProfiles.Length > 0 && game.OwnProfiles.All(child => ended.Contains(KeyOf(child)));
        var isWarned = game.LogOut(leavesCopy);
        story[^1] += $"is left by {parent}{(leavesCopy ? ", whose children stay" : "")}{(isWarned ? ", although not everything is uploaded" : "")}";
        Assert.NotEqual(account, game.Login.CurrentUserId);
        Assert.False(isWarned && isReachable && !areAllEnded, "The logout warns although all servers answer.");
        if (leavesCopy || isWarned) Expect(game, leaving, "after the logout");
        else Assert.DoesNotContain(game.Children, child => child.Account == account);
        if (isWarned || leaving.Length == 0) return;
        // Include profiles that a parent has reset: a child that joins the account again goes on in its former profile.
        var all = ReadOnNewComputer(game.Kind, [parent], other => [.. other.Children.Select(other.Read)]);
        Assert.All(leaving, child => Assert.Contains(all, found => found.Who == child.Who && found.Crowns >= Math.Min(child.Crowns, best[child.Who])));
    }

    /// <summary>Returns the children who have played, without those whose game a parent has ended on any computer.</summary>
    private (string Who, int Crowns)[] ReadActive(HeadlessFamilyGame game, IEnumerable<IProfile> children) =>
        [.. children.Where(child => !ended.Contains(KeyOf(child))).Select(game.Read).Where(child => best.ContainsKey(child.Who))];

    private void Expect(HeadlessFamilyGame game, IEnumerable<(string Who, int Crowns)> children, string when)
    {
        var here = game.Children.Select(game.Read).ToArray();
        Assert.All(children, child => Assert.True(here.Any(found => found.Who == child.Who && found.Crowns >= Math.Min(child.Crowns, best[child.Who])),
            $"{child} is missing {when}: {Describe(game)}"));
    }

    /// <summary>Lets parents log in on a new computer, without any failure, and reads the children who are there.</summary>
    private (string Who, int Crowns)[] ReadOnNewComputer(FamilyGameKind kind, string[] parents, Func<HeadlessFamilyGame, (string Who, int Crowns)[]> read)
    {
        var before = fault;
        SetFault(FamilyFault.None);
        var home = Path.Combine(folder, $"new-{Directory.GetDirectories(folder).Length}");
        using var other = new HeadlessFamilyGame(backend, new NetworkHome(home), $"{home}-accounts", kind);
        foreach (var parent in parents) other.LogIn(parent, isVisitor: true);
        RecordMembers(other);
        var found = read(other);
        SetFault(before);
        return found;
    }

    /// <summary>
    /// The child is gone on purpose, also from the other games of the account, but not what that has never received. One of another parent's account comes
    /// back with it. A parent does not delete a child whose crowns are still unknown here.
    /// </summary>
    private void Delete(HeadlessFamilyGame game, IProfile child)
    {
        FinishUploads();
        Synchronize(game, child);
        if (game.Services.Get<FamilyProfileEditor>().FindCrowns(child) is null) return;
        var (who, profile, isForeign) = (game.Read(child).Who, KeyOf(child), game.Services.Get<AccountOverview>().IsForeign(child));
        var copies = ReadCopies(child);
        game.Delete(child);
        var isDeleted = !game.Children.Contains(child);
        story[^1] += $"deletes {child.Id}: {isDeleted}";
        if (isForeign || !isDeleted) return;
        // It was the same child in the publisher's other games.
        var others = members.Where(member => (member.Account, member.Profile) == profile && member.Kind != game.Kind).Select(member => member.Who);
        End(profile, [who, .. others], copies);
    }

    /// <summary>As with a deletion, a parent does not reset a child whose crowns are still unknown here.</summary>
    private void BeginAgain(HeadlessFamilyGame game, IProfile child)
    {
        FinishUploads();
        // The reset begins with this, too. It also deletes what arrives then.
        Synchronize(game, child);
        if (game.Services.Get<FamilyProfileEditor>().FindCrowns(child) is null) return;
        var (who, crowns) = game.Read(child);
        // Fewer crowns from another computer may still reach the account before the reset does.
        var copies = ReadCopies(child, crowns);
        reset.Add((KeyOf(child), game.HashOf(child)));
        game.BeginAgain(child);
        End(KeyOf(child), [who], copies);
        story[^1] += $"resets {child.Id}";
    }

    /// <summary>
    /// Returns the games that stay when a parent deletes or resets this profile: those in other profiles, and copies of this one with progress that the account
    /// has never received.
    /// </summary>
    private (string Who, int Crowns)[] ReadCopies(IProfile child, int lostCrowns = 0)
    {
        // Stays() lets the game run, which may change its list.
        var here = games.SelectMany(game => game.Children.ToArray()
            .Where(copy => !ReferenceEquals(copy, child) && Stays(game, copy)).Select(game.Read).ToArray());
        var inAccounts = games.Select(game => game.Kind).Distinct().SelectMany(kind => ReadOnNewComputer(kind, Parents,
            other => ReadActive(other, other.Children.Where(copy => KeyOf(copy) != KeyOf(child)))));
        return [.. here, .. inAccounts];

        bool Stays(HeadlessFamilyGame game, IProfile copy) => (KeyOf(copy) != KeyOf(child) && !ended.Contains(KeyOf(copy)))
            || (game.Read(copy).Crowns > lostCrowns && game.Game.RunToEnd(() => game.Services.Get<ISyncProfileManager>().HasUnsentProgress(copy)));
    }

    /// <summary>A parent has ended the games of these children in one profile. From now on only the copies must stay.</summary>
    private void End((string Account, string Profile) profile, string[] all, IEnumerable<(string Who, int Crowns)> copies)
    {
        ended.Add(profile);
        foreach (var who in all.Where(best.ContainsKey))
        {
            best.Remove(who);
            if (copies.Where(copy => copy.Who == who).Select(copy => copy.Crowns).DefaultIfEmpty().Max() is > 0 and var crowns) best[who] = crowns;
        }
    }

    /// <summary>Until the account has confirmed a child, its id may be that of another child there.</summary>
    private static (string Account, string Profile) KeyOf(IProfile child) => (child.IsConfirmed ? child.Account : "", child.IdInAccount);

    /// <summary>
    /// Lets all games finish their running syncs. The simulation stops a game between its steps, but a real upload ends long before a parent has confirmed a
    /// deletion.
    /// </summary>
    private void FinishUploads()
    {
        foreach (var game in games)
            game.Game.WaitForExternal(() => !game.Services.Get<ProfileSynchronizerManager>().Synchronizers.Any(synchronizer => synchronizer.IsSynchronizing));
    }

    private static void Synchronize(HeadlessFamilyGame game, IProfile child) =>
        game.Game.RunToEnd(() => game.Services.Get<ISyncProfileManager>().TrySynchronize(child));

    /// <summary>The power fails while the game changes the account or fetches its profiles.</summary>
    private void LosePower(HeadlessFamilyGame game, string parent, int frames)
    {
        var isLogout = game.Login.HasNamedAccount && random.Next(2) == 0;
        story[^1] += $"{(isLogout ? "is left by its parent" : $"is used by {parent}, who logs in")}, and loses power {frames} frames later";
        if (isLogout) game.LosePowerDuring(game.Services.Get<LogoutMenu>().Open, frames, "logout");
        else LogIn(game, () => game.LosePowerDuring(() => game.BeginLogin(parent), frames));
        // The power comes back with all servers.
        SetFault(FamilyFault.None);
    }

    private static string Describe(HeadlessFamilyGame game) => game.Services.Get<AccountOverview>().Describe()
        + $" In the list: {string.Join(", ", game.Children.Select(child => $"{child.IdInAccount} of \"{child.Account}\" {child.Nickname} {game.Read(child)}"))}";

    private void CheckAccount(HeadlessFamilyGame game) => Assert.All(game.OwnProfiles.Select(child => game.Read(child).Who).Where(who => who.Length > 0),
        who => Assert.True(chosen.Contains((who, game.Login.CurrentUserId)), $"Nobody has chosen the account {game.Login.CurrentUserId} for {who}."));

    /// <summary>Logs in all parents on all games, in several rounds: what the last game uploads reaches the first one in the next round.</summary>
    private void FinishAndCheck()
    {
        SetFault(FamilyFault.None);
        var found = new Dictionary<string, int>();
        foreach (var game in games) game.Restart();
        for (var round = 0; round < 3; round++)
        {
            found.Clear();
            foreach (var game in games)
            {
                foreach (var parent in Parents)
                {
                    game.LogIn(parent, isVisitor: true);
                    game.FetchProfiles();
                    story.Add($"at last {parent} -> {Describe(game)}");
                    foreach (var (who, crowns) in game.Children.Select(game.Read)) found[who] = Math.Max(found.GetValueOrDefault(who), crowns);
                    CheckAccount(game);
                }
            }
        }
        Assert.All(best, child => Assert.True(found.GetValueOrDefault(child.Key) >= child.Value, $"{child.Key} had {child.Value} crowns, and has {found.GetValueOrDefault(child.Key)}."));
    }
}
