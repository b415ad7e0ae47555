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

    /// <summary>The children who have played with each profile of an account, in any game.</summary>
    private readonly Dictionary<(string Account, string Profile), HashSet<string>> members = [];

    /// <summary>The profiles that parents have deleted or reset. A computer that does not know of that may still have the old game.</summary>
    private readonly HashSet<(string Account, string Profile)> ended = [];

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
        var (who, crowns) = game.Earn(child, random.Next(1, 4), players.GetValueOrDefault((game, child.Id)) ?? $"child {++childCount}", isLast);
        players[(game, child.Id)] = who;
        if (child.HasParent) chosen.Add((who, child.Account));
        best[who] = Math.Max(best.GetValueOrDefault(who), crowns);
        story[^1] += $"has {child.Id} with {crowns} crowns as {who}{how}";
        Assert.True(isLast || game.IsPersistent, $"The game will not remember it. {string.Join("\n", game.Game.Failures)}");
    }

    private void LogIn(HeadlessFamilyGame game, string parent, bool isVisitor)
    {
        story[^1] += $"is used by {parent}, who logs in{(isVisitor ? " for a visit" : "")}";
        if (isVisitor) game.LogIn(parent, isVisitor: true);
        else Choose(game, () => game.LogIn(parent, isTimeless: random.Next(4) == 0));
    }

    /// <summary>Lets a parent log in who says that all children here belong to her account.</summary>
    private void Choose(HeadlessFamilyGame game, Action logIn)
    {
        var (profiles, all) = (game.Children.ToArray(), game.Children.Select(game.Read).ToArray());
        logIn();
        // Some saves arrive only during the login.
        all = [.. all, .. game.Children.Where(profiles.Contains).Select(game.Read)];
        if (game.Login.HasNamedAccount) chosen.UnionWith(all.Select(child => (child.Who, game.Login.CurrentUserId)));
    }

    /// <summary>A parent logs in and out again. The children who are not hers play on here, whatever fails.</summary>
    private void Visit(HeadlessFamilyGame game, string visitor)
    {
        var hosts = game.Children.Where(child => !child.HasParent).Select(game.Read).Where(host => host.Who.Length > 0).ToArray();
        LogIn(game, visitor, isVisitor: true);
        // An earlier "Yes" has brought some into the same account.
        hosts = [.. hosts.Where(host => !chosen.Contains((host.Who, game.Login.CurrentUserId)))];
        ExpectHosts("during");
        if (random.Next(2) == 0) SetFault((FamilyFault)random.Next(Enum.GetValues<FamilyFault>().Length));
        if (random.Next(2) == 0) game.Restart();
        game.LogOut();
        ExpectHosts("after");

        void ExpectHosts(string when) => Assert.All(hosts, host => Assert.True(
            game.Children.Select(game.Read).Any(child => child.Who == host.Who && child.Crowns >= host.Crowns), $"{host} is missing {when} the visit: {Describe(game)}"));
    }

    /// <summary>A parent logs out. If the game does not warn, a new computer must find the progress of all children in the account.</summary>
    private void LogOut(HeadlessFamilyGame game)
    {
        var (account, leavesCopy) = (game.Login.CurrentUserId, random.Next(3) == 0);
        var parent = (game.Login.CurrentUser as ServiceUser)?.Name ?? "";
        var leaving = game.OwnProfiles.Where(child => !ended.Contains((account, child.IdInAccount))).Select(game.Read)
            .Where(child => child.Who.Length > 0).ToArray();
        var isWarned = game.LogOut(leavesCopy && game.OwnProfiles.Length > 0);
        story[^1] += $"is left by {parent}{(leavesCopy ? ", whose children stay" : "")}{(isWarned ? ", although not everything is uploaded" : "")}";
        if (isWarned || leaving.Length == 0 || game.Login.CurrentUserId == account) return;
        var all = ReadOnNewComputer(game.Kind, parent);
        Assert.All(leaving, child => Assert.Contains(all,
            found => found.Who == child.Who && found.Crowns >= Math.Min(child.Crowns, best.GetValueOrDefault(child.Who))));
    }

    private (string Who, int Crowns)[] ReadOnNewComputer(FamilyGameKind kind, string parent)
    {
        SetFault(FamilyFault.None);
        var home = Path.Combine(folder, $"new-{story.Count}");
        using var other = new HeadlessFamilyGame(backend, new NetworkHome(home), $"{home}-accounts", kind);
        other.LogIn(parent, isVisitor: true);
        RecordMembers(other);
        return [.. other.Children.Select(other.Read)];
    }

    private void RecordMembers(HeadlessFamilyGame game)
    {
        foreach (var child in game.Children.Where(child => child.IsConfirmed))
        {
            if (!members.TryGetValue((child.Account, child.IdInAccount), out var all)) members[(child.Account, child.IdInAccount)] = all = [];
            all.Add(game.Read(child).Who);
        }
    }

    /// <summary>
    /// The child is gone on purpose, also from the other games of the account, but not what that has never received. One of another parent's account comes
    /// back with it. A parent does not delete a child whose crowns are still unknown here.
    /// </summary>
    private void Delete(HeadlessFamilyGame game, IProfile child)
    {
        Synchronize(game, child);
        if (game.Services.Get<FamilyProfileEditor>().FindCrowns(child) is null) return;
        var (who, profile) = (game.Read(child).Who, (child.Account, child.IdInAccount));
        var (isForeign, isConfirmed) = (game.Services.Get<AccountOverview>().IsForeign(child), child.IsConfirmed);
        game.Delete(child);
        var isDeleted = !game.Children.Contains(child);
        story[^1] += $"deletes {child.Id}: {isDeleted}";
        // If only the response is lost, the next list removes the child.
        if (isForeign || (!isDeleted && fault != FamilyFault.LostResponses)) return;
        best.Remove(who);
        if (!isConfirmed) return;
        ended.Add(profile);
        var unsent = games.SelectMany(other => other.Children.Where(same => (same.Account, same.IdInAccount) == profile)
            .Where(same => other.Game.RunToEnd(() => other.Services.Get<ISyncProfileManager>().HasUnsentProgress(same))).Select(same => other.Read(same).Who));
        foreach (var member in members.GetValueOrDefault(profile, []).Except([.. unsent])) best.Remove(member);
    }

    /// <summary>As with a deletion, a parent does not reset a child whose crowns are still unknown here.</summary>
    private void BeginAgain(HeadlessFamilyGame game, IProfile child)
    {
        // The reset begins with this, too. It also deletes what arrives then.
        Synchronize(game, child);
        if (game.Services.Get<FamilyProfileEditor>().FindCrowns(child) is null) return;
        best.Remove(game.Read(child).Who);
        game.BeginAgain(child);
        ended.Add((child.Account, child.IdInAccount));
        story[^1] += $"resets {child.Id}";
    }

    private static void Synchronize(HeadlessFamilyGame game, IProfile child) =>
        game.Game.RunToEnd(() => game.Services.Get<ISyncProfileManager>().TrySynchronize(child));

    /// <summary>The power fails while the game changes the account or fetches its profiles.</summary>
    private void LosePower(HeadlessFamilyGame game, string parent, int frames)
    {
        var isLogout = game.Login.HasNamedAccount && random.Next(2) == 0;
        story[^1] += $"{(isLogout ? "is left by its parent" : $"is used by {parent}, who logs in")}, and loses power {frames} frames later";
        if (isLogout)
        {
            var account = ((ServiceUser)game.Login.CurrentUser!).Name;
            game.LosePowerDuring(game.Services.Get<LogoutMenu>().Open, frames, "logout");
            // A child who has joined the account just now is deleted with its profile, too.
            ReadOnNewComputer(game.Kind, account);
        }
        else Choose(game, () => game.LosePowerDuring(() => game.BeginLogin(parent), frames));
    }

    private static string Describe(HeadlessFamilyGame game) => game.Services.Get<AccountOverview>().Describe()
        + $" In the list: {string.Join(", ", game.Children.Select(child => $"{child.IdInAccount} of \"{child.Account}\" {child.Nickname} {game.Read(child)}"))}";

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
                    Assert.All(game.OwnProfiles.Select(child => game.Read(child).Who).Where(who => who.Length > 0),
                        who => Assert.True(chosen.Contains((who, game.Login.CurrentUserId)), $"Nobody has chosen the account of {parent} for {who}."));
                }
            }
        }
        Assert.All(best, child => Assert.True(found.GetValueOrDefault(child.Key) >= child.Value, $"{child.Key} had {child.Value} crowns, and has {found.GetValueOrDefault(child.Key)}."));
    }
}
