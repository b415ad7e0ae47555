using Pawnhollow.Backend;
using Pawnhollow.Family;
using Pawnhollow.Framework;
using Pawnhollow.Sync;

namespace Pawnhollow.Tests;

/// <summary>The signed-in account changes only when an adult asks for it, and the profiles follow it.</summary>
public sealed class AccountChangeTests : IDisposable
{
    private readonly string folder = Directory.CreateTempSubdirectory("pawnhollow-").FullName;
    private readonly InMemoryFamilyBackend backend = new();

    public void Dispose()
    {
        backend.Dispose();
        Directory.Delete(folder, true);
    }

    /// <summary>Another game on this computer uses the account of Anna, and starts this one with a link to it.</summary>
    [Theory]
    [InlineData("was never signed in", true)]
    [InlineData("has played without an account", false)]
    [InlineData("is anonymous", false)]
    [InlineData("is signed in", false)]
    [InlineData("has a login that ended", false)]
    [InlineData("has logged out", false)]
    [InlineData("has deleted the account", false)]
    public void Deep_link_changes_account_only_where_none_is_in_use(string family, bool isFollowed)
    {
        using var other = Open("other");
        other.LogIn("Anna Home");
        if (family is "was never signed in" or "has played without an account") backend.SetFault(FamilyFault.Down);
        using var game = Open("game");
        if (family is "has played without an account") game.Earn(game.Children.Single(), 7, "Nora");
        if (family is not ("was never signed in" or "has played without an account" or "is anonymous")) game.LogIn("Eva Lind");
        if (family is "has a login that ended") game.RevokeLogin();
        if (family is "has deleted the account") backend.Delete("Eva Lind");
        if (family is "has logged out" or "has deleted the account")
        {
            // Without a network, no anonymous account can take the place of the old one.
            if (family is "has deleted the account") game.FetchProfiles();
            backend.SetFault(FamilyFault.Down);
            if (family is "has logged out") game.LogOut();
        }
        backend.SetFault(FamilyFault.None);
        game.Link = "pawnhollow://play?userId=Anna%20Home";
        game.Restart();
        Assert.Equal(isFollowed, game.Login.CurrentUserId == "Anna Home");
    }

    [Fact]
    public void AccountOverview_follows_profile_through_all_states()
    {
        backend.SetFault(FamilyFault.Down);
        using var game = Open("game");
        var child = game.Children.Single();
        game.Earn(child, 7, "Nora");
        ExpectState(ProfileState.Local);

        backend.SetFault(FamilyFault.None);
        game.LogIn("Eva Lind");
        child = game.Children.Single();
        ExpectState(ProfileState.Own);
        backend.SetFault(FamilyFault.NoChildren);
        game.FetchProfiles();
        ExpectState(ProfileState.Missing);
        backend.SetFault(FamilyFault.None);
        game.FetchProfiles();
        ExpectState(ProfileState.Own);

        game.RevokeLogin();
        game.Restart();
        ExpectState(ProfileState.Foreign);
        Assert.True(Overview().HasLoginEnded);
        game.LogIn("Anna Home");
        ExpectState(ProfileState.Archived);
        Assert.False(Overview().HasLoginEnded);
        Assert.Contains(game.Game.Lines, line => line.Message.Contains($"Account Anna Home. Profiles: {child.Id} Archived"));
        game.LogIn("Eva Lind");
        ExpectState(ProfileState.Own);

        backend.SetFault(FamilyFault.Down);
        game.AddWithoutWaiting("Tim");
        var tim = game.Children.Last();
        Assert.Equal($"Account Eva Lind. Profiles: {child.Id} Own, {tim.Id} Local", Overview().Describe());
        game.DeleteWithoutWaiting(child);
        Assert.Equal($"Account Eva Lind. Profiles: {tim.Id} Local, {child.Id} Deleting", Overview().Describe());

        AccountOverview Overview() => game.Services.Get<AccountOverview>();

        void ExpectState(ProfileState expected)
        {
            Assert.Equal(expected, Overview().StateOf(child));
            Assert.Contains($"{child.Id} {expected}", Overview().Describe());
        }
    }

    /// <summary>A parent has deleted the account, so the children must not be in another one the next day.</summary>
    [Fact]
    public void Children_of_deleted_account_wait_for_named_one()
    {
        using var game = Open("game");
        game.LogIn("Eva Lind");
        game.Earn(game.Children.Single(), 7, "Nora");
        backend.Delete("Eva Lind");
        game.RevokeLogin();
        for (var start = 0; start < 2; start++)
        {
            game.Restart();
            game.FetchProfiles();
            Assert.Equal((true, "", ("Nora", 7)), (game.Login.CurrentUserIsStubUser, game.Children.Single().Account, game.Read(game.Children.Single())));
        }
        game.LogIn("Anna Home");
        Assert.Equal(("Anna Home", ("Nora", 7)), (game.Children.Single().Account, game.Read(game.Children.Single())));
    }

