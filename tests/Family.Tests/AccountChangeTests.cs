using Pawnhollow.Core;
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
        ExpectState(ProfileState.Own);

        game.RevokeLogin();
        game.Restart();
        ExpectState(ProfileState.Foreign);
        game.Delete(child);
        ExpectState(ProfileState.Archived);
        game.LogIn("Eva Lind");
        ExpectState(ProfileState.Own);

        game.AddChild("Tim", "panda");
        using var laptop = Open("laptop");
        laptop.LogIn("Eva Lind");
        laptop.Delete(laptop.Children.Single(other => other.IdInAccount == child.IdInAccount));
        game.FetchProfiles();
        ExpectState(ProfileState.Missing);

        AccountOverview Overview() => game.Services.Get<AccountOverview>();

        void ExpectState(ProfileState expected)
        {
            Assert.Equal(expected, Overview().StateOf(child));
            Assert.Contains($"{child.Id} {expected}", Overview().Describe());
        }
    }

    /// <summary>Nora has unsent crowns, in a profile that was in an anonymous account before she has played.</summary>
    [Fact]
    public void Unsent_crowns_survive_loss_of_profile_list()
    {
        using var game = Open("game");
        game.LogIn("Eva Lind");
        game.Earn(game.Children.Single(), 4, "Nora");
        game.FetchProfiles();
        backend.SetFault(FamilyFault.Down);
        var crowns = game.Earn(game.Children.Single(), 3, "Nora").Crowns;
        game.Game.Dispose();
        foreach (var file in Directory.GetFiles(Path.Combine(folder, "game", "game", "data"), "app.json*")) File.Delete(file);
        backend.SetFault(FamilyFault.None);
        game.Restart();
        Assert.Contains(("Nora", crowns), game.Children.Select(game.Read));
    }

    /// <summary>Tim has tapped his face on the laptop, and the next list of the account lacks him.</summary>
    [Fact]
    public void Child_stays_while_its_game_is_loading()
    {
        using var home = Open("home");
        using var laptop = Open("laptop");
        home.LogIn("Eva Lind");
        home.AddChild("Nora", "fox");
        home.AddChild("Tim", "panda");
        laptop.LogIn("Eva Lind");
        home.Delete(home.Children.Single(child => child.Nickname == "Tim"));
        var tim = laptop.Children.Single(child => child.Nickname == "Tim");
        var isLoading = true;
        _ = laptop.Game.Begin(() => laptop.Services.Get<ISyncProfileManager>().KeepDuring(tim, async () => await Until(() => !isLoading)));
        laptop.FetchProfiles();
        Assert.Contains(tim, laptop.Children);
        isLoading = false;
        laptop.Game.Step(2);
        laptop.FetchProfiles();
        Assert.DoesNotContain(tim, laptop.Children);
    }

    /// <summary>A child has pressed play because the server was slow. Then the children of the account arrive.</summary>
    [Fact]
    public void Placeholder_stays_while_its_game_is_loading()
    {
        using var game = Open("game");
        game.LogIn("Eva Lind");
        game.AddChild("Tim", "panda");
        IProfile placeholder = null!;
        game.Game.RunOnMainThread(() => placeholder = game.Services.Get<DefaultProfiles>().Create());
        _ = game.Game.Begin(() => game.Services.Get<ISyncProfileManager>().KeepDuring(placeholder, async () => await Until(() => false)));
        game.Game.RunOnMainThread(() => game.Children.Add(placeholder));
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
        game.FetchProfiles();
        using var laptop = Open("laptop");
        laptop.LogIn("Eva Lind");
        Assert.Equal("Tim", laptop.Children.Single().Nickname);
        laptop.Game.RunOnMainThread(() => Assert.True(laptop.Services.Get<Players>().MustChoose()));
    }

    /// <summary>The play button reads the last player. An exception there would leave the button without effect.</summary>
    [Fact]
    public void Last_player_of_wrong_type_in_edited_file_is_ignored()
    {
        using var game = Open("game");
        game.Services.Get<IAppDataStorage>().Set(game.Services.Get<BackendSettings>().KeyOf("unknownPlayer"), new ProfileManagerState());
        game.Game.RunOnMainThread(() => Assert.False(game.Services.Get<Players>().MustChoose()));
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
        game.AddPlayer("Nora", 7);
        game.RevokeLogin();
        backend.SetFault(FamilyFault.None);
        game.Restart();
        var login = game.Game.Begin(() => game.BeginLogin("Eva Lind"));
        game.Game.Step(frames);
        game.Game.RunToEnd(game.Services.Get<AccountProfiles>().TrySynchronize);
        game.Game.WaitForExternal(() => login.IsCompleted);
        game.FetchProfiles();
        Assert.Single(game.OwnProfiles, child => game.Read(child) == ("Nora", 7));
    }

    /// <summary>
    /// A visitor logs out without a network. She must know if only this computer has the progress of her Nora. Ida lives here, so her crowns don't matter.
    /// </summary>
    [Theory]
    [InlineData(false, "Pebblecap.Login.LogOut")]
    [InlineData(true, "Pebblecap.Login.ForceLogoutTitle")]
    public void Logout_without_network_tells_whether_progress_is_safe(bool hasNewCrowns, string title)
    {
        using var game = Open("game");
        game.Earn(game.Children.Single(), 3, "Ida");
        game.LogIn("Eva Lind", isVisitor: true);
        game.AddPlayer("Nora", 7);
        game.FetchProfiles();
        backend.SetFault(FamilyFault.Down);
        if (hasNewCrowns) game.Earn(game.OwnProfiles.Single(), 1, "Nora");
        _ = game.Game.Begin(game.Services.Get<LogoutMenu>().Open);
        game.Game.WaitForExternal(() => game.Game.Game.Input.Find("logout") is not null);
        game.Game.Wait(1);
        game.Game.Tap("logout");
        game.Game.WaitForExternal(() => game.Game.Game.Input.Find("Pebblecap.Login.LogoutAnyways") is not null);
        Assert.Contains(game.Services.Get<Screens>().Open, sheet => sheet is Question question && question.Title == title);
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

    /// <summary>The question after the login shows the parent the crowns of the copy.</summary>
    [Theory]
    [InlineData(FamilyFault.None)]
    [InlineData(FamilyFault.NoStorage)]
    public void Copy_keeps_its_crowns_although_child_has_begun_again_elsewhere(FamilyFault duringLogin)
    {
        using var home = Open("home");
        using var laptop = Open("laptop");
        home.LogIn("Eva Lind");
        home.AddChild("Tim", "panda");
        home.Earn(Tim(home), 4, "Tim");
        home.FetchProfiles();
        laptop.LogIn("Eva Lind");
        home.LogOut(leavesCopy: true);
        laptop.BeginAgain(Tim(laptop));
        laptop.FetchProfiles();
        backend.SetFault(duringLogin);
        home.LogIn("Eva Lind");
        backend.SetFault(FamilyFault.None);
        foreach (var game in new[] { home, laptop, home }) game.FetchProfiles();
        Assert.Contains(home.Children, child => home.Read(child) == ("Tim", 4));
    }

    /// <summary>A parent logs out, leaves a copy of Tim on the computer, resets the copy and adds it to the account again.</summary>
    [Theory]
    [InlineData(FamilyFault.None)]
    [InlineData(FamilyFault.NoStorage)]
    public void Reset_of_copy_does_not_reset_child_in_account(FamilyFault duringLogin)
    {
        using var home = Open("home");
        home.LogIn("Eva Lind");
        home.AddChild("Tim", "panda");
        home.Earn(Tim(home), 3, "Tim");
        home.FetchProfiles();
        home.LogOut(leavesCopy: true);
        home.BeginAgain(Tim(home));
        backend.SetFault(duringLogin);
        home.LogIn("Eva Lind");
        backend.SetFault(FamilyFault.None);
        home.Restart();
        home.FetchProfiles();
        Assert.Contains(home.Children, child => home.Read(child) == ("Tim", 3));
    }

    private static IProfile Tim(HeadlessFamilyGame game) => game.Children.Single(child => child.Nickname == "Tim");

    private HeadlessFamilyGame Open(string name) =>
        new(backend, new NetworkHome(Path.Combine(folder, name)), Path.Combine(folder, "accounts"), new FamilyGameKind("game"));
}
