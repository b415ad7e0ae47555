using Pawnhollow.Family;
using Pawnhollow.Framework;
using Pawnhollow.Sync;

namespace Pawnhollow.Tests;

/// <summary>
/// Tim and Ida play at home without a parent's account. A visitor logs in for her own children and leaves Tim and Ida here, whatever happens
/// to her login.
/// </summary>
public sealed class VisitorTests : IDisposable
{
    private const string Visitor = "Anna Home";

    private readonly string folder = Directory.CreateTempSubdirectory("pawnhollow-").FullName;
    private readonly InMemoryFamilyBackend backend = new();

    public void Dispose()
    {
        backend.Dispose();
        Directory.Delete(folder, true);
    }

    [Theory]
    [InlineData("logs out")]
    [InlineData("logs out without a network")]
    [InlineData("forgets to log out")]
    [InlineData("deletes the account")]
    [InlineData("is followed by another visitor")]
    [InlineData("comes back")]
    public void Children_stay_at_home_when_visitor(string ending)
    {
        using (var other = Open("other"))
        {
            other.LogIn(Visitor);
            other.Earn(other.Children.Single(), 5, "Nora");
            other.FetchProfiles();
        }
        using var game = OpenHome();
        game.LogIn(Visitor, isVisitor: true);
        ExpectChildren(game, 7);
        Assert.Equal((5, Visitor), (game.Read(Find(game, "Nora")).Crowns, Find(game, "Nora").Account));
        game.Restart();
        game.Earn(Find(game, "Tim"), 2, "Tim");
        game.FetchProfiles();
        if (ending is "logs out without a network") backend.SetFault(FamilyFault.Down);
        if (ending is "forgets to log out" or "deletes the account") game.RevokeLogin();
        if (ending is "deletes the account") backend.Delete(Visitor);
        if (ending is "is followed by another visitor") game.LogIn("Mia Berg", isVisitor: true);
        if (ending is not ("forgets to log out" or "deletes the account")) game.LogOut();
        if (ending is "comes back") game.LogIn(Visitor, isVisitor: true);
        ExpectChildren(game, 9);
        game.Restart();
        backend.SetFault(FamilyFault.None);
        game.FetchProfiles();
        ExpectChildren(game, 9);

        game.LogIn("Eva Lind");
        ExpectChildren(game, 9);
        Assert.Equal(["Eva Lind", "Eva Lind"], new[] { "Tim", "Ida" }.Select(name => Find(game, name).Account));
        ExpectNobodyInAccountOfVisitor();
    }

    /// <summary>
    /// A visitor has taken the children of this house into her account by mistake, and leaves a copy at the logout. At her next login, she answers "Yes" or
    /// "No" to the same question.
    /// </summary>
    [Theory]
    [InlineData(false, false)]
    [InlineData(true, false)]
    [InlineData(true, true)]
    public void Children_taken_along_can_also_stay(bool isVisitor, bool hasOtherVisitor)
    {
        using var game = OpenHome();
        game.LogIn(Visitor);
        game.LogOut(leavesCopy: true);
        game.Game.RunOnMainThread(() => Assert.True(game.Services.Get<Players>().MustChoose()));
        game.Restart();
        ExpectChildren(game, 7);
        using var other = Open("other");
        other.LogIn(Visitor);
        other.Earn(other.Children.Single(child => other.Read(child).Who == "Tim"), 4, "Tim");
        other.FetchProfiles();
        if (hasOtherVisitor)
        {
            game.LogIn("Mia Berg", isVisitor: true);
            game.LogOut();
        }
        game.LogIn(Visitor, isVisitor: isVisitor);
        Assert.Equal(isVisitor ? [7, 11] : [11], game.Children.Select(game.Read).Where(child => child.Who == "Tim").Select(child => child.Crowns).Order());
        if (!isVisitor) return;
        game.LogOut();
        ExpectChildren(game, 7);
    }