    /// <summary>
    /// The parent has deleted the account on the web, logs out without a network although the game warns, and makes a new account. The visitor in
    /// between leaves the child here.
    /// </summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Child_comes_back_if_account_is_deleted_before_logout(bool hasVisitor)
    {
        using var game = Open("game");
        game.LogIn("Eva Lind");
        game.Earn(game.Children.Single(), 7, "Nora");
        backend.SetFault(FamilyFault.Down);
        Assert.True(game.LogOut());
        backend.SetFault(FamilyFault.None);
        game.Restart();
        Assert.DoesNotContain(game.Children, child => game.Read(child).Crowns == 7);
        backend.Delete("Eva Lind");
        game.Restart();
        Assert.Contains(game.Children, child => game.Read(child).Crowns == 7);
        if (hasVisitor)
        {
            game.LogIn("Anna Home", isVisitor: true);
            game.LogOut();
        }
        game.LogIn("Eva Berg");
        Assert.Contains(game.Children, child => (child.Account, game.Read(child)) == ("Eva Berg", ("Nora", 7)));
    }

    /// <summary>Nobody has started the game between the deletion and the new account, so the user name was never seen to be free.</summary>
    [Fact]
    public void Child_joins_new_account_of_same_user_name()
    {
        using var game = Open("game");
        game.LogIn("Eva Lind");
        game.Earn(game.Children.Single(), 7, "Nora");
        backend.SetFault(FamilyFault.Down);
        game.LogOut();
        backend.SetFault(FamilyFault.None);
        backend.Delete("Eva Lind");
        game.LogIn("Eva Lind#2");
        Assert.Contains(game.Children, child => (child.Account, game.Read(child)) == ("Eva Lind#2", ("Nora", 7)));
    }

    /// <summary>Before each login, the game has made a profile with which nobody has played.</summary>
    [Fact]
    public void Login_adds_no_unused_profile_to_account()
    {
        using var home = Open("home");
        home.Earn(home.Children.Single(), 7, "Nora");
        home.LogIn("Eva Lind");
        using var laptop = new HeadlessFamilyGame(backend, new NetworkHome(Path.Combine(folder, "laptop")), Path.Combine(folder, "other"), home.Kind);
        Assert.False(laptop.Services.Get<Players>().HasSave(laptop.Children.Single()));
        laptop.Game.RunToEnd(laptop.Services.Get<LocalPlayers>().Refresh);
        laptop.LogIn("Eva Lind");
        home.LogOut();
        home.Restart();
        home.Game.RunToEnd(home.Services.Get<LocalPlayers>().Refresh);
        home.LogIn("Eva Lind");
        foreach (var game in new[] { home, laptop })
        {
            game.FetchProfiles();
            Assert.Equal(("Nora", 7), game.Read(game.Children.Single()));
        }
    }

    /// <summary>The service reports that the account now has the child, but has not moved it there.</summary>
    [Fact]
    public void Child_joins_account_though_merge_did_nothing()
    {
        using var game = Open("game");
        game.Earn(game.Children.Single(), 7, "Nora");
        game.FetchProfiles();
        backend.SetFault(FamilyFault.NoMerge);
        game.LogIn("Eva Lind");
        backend.SetFault(FamilyFault.None);
        for (var day = 0; day < 2; day++)
        {
            Assert.Equal(("Nora", 7), game.Read(game.Children.Single()));
            game.TestTimeProvider.Advance(TimeSpan.FromDays(1));
            game.Restart();
        }
        Assert.Equal(("Eva Lind", ("Nora", 7)), (game.Children.Single().Account, game.Read(game.Children.Single())));
    }

    /// <summary>Nora has unsent crowns, in a profile that was in an anonymous account before she has played.</summary>
    [Fact]
    public void Unsent_crowns_survive_loss_of_profile_list()
    {
        using var game = Open("game");
        game.Game.RunToEnd(game.Services.Get<LocalPlayers>().Refresh);
        game.LogIn("Eva Lind");
        game.Earn(game.Children.Single(), 4, "Nora");
        game.FetchProfiles();
        backend.SetFault(FamilyFault.Down);
        var crowns = game.Earn(game.Children.Single(), 3, "Nora").Crowns;
        game.Game.Dispose();
        foreach (var file in Directory.GetFiles(Path.Combine(folder, "game", "game", "data"), "app.json*")) File.Delete(file);
        backend.SetFault(FamilyFault.None);
        game.Restart();
        Assert.Equal(("Nora", crowns), game.Read(game.Children.Single()));
    }

    /// <summary>A child has tapped its face, and the next list of the account lacks it.</summary>
    [Fact]
    public void Child_stays_while_its_game_is_loading()
    {
        using var game = Open("game");
        game.LogIn("Eva Lind");
        game.AddChild("Tim", "panda");
        var tim = game.Children.Last();
        game.Services.Get<ISyncProfileManager>().Starting = tim;
        backend.SetFault(FamilyFault.NoChildren);
        game.FetchProfiles();
        Assert.Equal(tim, game.Children.Single());
    }

    /// <summary>
    /// At the grandmother's, a mother has opened the page that deletes her account, and thought better of it. So Nora stays there after the logout.
    /// </summary>
    [Fact]
    public void Child_left_by_mistake_still_belongs_to_its_account()
    {
        using var home = Open("home");
        home.LogIn("Eva Lind");
        home.Earn(home.Children.Single(), 7, "Nora");
        home.FetchProfiles();
        using var other = Open("other");
        for (var visit = 0; visit < 2; visit++)
        {
            other.LogIn("Eva Lind", isVisitor: true);
            Assert.Contains(other.Children, child => (child.Account, other.Read(child)) == ("Eva Lind", ("Nora", 7)));
            other.Services.Get<FamilyLoginAccessController>().ExpectDeletion();
            other.LogOut();
        }
        other.Game.RunToEnd(() => other.Services.Get<FamilyProfileEditor>().Delete(other.Children.Single(child => other.Read(child).Who == "Nora")));
        other.LogIn("Eva Lind", isVisitor: true);
        home.FetchProfiles();
        foreach (var game in new[] { home, other }) Assert.Contains(game.Children, child => game.Read(child) == ("Nora", 7));
    }

    /// <summary>The mother has said that her account is deleted, but has kept it.</summary>
    [Fact]
    public void Child_of_kept_account_can_get_another_name()
    {
        using var game = Open("game");
        game.LogIn("Eva Lind");
        game.Earn(game.Children.Single(), 7, "Nora");
        game.Services.Get<FamilyLoginAccessController>().ExpectDeletion();
        game.LogOut();
        game.LogIn("Eva Lind");
        game.Rename(game.Children.Single(child => game.Read(child).Who == "Nora"), "Nora");
        game.FetchProfiles();
        Assert.Equal(("Nora", 7), game.Read(game.Children.Single(child => child.Nickname == "Nora")));
    }

    /// <summary>The laptop had 2 of the 5 crowns when Tim began again at home. Later he finds 3 more there, without a network.</summary>
    [Fact]
    public void Crowns_found_after_reset_survive_on_older_save()
    {
        using var home = Open("home");
        using var laptop = Open("laptop");
        home.LogIn("Eva Lind");
        home.AddChild("Tim", "panda");
        home.Earn(Tim(home), 2, "Tim");
        home.FetchProfiles();
        laptop.LogIn("Eva Lind");
        home.Earn(Tim(home), 3, "Tim");
        home.BeginAgain(Tim(home));
        home.Earn(Tim(home), 1, "Tim");
        home.FetchProfiles();
        laptop.Game.TestTimeProvider.Advance(TimeSpan.FromDays(7));
        laptop.Earn(Tim(laptop), 3, "Tim");
        foreach (var game in new[] { laptop, home }) game.FetchProfiles();
        Assert.All([laptop, home], game => Assert.Equal(5, game.Read(Tim(game)).Crowns));
    }

    /// <summary>A child has pressed play because the server was slow. Then the children of the account arrive.</summary>
    [Fact]
    public void Placeholder_stays_while_its_game_is_loading()
    {
        using var game = Open("game");
        game.LogIn("Eva Lind");
        IProfile placeholder = null!;
        game.Game.RunOnMainThread(() => placeholder = game.Services.Get<DefaultProfiles>().AddPlaceholder());
        game.Services.Get<ISyncProfileManager>().Starting = placeholder;
        game.FetchProfiles();
        Assert.Contains(placeholder, game.Children);
    }

    /// <summary>Tim is the only child of the account, and has not played yet. His sister may sit at the new laptop.</summary>
    [Fact]
    public void New_laptop_does_not_take_player_for_only_child()
    {
        using var game = Open("game");
        game.LogIn("Eva Lind");
        game.Rename(game.Children.Single(), "Tim");
        using var laptop = Open("laptop");
        laptop.Game.RunToEnd(laptop.Services.Get<LocalPlayers>().Refresh);
        laptop.LogIn("Eva Lind");
        Assert.Equal("Tim", laptop.Children.Single().Nickname);
        laptop.Game.RunOnMainThread(() => Assert.True(laptop.Services.Get<Players>().MustChoose()));
    }