    /// <summary>Tim plays with the free face at home, and Ida at her grandmother's. Their mother logs out there, and leaves a copy.</summary>
    [Fact]
    public void Game_separated_from_that_of_sibling_at_logout_reaches_account()
    {
        using var home = Open("home");
        using var other = Open("other");
        foreach (var game in new[] { home, other }) game.LogIn("Eva Lind");
        var tim = home.Children.Single();
        home.Earn(tim, 5, "Tim");
        other.Earn(other.Children.FindInAccount(tim.IdInAccount)!, 4, "Ida");
        home.FetchProfiles();
        other.LogOut(leavesCopy: true);
        home.FetchProfiles();
        Assert.Equal([("Ida", 4), ("Tim", 5)], home.Children.Select(home.Read).Where(child => child.Who.Length > 0).Order());
    }

    [Fact]
    public void Visitor_can_take_children_along_at_next_login()
    {
        using var game = OpenHome();
        game.LogIn(Visitor, isVisitor: true);
        game.LogOut();
        game.LogIn(Visitor);
        ExpectChildren(game, 7);
        Assert.All(game.Children, child => Assert.Equal(Visitor, child.Account));
    }

    /// <summary>The sibling has the default name and no save, like a placeholder. The visitor's account has a child.</summary>
    [Fact]
    public void Sibling_without_save_stays_when_visitor()
    {
        using (var other = Open("other")) other.LogIn(Visitor);
        using var game = Open("home");
        game.Earn(game.Children.Single(), 7, "Tim");
        game.AddChild();
        var sibling = game.Children.Last().Id;
        game.LogIn(Visitor, isVisitor: true);
        Assert.Equal(("", 3), (game.Read(game.Children.Get(sibling)!).Who, game.Children.Count));
    }

    /// <summary>A parent has added Max, who has not played yet. Nobody else is here.</summary>
    [Fact]
    public void TakeAlongQuestion_names_child_before_first_play()
    {
        using var game = Open("home");
        Assert.Empty(FindPlayers(game));
        game.Rename(game.Children.Single(), "Max");
        Assert.Equal(("Max", null), FindPlayers(game).Select(child => (child.Name, child.Crowns)).Single());
    }

    /// <summary>
    /// The visitor has logged out without a network, so no account is signed in when she logs in again. The anonymous one still has Tim.
    /// </summary>
    [Fact]
    public void Children_taken_along_later_are_not_doubled()
    {
        using var game = OpenHome();
        game.LogIn(Visitor, isVisitor: true);
        backend.SetFault(FamilyFault.Down);
        game.LogOut();
        backend.SetFault(FamilyFault.None);
        game.LogIn(Visitor);
        ExpectChildren(game, 7);
        game.LogOut();
        game.Restart();
        Assert.DoesNotContain(game.Children, child => game.Read(child).Who.Length > 0);
    }

    /// <summary>A parent has added another Tim to the anonymous account without waiting. His cousin Tim is in the account of the visitor.</summary>
    [Theory]
    [InlineData(FamilyFault.Down)]
    [InlineData(FamilyFault.LostResponses)]
    public void Cousins_of_same_name_keep_their_profiles(FamilyFault fault)
    {
        using (var other = Open("other"))
        {
            other.LogIn(Visitor);
            other.AddChild("Tim", "panda");
            other.Earn(other.Children.Single(child => child.Nickname == "Tim"), 5, "cousin");
            other.FetchProfiles();
        }
        using var game = Open("home");
        backend.SetFault(fault);
        game.AddWithoutWaiting("Tim");
        backend.SetFault(FamilyFault.None);
        game.Earn(game.Children.Single(child => child.Nickname == "Tim"), 7, "Tim");
        game.LogIn(Visitor);
        game.FetchProfiles();
        var tims = game.Children.Where(child => child.Nickname == "Tim").Select(game.Read);
        Assert.Equal([("Tim", 7), ("cousin", 5)], tims.OrderByDescending(tim => tim.Crowns));
    }

    /// <summary>A little sister who has never played could begin with the visitor's free face, and would leave with her.</summary>
    [Fact]
    public void Children_choose_no_free_profile_during_visit()
    {
        using (var other = Open("other"))
        {
            other.LogIn(Visitor);
            other.AddChild("Nora", "panda");
        }
        using var game = OpenHome();
        var players = game.Services.Get<Players>();
        Assert.Equal(2, players.All.Count);
        game.LogIn(Visitor, isVisitor: true);
        Assert.Equal(4, game.Children.Count);
        Assert.Equal(["", "Ida", "Tim"], players.All.Select(player => game.Read(player).Who).Order());
        game.LogOut();
        Assert.Equal(2, players.All.Count);
    }