    /// <summary>For a moment after the login, the account does not list the child that has just moved there.</summary>
    [Fact]
    public void Child_is_there_once_if_first_list_is_late()
    {
        using var game = Open("game");
        game.Earn(game.Children.Single(), 7, "Nora");
        game.FetchProfiles();
        backend.SetFault(FamilyFault.NoChildren);
        game.LogIn("Eva Lind");
        backend.SetFault(FamilyFault.None);
        game.LogOut();
        game.LogIn("Eva Lind");
        Assert.Equal(("Nora", 7), game.Read(game.Children.Single()));
    }

    /// <summary>The parent has added Tim without a network, and then deleted the account.</summary>
    [Fact]
    public void Pending_child_of_deleted_account_waits_for_named_one()
    {
        using var game = OpenWithPendingChild();
        game.FetchProfiles();
        Assert.Equal((true, ""), (game.Login.CurrentUserIsStubUser, game.Children.Single(child => child.Nickname == "Tim").Account));
        game.LogIn("Anna Home");
        game.FinishPendingRequests();
        Assert.Contains(game.Children, child => child.Nickname == "Tim" && child.Account == "Anna Home");
    }

    /// <summary>The new account of the same parent can't take Tim in before the parent logs out.</summary>
    [Fact]
    public void Pending_child_of_deleted_account_does_not_join_next_family()
    {
        using var game = OpenWithPendingChild();
        var login = game.Game.Begin(() => game.BeginLogin("Eva Berg"));
        game.Game.WaitForExternal(() => game.Login.HasNamedAccount);
        backend.SetFault(FamilyFault.Down);
        game.Game.WaitForExternal(() => login.IsCompleted);
        game.LogOut();
        backend.SetFault(FamilyFault.None);
        game.LogIn("Anna Home");
        game.FinishPendingRequests();
        Assert.DoesNotContain(game.Children, child => child.Nickname == "Tim");
        game.LogIn("Eva Berg");
        game.FinishPendingRequests();
        Assert.Contains(game.Children, child => child.Nickname == "Tim");
    }

    [Fact]
    public void Pending_child_can_be_deleted_after_end_of_account()
    {
        using var game = Open("game");
        backend.SetFault(FamilyFault.Down);
        game.AddWithoutWaiting("Tim");
        backend.SetFault(FamilyFault.None);
        game.RevokeLogin();
        game.Game.RunToEnd(() => Assert.ThrowsAsync<LoginAccessException>(() => game.Login.RefreshToken()));
        Assert.False(game.Login.LoggedIn);
        game.Delete(game.Children.Single(child => child.Nickname == "Tim"));
        Assert.DoesNotContain(game.Children, child => child.Nickname == "Tim");
    }

    /// <summary>
    /// Two games share an anonymous account. The parent logs in through the other one, which merges that account into the parent's, and perhaps logs
    /// out again. Or the answer to the merge gets lost, so the other game does not know about it either.
    /// </summary>
    [Theory]
    [InlineData(false, FamilyFault.None)]
    [InlineData(true, FamilyFault.None)]
    [InlineData(false, FamilyFault.LostResponses)]
    public void Children_of_merged_account_are_not_added_twice(bool hasLoggedOut, FamilyFault fault)
    {
        using var other = Open("other");
        using var game = Open("game");
        game.InstallOtherGame();
        game.Earn(game.Children.Single(), 7, "Nora");
        backend.SetFault(fault);
        other.LogIn("Eva Lind");
        backend.SetFault(FamilyFault.None);
        if (hasLoggedOut) other.LogOut();
        for (var start = 0; start < 2; start++)
        {
            game.Restart();
            game.FetchProfiles();
            Assert.Equal((true, "", ("Nora", 7)), (game.Login.CurrentUserIsStubUser, game.Children.Single().Account, game.Read(game.Children.Single())));
            other.LogOut();
        }
        game.LogIn("Eva Lind");
        Assert.Equal(("Eva Lind", ("Nora", 7)), (game.Children.Single().Account, game.Read(game.Children.Single())));
    }

    /// <summary>
    /// Nora has played while the server failed, so the account does not have her yet. Another family that logs in on this computer must not
    /// get her.
    /// </summary>
    [Theory]
    [InlineData("logs out without a network")]
    [InlineData("has a login that is refused")]
    [InlineData("has a login that is lost")]
    [InlineData("is replaced without a logout")]
    public void Child_without_account_stays_with_its_family(string eva)
    {
        using var game = Open("game");
        game.LogIn("Eva Lind");
        backend.SetFault(FamilyFault.Down);
        game.AddLocalChild("Nora", 7);
        if (eva is "logs out without a network") game.LogOut();
        if (eva is "has a login that is refused") game.RevokeLogin();
        // Simulate a restore from a backup, which contains the profiles but not the login.
        if (eva is "has a login that is lost") game.Game.RunOnMainThread(game.Services.Get<LoginStore>().Clear);
        backend.SetFault(FamilyFault.None);
        if (eva is not "is replaced without a logout") game.Restart();
        game.LogIn("Anna Home");
        Assert.DoesNotContain(game.Children, child => game.Read(child).Who == "Nora");
        game.Restart();
        game.LogIn("Eva Lind");
        Assert.Single(game.OwnProfiles, child => game.Read(child) == ("Nora", 7));
        game.LogIn("Anna Home");
        Assert.DoesNotContain(game.Children, child => game.Read(child).Who == "Nora");
    }

    /// <summary>Anna logs in while local profiles are moving into the account of Eva.</summary>
    [Theory]
    [InlineData(4)]
    [InlineData(7)]
    [InlineData(16)]
    public void Migration_ends_when_another_parent_logs_in(int frames)
    {
        using var game = Open("game");
        game.LogIn("Eva Lind");
        backend.SetFault(FamilyFault.Down);
        string[] names = ["Nora", "Tim", "Ida"];
        foreach (var name in names) game.AddLocalChild(name, 7);
        backend.SetFault(FamilyFault.None);
        game.FetchProfiles(() =>
        {
            game.Game.Step(frames);
            game.LogIn("Anna Home");
        });
        game.FetchProfiles();
        Assert.All(game.Children, child => Assert.Equal("", game.Read(child).Who));
        game.LogIn("Eva Lind");
        Assert.Equal(names.Order(), game.OwnProfiles.Select(child => game.Read(child).Who).Where(who => who.Length > 0).Order());
    }

    /// <summary>The account does not list Nora, because she is still local. That must not count as a deletion.</summary>
    [Theory]
    [InlineData(2)]
    [InlineData(3)]
    [InlineData(4)]
    public void Sync_during_login_keeps_child_without_account(int frames)
    {
        using var game = Open("game");
        game.LogIn("Eva Lind");
        backend.SetFault(FamilyFault.Down);
        game.AddLocalChild("Nora", 7);
        game.RevokeLogin();
        backend.SetFault(FamilyFault.None);
        game.Restart();
        var login = game.Game.Begin(() => game.BeginLogin("Eva Lind"));
        game.Game.Step(frames);
        game.Game.RunToEnd(game.Services.Get<ISyncProfileManager>().TrySynchronizeAll);
        game.Game.WaitForExternal(() => login.IsCompleted);
        game.FetchProfiles();
        Assert.Single(game.OwnProfiles, child => game.Read(child) == ("Nora", 7));
    }

    /// <summary>Only this computer has the progress of Nora, so a parent who logs out without a network must know that it stays here.</summary>
    [Fact]
    public void Logout_tells_that_local_progress_is_not_safe()
    {
        using var game = Open("game");
        game.LogIn("Eva Lind");
        backend.SetFault(FamilyFault.Down);
        game.AddLocalChild("Nora", 7);
        _ = game.Game.Begin(game.Services.Get<LogoutMenu>().Open);
        game.Game.WaitForExternal(() => game.Game.Game.Input.Find("logout") is not null);
        game.Game.Wait(1);
        game.Game.Tap("logout");
        game.Game.WaitForExternal(() => game.Game.Game.Input.Find("Pebblecap.Login.LogoutAnyways") is not null);
        Assert.Contains(game.Services.Get<Screens>().Open, sheet => sheet is Question { Title: "Pebblecap.Login.ForceLogoutTitle" });
    }

    /// <summary>The account still has Nora, so her crowns must not count as safe.</summary>
    [Fact]
    public void Logout_tells_that_storage_refuses_progress()
    {
        using var game = Open("game");
        game.LogIn("Eva Lind");
        backend.SetFault(FamilyFault.Refusal);
        game.Earn(game.Children.Single(), 7, "Nora");
        Assert.True(game.LogOut());
    }

    /// <summary>The account has one child less and another one more than this computer knows, so the number is the same.</summary>
    [Fact]
    public void Logout_does_not_warn_if_children_changed_elsewhere()
    {
        using var home = Open("home");
        using var laptop = Open("laptop");
        home.LogIn("Eva Lind");
        home.AddChild("Tim", "panda");
        home.Earn(home.Children.Single(child => child.Nickname == "Tim"), 7, "Tim");
        home.FetchProfiles();
        laptop.LogIn("Eva Lind");
        home.Delete(home.Children.Single(child => child.Nickname == "Tim"));
        home.AddChild("Ida", "robot");
        Assert.False(laptop.LogOut());
    }