    /// <summary>An answer counts for all later logins of the same visit to the menu. A question that was closed is asked again.</summary>
    [Theory]
    [InlineData("the game has begun", true, true)]
    [InlineData("the parent closes the question", false, false)]
    [InlineData("nobody has played", true, false)]
    public void TakeAlongQuestion_without_answer_takes_nobody_along(string why, bool goesOn, bool isVisitor)
    {
        using var game = why is "nobody has played" ? Open("home") : OpenHome();
        var question = new TakeAlongQuestion(game.Services.Get<LocalPlayers>());
        var asked = 0;
        game.Game.RunToEnd(game.Services.Get<LocalPlayers>().Refresh);
        for (var login = 0; login < 2; login++)
        {
            Assert.Equal((goesOn, isVisitor), (game.Game.RunToEnd(() => question.Ask(_ =>
            {
                asked++;
                return Task.FromResult<bool?>(why is "the game has begun" ? null : false);
            })), question.IsVisitor));
        }
        Assert.Equal(why switch { "the game has begun" => 1, "nobody has played" => 0, _ => 2 }, asked);
    }

    /// <summary>Tim has played in another game of this computer, with the same anonymous account. This game has no save of him.</summary>
    [Fact]
    public void TakeAlongQuestion_names_child_who_plays_another_game()
    {
        using var other = new HeadlessFamilyGame(backend, new NetworkHome(Path.Combine(folder, "other")), Path.Combine(folder, "home-accounts"),
            new FamilyGameKind("other"));
        other.Earn(other.Children.Single(), 7, "Tim");
        using var game = Open("home");
        foreach (var visitor in new[] { Visitor, "Mia Berg" })
        {
            Assert.Single(FindPlayers(game));
            game.LogIn(visitor, isVisitor: true);
        }
        other.Restart();
        Assert.Equal(("Tim", 7), other.Read(other.Children.Single(child => child.Account == other.Login.CurrentUserId)));
    }

    /// <summary>An earlier login has moved Tim into the account of the visitor, but its answer was lost.</summary>
    [Fact]
    public void Child_whom_account_of_visitor_lists_already_stays()
    {
        using var game = OpenHome();
        var token = game.Login.AuthorizationToken!.AccessToken;
        game.Game.RunToEnd(() => game.Services.Get<IFamilyService>().MigrateStubUser(game.Login.CurrentUserId, token, Visitor));
        game.LogIn(Visitor, isVisitor: true);
        game.FetchProfiles();
        game.LogOut();
        game.Restart();
        ExpectChildren(game, 7);
    }

    /// <summary>The same, but Tim has begun to play since. His save is being uploaded while the visitor logs in.</summary>
    [Fact]
    public void Upload_ends_when_visitor_logs_in()
    {
        for (var frames = 0; frames < 12; frames++)
        {
            using var game = Open($"home-{frames}");
            game.FetchProfiles();
            var (tim, token) = (game.Children.Single(), game.Login.AuthorizationToken!.AccessToken);
            game.Game.RunToEnd(() => game.Services.Get<IFamilyService>().MigrateStubUser(game.Login.CurrentUserId, token, Visitor));
            game.Earn(tim, 7, "Tim");
            var login = game.Game.Begin(() => game.BeginLogin(Visitor, isVisitor: true));
            game.Game.Step(frames);
            var upload = game.Game.Begin(() => game.Services.Get<ISyncProfileManager>().TrySynchronize(tim));
            game.Game.WaitForExternal(() => login.IsCompleted && upload.IsCompleted);
            Assert.Equal(("Tim", 7), game.Read(tim));
        }
        ExpectNobodyInAccountOfVisitor();
    }