    /// <summary>The server ends the login after the parent has seen the button. Then the launch may sign in an anonymous account.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Logout_after_ended_login_asks_and_hides_children(bool isAnonymous)
    {
        using var game = Open("game");
        game.LogIn("Eva Lind");
        game.Earn(game.Children.Single(), 7, "Nora");
        game.RevokeLogin();
        Assert.Throws<LoginAccessException>(() => game.Game.RunToEnd(() => game.Login.RefreshToken()));
        if (isAnonymous) game.Game.RunToEnd(() => game.Services.Get<AnonymousAccount>().Ensure());
        var logout = game.Game.Begin(game.Services.Get<LogoutMenu>().Open);
        game.Game.Wait(1);
        Assert.Single(game.Children);
        game.Game.Tap("logout");
        game.Game.WaitForExternal(() => logout.IsCompleted);
        Assert.Empty(game.Children);
        game.LogIn("Eva Lind");
        Assert.Single(game.OwnProfiles, child => game.Read(child) == ("Nora", 7));
    }

    /// <summary>Without a network, the server does not end the login either.</summary>
    [Fact]
    public void Logout_on_full_disk_is_not_undone_by_restart()
    {
        using var game = Open("game");
        game.LogIn("Eva Lind");
        game.Save();
        backend.SetFault(FamilyFault.Down);
        // A folder in place of the temporary file makes writing fail, like a full disk.
        foreach (var secret in Directory.GetFiles(Path.Combine(folder, "game", "game", "secrets"))) Directory.CreateDirectory(secret + ".new");
        game.LogOut();
        game.Restart();
        Assert.False(game.Login.LoggedIn);
    }

    /// <summary>
    /// Another game merges the anonymous account into the parent's. The parent deletes Tim here before that, without a network, or after it. Only if he
    /// has played on elsewhere before she logs in here, he stays.
    /// </summary>
    [Theory]
    [InlineData(false, false)]
    [InlineData(true, false)]
    [InlineData(true, true)]
    public void Deleted_child_is_gone_in_merged_account(bool isMergedBefore, bool playsOn)
    {
        using var other = Open("other");
        using var game = Open("game");
        game.AddChild("Tim", "panda");
        if (isMergedBefore)
        {
            other.LogIn("Eva Lind");
            game.Restart();
            game.Game.RunToEnd(() => game.Services.Get<FamilyProfileEditor>().Delete(FindTim()));
        }
        else
        {
            backend.SetFault(FamilyFault.Down);
            game.DeleteWithoutWaiting(FindTim());
            backend.SetFault(FamilyFault.None);
            other.LogIn("Eva Lind");
        }
        Assert.Contains(other.Children, child => child.Nickname == "Tim");
        using var laptop = Open("laptop");
        if (playsOn)
        {
            laptop.LogIn("Eva Lind");
            laptop.Earn(Tim(laptop), 5, "Tim");
            laptop.FetchProfiles();
        }
        game.Restart();
        game.LogIn("Eva Lind");
        game.FinishPendingRequests();
        other.FetchProfiles();
        foreach (var one in new[] { game, other }) Assert.Equal(playsOn, one.Children.Any(child => child.Nickname == "Tim"));
        Assert.Equal(playsOn, game.Services.Get<Screens>().Notices.Has("late-delete", "Eva Lind"));

        IProfile FindTim() => game.Children.Single(child => child.Nickname == "Tim");
    }

    /// <summary>
    /// A virus scanner holds the file of the login during one start, so the game uses another anonymous account on that day. A second game may
    /// merge that one into the account of a parent.
    /// </summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Locked_login_at_one_start_costs_no_progress(bool isMerged)
    {
        using var game = Open("game");
        game.Earn(game.Children.Single(), 7, "Nora");
        game.FetchProfiles();
        game.TestTimeProvider.Advance(TimeSpan.FromDays(1));
        game.RestartWithLockedLogin();
        game.Earn(game.Children.Single(), 5, "Nora");
        game.FetchProfiles();
        if (isMerged)
        {
            using var other = Open("other");
            other.LogIn("Eva Lind");
        }
        game.Restart();
        game.LogIn("Eva Lind");
        Assert.Single(game.Children, child => game.Read(child) == ("Nora", 12));
    }