    /// <summary>
    /// A visitor has logged in here before anyone played, which moved the first profile into her account. Emil plays with the copy on this computer
    /// until his mother logs in. When the visitor deletes her profile, he must stay.
    /// </summary>
    [Theory]
    [InlineData(FamilyFault.None)]
    [InlineData(FamilyFault.Down)]
    public void Child_who_waits_for_parent_does_not_join_account_of_visitor(FamilyFault duringVisit)
    {
        using var game = Open("home");
        using (var other = new HeadlessFamilyGame(backend, new NetworkHome(Path.Combine(folder, "other")), Path.Combine(folder, "home-accounts"),
            new FamilyGameKind("other")))
        {
            other.LogIn(Visitor);
            other.LogOut();
        }
        game.Earn(game.Children.Single(), 4, "Emil");
        game.Restart();
        backend.SetFault(FamilyFault.NoStorage);
        game.LogIn("Eva Lind");
        Assert.True(game.LogOut());
        backend.SetFault(FamilyFault.None);
        game.LogIn(Visitor);
        Assert.DoesNotContain(game.Children, child => game.Read(child).Who == "Emil");
        backend.SetFault(duringVisit);
        game.DeleteWithoutWaiting(game.Children.Single());
        if (duringVisit == FamilyFault.None) game.FinishPendingRequests();
        game.LogOut();
        backend.SetFault(FamilyFault.None);
        game.LogIn("Eva Lind");
        Assert.Equal(4, game.Read(Find(game, "Emil")).Crowns);
    }

    [Fact]
    public void Children_stay_when_power_fails_during_login_of_visitor()
    {
        var logins = 0;
        for (var frames = 0; frames < 16; frames++)
        {
            using var game = OpenHome($"home-{frames}");
            game.LosePowerDuring(() => game.BeginLogin(Visitor, isVisitor: true), frames);
            if (game.Login.HasNamedAccount) logins++;
            ExpectChildren(game, 7);
            game.FetchProfiles();
            game.LogOut();
            ExpectChildren(game, 7);
        }
        Assert.InRange(logins, 1, 15);
        ExpectNobodyInAccountOfVisitor();
    }

    /// <summary>The disk loses the profile list during the visit. Ida is in no account, so only her save tells of her.</summary>
    [Fact]
    public void Child_without_account_stays_when_profile_list_is_lost()
    {
        using var game = OpenHome();
        game.LogIn(Visitor, isVisitor: true);
        game.Game.Dispose();
        foreach (var file in Directory.GetFiles(Path.Combine(folder, "home", "game", "data"), "app.json*")) File.Delete(file);
        game.Restart();
        game.LogOut();
        game.Restart();
        ExpectChildren(game, 7);
    }

    /// <summary>The login of Eva has ended by itself, so Tim makes room for the children of the visitor. He waits for Eva.</summary>
    [Fact]
    public void Family_is_told_after_visit_that_children_wait_for_login()
    {
        using var game = Open("home");
        game.LogIn("Eva Lind");
        game.Earn(game.Children.Single(), 7, "Tim");
        game.RevokeLogin();
        game.Restart();
        game.LogIn(Visitor);
        var overview = game.Services.Get<AccountOverview>();
        Assert.Equal((false, true), (overview.HasLoginEnded, overview.HasArchivedForeign));
        Assert.Equal(["Eva Lind"], overview.HiddenProfiles.Select(family => family.Key));
        game.LogOut();
        Assert.True(overview.HasLoginEnded);
        Assert.Equal(("Tim", 7), game.Read(game.Children.First()));
        game.LogIn("Eva Lind");
        Assert.False(overview.HasArchivedForeign);
        game.LogOut();
        Assert.False(overview.HasLoginEnded);
    }

    /// <summary>Eva's login has ended in this game, but not in another one on the computer. A visitor declines Eva's account, and logs in to her own.</summary>
    [Fact]
    public void Child_is_back_after_visit_if_its_account_was_declined()
    {
        using var game = Open("home");
        game.LogIn("Eva Lind");
        game.Earn(game.Children.Single(), 7, "Tim");
        game.RevokeLogin();
        game.Restart();
        using var other = new HeadlessFamilyGame(backend, new NetworkHome(Path.Combine(folder, "other")), Path.Combine(folder, "home-accounts"),
            new FamilyGameKind("other"));
        other.LogIn("Eva Lind");
        var users = game.Game.RunToEnd(game.Services.Get<SharedKeystore>().GetUsers).Users;
        Assert.Contains(users, user => user.Uuid == "Eva Lind");
        game.Game.RunToEnd(() => game.Services.Get<SharedLoginMenu>()
            .Open(users, _ => Task.FromResult<bool?>(false), new TakeAlongQuestion(game.Services.Get<LocalPlayers>())));
        game.LogIn(Visitor);
        game.LogOut();
        Assert.Contains(game.Children, child => game.Read(child) == ("Tim", 7));
    }