    /// <summary>The children have moved into the account of Eva, but the response was lost. The next attempt fails before they move.</summary>
    [Fact]
    public void Second_failed_login_does_not_duplicate_children()
    {
        using var game = Open("game");
        game.Earn(game.Children.Single(), 7, "Nora");
        game.FetchProfiles();
        backend.SetFault(FamilyFault.LostResponses);
        game.LogIn("Eva Lind");
        backend.SetFault(FamilyFault.None);
        game.Restart();
        backend.Migrating = () => backend.SetFault(FamilyFault.Down);
        game.LogIn("Eva Lind");
        backend.Migrating = null;
        backend.SetFault(FamilyFault.None);
        game.Restart();
        game.LogIn("Eva Lind");
        Assert.Single(game.Children, child => game.Read(child) == ("Nora", 7));
    }

    /// <summary>
    /// Eva deletes Tim on a laptop without a network, and does not wait. If the laptop stays closed for longer, he may have played on at home.
    /// </summary>
    [Theory]
    [InlineData(23, true)]
    [InlineData(25, false)]
    public void Deletion_is_dropped_if_not_sent_within_day(int hours, bool isDeleted)
    {
        using var laptop = Open("laptop");
        laptop.LogIn("Eva Lind");
        laptop.AddChild("Tim", "panda");
        backend.SetFault(FamilyFault.Down);
        laptop.DeleteWithoutWaiting(laptop.Children.Single(child => child.Nickname == "Tim"));
        laptop.TestTimeProvider.Advance(TimeSpan.FromHours(hours));
        laptop.Restart();
        ExpectTim();
        backend.SetFault(FamilyFault.None);
        laptop.Restart();
        laptop.FinishPendingRequests();
        ExpectTim();

        void ExpectTim()
        {
            Assert.Equal(isDeleted ? 0 : 1, laptop.Children.Count(child => child.Nickname == "Tim"));
            Assert.Equal(!isDeleted, laptop.Services.Get<Screens>().Notices.Has("late-delete", "Eva Lind"));
        }
    }

    /// <summary>
    /// Tim begins again on the laptop, with or without a network. He plays on at home, where the game does not know that yet, on the same day or
    /// later.
    /// </summary>
    [Theory]
    [InlineData(FamilyFault.Down, 0, 0)]
    [InlineData(FamilyFault.Down, 1, 60)]
    [InlineData(FamilyFault.None, 0, 0)]
    [InlineData(FamilyFault.None, 1, 60)]
    public void Reset_deletes_only_progress_of_its_day(FamilyFault fault, int days, int crowns)
    {
        using var home = Open("home");
        using var laptop = Open("laptop");
        home.LogIn("Eva Lind");
        home.AddChild("Tim", "panda");
        home.Earn(Tim(home), 10, "Tim");
        home.FetchProfiles();
        laptop.LogIn("Eva Lind");
        backend.SetFault(fault);
        laptop.BeginAgain(Tim(laptop));
        backend.SetFault(FamilyFault.None);
        home.TestTimeProvider.Advance(TimeSpan.FromDays(days));
        home.Earn(Tim(home), 50, "Tim");
        laptop.Restart();
        home.FetchProfiles();
        laptop.FetchProfiles();
        Assert.All([laptop, home], game => Assert.Equal(crowns, game.Read(Tim(game)).Crowns));
        Assert.Equal(crowns > 0, laptop.Services.Get<Screens>().Notices.Has("late-reset", "Eva Lind"));
    }

    /// <summary>
    /// The family changes to a new account, in which Tim has the crowns that he once found on the laptop. The laptop is for his sister, who begins again.
    /// </summary>
    [Fact]
    public void Reset_before_new_account_deletes_nothing_there()
    {
        using var home = Open("home");
        using var laptop = Open("laptop");
        home.LogIn("Eva Lind");
        home.AddChild("Tim", "panda");
        laptop.LogIn("Eva Lind");
        laptop.Earn(Tim(laptop), 6, "Tim");
        foreach (var game in new[] { laptop, home }) game.FetchProfiles();
        home.LogOut(leavesCopy: true);
        laptop.Earn(Tim(laptop), 1, "Tim");
        laptop.LogOut(leavesCopy: true);
        home.LogIn("Mia Berg");
        laptop.BeginAgain(Tim(laptop));
        laptop.Earn(Tim(laptop), 1, "Ida");
        laptop.LogIn("Mia Berg");
        foreach (var game in new[] { home, laptop, home }) game.FetchProfiles();
        Assert.Contains(home.Children, child => home.Read(child) == ("Tim", 6));
    }