    /// <summary>The server has lost the profiles of the anonymous account for a moment. Without the question, Tim would leave with the visitor.</summary>
    [Fact]
    public void TakeAlongQuestion_names_child_that_account_has_lost()
    {
        using var game = Open("home");
        game.Earn(game.Children.Single(), 7, "Tim");
        game.FetchProfiles();
        backend.SetFault(FamilyFault.NoChildren);
        game.FetchProfiles();
        backend.SetFault(FamilyFault.None);
        Assert.DoesNotContain(game.Children, child => game.Read(child).Who == "Tim");
        Assert.Equal(7, Assert.Single(FindPlayers(game)).Crowns);
        game.LogIn(Visitor, isVisitor: true);
        Assert.Equal(7, game.Read(Find(game, "Tim")).Crowns);
        ExpectNobodyInAccountOfVisitor();
    }

    /// <summary>
    /// Neither Tim nor the profile of the visitor was ever named, and both got the same face. It stays with the one that other computers show, but
    /// never with one that nobody has played: Tim would begin anew there.
    /// </summary>
    [Theory]
    [InlineData(5)]
    [InlineData(0)]
    public void Unnamed_child_shares_no_face_with_profile_of_visitor(int crownsOfVisitor)
    {
        using (var other = Open("other"))
        {
            other.LogIn(Visitor);
            other.ChooseAvatar(other.Children.Single(), "panda");
            if (crownsOfVisitor > 0) other.Earn(other.Children.Single(), crownsOfVisitor, "Nora");
            other.FetchProfiles();
        }
        using var game = OpenHome();
        game.ChooseAvatar(Find(game, "Tim"), "panda");
        var name = Find(game, "Tim").Nickname;
        game.LogIn(Visitor, isVisitor: true);
        Assert.Equal(crownsOfVisitor > 0 ? "Nora" : "Tim", game.Read(game.Children.Single(child => child.Family.EmoteId == "panda")).Who);
        Assert.Equal(game.Children.Count, game.Children.DistinctBy(child => (child.Nickname, child.Family.EmoteId)).Count());
        game.Restart();
        game.LogOut();
        Assert.Equal((name, "panda"), (Find(game, "Tim").Nickname, Find(game, "Tim").Family.EmoteId));
        game.Restart();
        ExpectChildren(game, 7);
    }

    /// <summary>
    /// Eva has logged out for the visitor, so nobody was here and no question came. Then Tim's little sister wants to play too. The visitor may
    /// have shown the game here first, or Eva may have left a friend of her children out of her account.
    /// </summary>
    [Theory]
    [InlineData(false, false)]
    [InlineData(true, false)]
    [InlineData(false, true)]
    public void New_child_may_stay_after_logout_for_visitor(bool wasVisitorFirst, bool isFriendHere)
    {
        using var game = Open("home");
        if (wasVisitorFirst)
        {
            game.LogIn(Visitor);
            game.LogOut();
        }
        game.LogIn("Eva Lind", isVisitor: isFriendHere);
        Assert.Equal(wasVisitorFirst || isFriendHere, game.Login.MayBeVisitor);
        game.LogOut();
        game.LogIn(Visitor);
        game.AddChild("Nora", "panda");
        Assert.True(game.Login.MayBeVisitor);
        Assert.Equal("Nora", game.Services.Get<Players>().All.Single().Nickname);
        // The play button must not start the free profile either.
        Assert.Equal("Nora", game.Game.RunToEnd(() => game.Services.Get<DefaultProfiles>().EnsureActiveProfile()).Nickname);
        IProfile ida = null!;
        game.Game.RunOnMainThread(() => ida = game.Services.Get<ProfileCreator>().AddBesideVisitor(new ProfileInput("Ida", 6, "panda")));
        game.Earn(ida, 3, "Ida");
        game.Restart();
        game.LogOut();
        game.LogIn("Eva Lind");
        Assert.Equal((3, "Eva Lind"), (game.Read(Find(game, "Ida")).Crowns, Find(game, "Ida").Account));
    }

    /// <summary>
    /// This game has created the anonymous account, and was never played. Tim plays another one, which uses that account too, and adds his sister.
    /// </summary>
    [Fact]
    public void TakeAlongQuestion_names_child_if_other_game_is_installed()
    {
        using var game = Open("home");
        Assert.Empty(FindPlayers(game));
        game.InstallOtherGame();
        Assert.Single(FindPlayers(game));
        using var other = new HeadlessFamilyGame(backend, new NetworkHome(Path.Combine(folder, "other")), Path.Combine(folder, "home-accounts"),
            new FamilyGameKind("other"));
        other.AddChild("Ida", "panda");
        Assert.Equal(2, FindPlayers(game).Count);
    }

    /// <summary>
    /// A parent gives a free profile the name of a new child, in place of adding one: the mother of the house that of the visitor's account, or the
    /// visitor that of the house.
    /// </summary>
    [Theory]
    [InlineData("NewProfile.Visitor.No", "Eva Lind")]
    [InlineData("NewProfile.Visitor.Yes", Visitor)]
    public void Named_free_profile_goes_to_its_family(string answer, string family)
    {
        using var game = Open("home");
        var isOfHouse = family == Visitor;
        if (isOfHouse) game.AddChild("Tim", "panda");
        else
        {
            game.LogIn("Eva Lind");
            game.LogOut();
        }
        game.LogIn(Visitor, isVisitor: isOfHouse);
        var free = game.Children.First(child => child.Nickname != "Tim");
        var change = game.Game.Begin(() => game.Services.Get<ProfileDialogs>().Change(free));
        game.Game.WaitForExternal(() => game.Game.Game.Input.Find("save") is not null);
        game.Game.Wait(1);
        for (var letter = 0; letter < free.Nickname.Length; letter++) game.Game.Press(Engine.Key.Backspace);
        game.Game.Game.Input.Type("Ida");
        game.Game.Wait(0.3);
        game.Game.Tap("save");
        game.Game.Wait(3);
        game.Game.Tap(answer);
        game.Game.WaitForExternal(() => change.IsCompleted);
        game.Earn(game.Children.Single(child => child.Nickname == "Ida"), 3, "Ida");
        game.LogOut();
        Assert.Equal(isOfHouse, game.Children.All(child => child.Nickname != "Ida"));
        game.LogIn(family);
        Assert.Equal(family, Find(game, "Ida").Account);
    }

    /// <summary>Returns the children whom the question before a login names.</summary>
    private static IReadOnlyList<ProfileListItem> FindPlayers(HeadlessFamilyGame game)
    {
        game.Game.RunToEnd(game.Services.Get<LocalPlayers>().Refresh);
        return game.Game.RunToEnd(game.Services.Get<LocalPlayers>().Find);
    }

    private static IProfile Find(HeadlessFamilyGame game, string name) => game.Children.Single(child => game.Read(child).Who == name);

    private static void ExpectChildren(HeadlessFamilyGame game, int crowns) =>
        Assert.Equal((crowns, 3), (game.Read(Find(game, "Tim")).Crowns, game.Read(Find(game, "Ida")).Crowns));

    private void ExpectNobodyInAccountOfVisitor()
    {
        using var other = Open("other");
        other.LogIn(Visitor);
        Assert.DoesNotContain(other.Children, child => other.Read(child).Who is "Tim" or "Ida");
    }

    /// <summary>Tim is in an anonymous account, and Ida is local.</summary>
    private HeadlessFamilyGame OpenHome(string name = "home")
    {
        var game = Open(name);
        game.Earn(game.Children.Single(), 7, "Tim");
        game.FetchProfiles();
        Assert.True(game.Login.CurrentUserIsStubUser && game.Children.Single().Account.Length > 0);
        backend.SetFault(FamilyFault.Down);
        game.AddLocalChild("Ida", 3);
        backend.SetFault(FamilyFault.None);
        return game;
    }

    private HeadlessFamilyGame Open(string name) =>
        new(backend, new NetworkHome(Path.Combine(folder, name)), Path.Combine(folder, name + "-accounts"), new FamilyGameKind("game"));
}