    /// <summary>
    /// Tim has begun again at home, and plays there for a week. Then a crown is found on a laptop that does not know that yet, perhaps by a sibling.
    /// </summary>
    [Fact]
    public void Reset_keeps_game_that_is_played_elsewhere()
    {
        using var home = Open("home");
        using var laptop = Open("laptop");
        home.LogIn("Eva Lind");
        home.AddChild("Tim", "panda");
        home.Earn(Tim(home), 10, "Tim");
        home.FetchProfiles();
        laptop.LogIn("Eva Lind");
        home.BeginAgain(Tim(home));
        home.Earn(Tim(home), 3, "Tim");
        home.FetchProfiles();
        laptop.TestTimeProvider.Advance(TimeSpan.FromDays(7));
        laptop.Earn(Tim(laptop), 1, "Tim");
        laptop.FetchProfiles();
        home.FetchProfiles();
        foreach (var game in new[] { home, laptop })
            Assert.Equal([3, 11], game.Children.Select(game.Read).Where(child => child.Who == "Tim").Select(child => child.Crowns).Order());
    }

    /// <summary>Tim has begun on a laptop whose clock is two days ahead. Both computers have his save when he begins again at home.</summary>
    [Fact]
    public void Reset_succeeds_if_clock_of_other_device_is_ahead()
    {
        using var home = Open("home");
        using var laptop = Open("laptop");
        laptop.TestTimeProvider.Advance(TimeSpan.FromDays(2));
        laptop.LogIn("Eva Lind");
        laptop.AddChild("Tim", "panda");
        laptop.Earn(Tim(laptop), 10, "Tim");
        laptop.FetchProfiles();
        home.LogIn("Eva Lind");
        home.BeginAgain(Tim(home));
        foreach (var game in new[] { home, laptop, home }) game.FetchProfiles();
        Assert.All([laptop, home], game => Assert.Equal(0, game.Read(Tim(game)).Crowns));
    }

    /// <summary>A parent who is told that Tim could not be deleted lets him play on, and his new crowns would be lost.</summary>
    [Fact]
    public void Deletion_succeeds_although_first_answer_is_lost()
    {
        using var game = Open("game");
        game.LogIn("Eva Lind");
        game.AddChild("Tim", "panda");
        var tim = game.Children.Single(child => child.Nickname == "Tim");
        backend.SetFault(FamilyFault.LostResponses);
        game.Game.RunToEnd(() => game.Services.Get<FamilyProfileEditor>().Delete(tim));
        Assert.DoesNotContain(tim, game.Children);
    }

    /// <summary>The deletion of Tim is sent when a parent logs in, and the power fails a moment later.</summary>
    [Fact]
    public void Deleted_child_is_gone_after_power_loss()
    {
        using var other = Open("other");
        using var game = Open("game");
        game.AddLocalChild("Tim", 3);
        var tim = game.Children.Last();
        game.Rename(tim, "Tim");
        game.FetchProfiles();
        backend.SetFault(FamilyFault.Down);
        game.DeleteWithoutWaiting(tim);
        backend.SetFault(FamilyFault.None);
        other.LogIn("Eva Lind");
        game.LosePowerDuring(() => game.BeginLogin("Eva Lind"), frames: 20);
        game.LogIn("Eva Lind");
        Assert.DoesNotContain(tim, game.Children);
    }

    /// <summary>The login of the anonymous account is lost too, for example after a restore from a backup.</summary>
    [Fact]
    public void Children_of_merged_account_wait_without_stored_login()
    {
        using var other = Open("other");
        other.InstallOtherGame();
        using (var before = Open("game")) before.Earn(before.Children.Single(), 7, "Nora");
        other.LogIn("Eva Lind");
        Directory.Delete(Path.Combine(folder, "game", "game", "secrets"), true);
        using var game = Open("game");
        Assert.Equal((true, ""), (game.Login.CurrentUserIsStubUser, game.Children.Single().Account));
        game.LogIn("Eva Lind");
        Assert.Equal(("Eva Lind", ("Nora", 7)), (game.Children.Single().Account, game.Read(game.Children.Single())));
    }

    /// <summary>Opens a game in which Eva has added Tim without a network, and then deleted her account.</summary>
    private HeadlessFamilyGame OpenWithPendingChild()
    {
        var game = Open("game");
        game.LogIn("Eva Lind");
        backend.SetFault(FamilyFault.Down);
        game.AddWithoutWaiting("Tim");
        backend.SetFault(FamilyFault.None);
        backend.Delete("Eva Lind");
        game.RevokeLogin();
        game.Restart();
        return game;
    }

    private static IProfile Tim(HeadlessFamilyGame game) => game.Children.Single(child => child.Nickname == "Tim");

    private HeadlessFamilyGame Open(string name) =>
        new(backend, new NetworkHome(Path.Combine(folder, name)), Path.Combine(folder, "accounts"), new FamilyGameKind("game"));
}
