using Pawnhollow.Family;
using Pawnhollow.Framework;
using Pawnhollow.Sync;

namespace Pawnhollow.Tests;

/// <summary>The rules of accounts and profiles in the life of a family. The README of the family has a table of them.</summary>
public sealed class AccountsAndProfilesTests : IDisposable
{
    private readonly string folder = Directory.CreateTempSubdirectory("pawnhollow-").FullName;
    private readonly InMemoryFamilyBackend backend = new();

    public void Dispose()
    {
        backend.Dispose();
        Directory.Delete(folder, true);
    }

    /// <summary>Tim plays on the first evening without a network, and Nora is added. Later, their mother makes an account.</summary>
    [Fact]
    public void New_child_plays_at_once_and_joins_account_later()
    {
        backend.SetFault(FamilyFault.Down);
        using var game = Open("home");
        game.Earn(game.Children.Single(), 7, "Tim");
        game.AddPlayer("Nora", 3);
        backend.SetFault(FamilyFault.None);
        game.Restart();
        Assert.All(game.Children, child => Assert.Equal((game.Login.CurrentUserId, true, false), (child.Account, child.IsConfirmed, child.HasParent)));
        game.LogIn("Eva Lind");
        using var laptop = Open("laptop");
        laptop.LogIn("Eva Lind");
        ExpectCrowns(laptop, ("Nora", 3), ("Tim", 7));
    }

    /// <summary>The login of an anonymous account can get lost, for example when a backup is restored on a new computer.</summary>
    [Fact]
    public void Next_anonymous_account_takes_in_children_of_lost_one()
    {
        using var game = Open("home");
        game.Earn(game.Children.Single(), 7, "Tim");
        game.FetchProfiles();
        var lost = game.Login.CurrentUserId;
        game.Game.Dispose();
        Directory.Delete(Path.Combine(folder, "home", "game", "secrets"), true);
        Directory.Delete(Path.Combine(folder, "home-accounts"), true);
        game.Restart();
        game.FetchProfiles();
        Assert.NotEqual(lost, game.Login.CurrentUserId);
        var tim = game.Children.Single();
        Assert.Equal((game.Login.CurrentUserId, true, ("Tim", 7)), (tim.Account, tim.IsConfirmed, game.Read(tim)));
        Assert.False(game.Services.Get<AccountOverview>().HasLoginEnded);
    }

    /// <summary>Tim and Ida live here. Their neighbour logs in for her Nora, says that Tim and Ida are not hers, and leaves in one way or another.</summary>
    [Theory]
    [InlineData("logs out")]
    [InlineData("logs out without a network")]
    [InlineData("forgets to log out, and her login ends")]
    [InlineData("forgets to log out, and another neighbour logs in")]
    [InlineData("loses power during the login")]
    public void Children_stay_at_home_when_neighbour(string ending)
    {
        using (var other = Open("other"))
        {
            other.LogIn("Anna Home");
            other.AddPlayer("Nora", 5);
            other.FetchProfiles();
        }
        using var game = OpenWithTimAndIda();
        if (ending is "loses power during the login")
        {
            for (var frames = 0; frames < 16; frames += 3)
            {
                game.LosePowerDuring(() => game.BeginLogin("Anna Home", isVisitor: true), frames);
                ExpectTimAndIda();
            }
        }
        game.LogIn("Anna Home", isVisitor: true);
        Assert.Equal([("Ida", 3), ("Tim", 7)], game.Asked.Select(child => (game.Read(game.Children.Get(child.Id)!).Who, child.Crowns ?? 0)).Order());
        ExpectCrowns(game, ("Ida", 3), ("Nora", 5), ("Tim", 7));
        game.Restart();
        game.FetchProfiles();
        if (ending is "logs out without a network") backend.SetFault(FamilyFault.Down);
        if (ending is "forgets to log out, and her login ends") game.RevokeLogin();
        else if (ending is "forgets to log out, and another neighbour logs in") game.LogIn("Mia Berg", isVisitor: true);
        else game.LogOut();
        ExpectTimAndIda();
        backend.SetFault(FamilyFault.None);
        game.Restart();
        ExpectTimAndIda();
        game.LogIn("Eva Lind");
        using var laptop = Open("laptop");
        laptop.LogIn("Eva Lind");
        Assert.All(["Ida", "Tim"], name => Assert.NotNull(Find(laptop, name)));
        laptop.LogOut();
        laptop.LogIn("Anna Home");
        ExpectCrowns(laptop, ("Nora", 5));

        void ExpectTimAndIda() => Assert.Equal([("Ida", 3), ("Tim", 7)], game.Children.Select(game.Read).Where(child => child.Who is "Ida" or "Tim").Order());
    }

    /// <summary>Eva plays on this computer once a month, so her login has ended. Nora and her crowns are not hidden, and still belong to Eva.</summary>
    [Fact]
    public void Children_play_on_after_end_of_login()
    {
        using var game = Open("home");
        game.LogIn("Eva Lind");
        game.AddPlayer("Nora", 7);
        game.FetchProfiles();
        game.RevokeLogin();
        game.Restart();
        var nora = game.Children.Single(child => child.Nickname == "Nora");
        Assert.Equal(("Eva Lind", true), (nora.Account, game.Services.Get<AccountOverview>().HasLoginEnded));
        game.Earn(nora, 2, "Nora");
        game.FetchProfiles();
        game.LogIn("Eva Lind");
        Assert.Empty(game.Asked);
        using var laptop = Open("laptop");
        laptop.LogIn("Eva Lind");
        ExpectCrowns(laptop, ("Nora", 9));
    }

    /// <summary>The mother has said "No" by mistake, or closed the question. On the page of Tim, she adds him all the same, but not his friend Ida.</summary>
    [Fact]
    public void Child_can_be_added_to_account_after_wrong_answer()
    {
        using var game = OpenWithTimAndIda();
        game.LogIn("Eva Lind", isVisitor: true);
        Assert.Equal(["Ida", "Tim"], game.Services.Get<ChildrenOnlyHere>().All.Select(child => game.Read(child).Who).Order());
        Assert.Empty(game.Game.RunToEnd(game.Services.Get<SharedKeystore>().GetUsers).Users);
        game.Game.RunOnMainThread(() => game.Services.Get<ChildrenOnlyHere>().Add(Find(game, "Tim")));
        game.FetchProfiles();
        Assert.False(game.LogOut());
        ExpectCrowns(game, ("Ida", 3));
        using var laptop = Open("laptop");
        laptop.LogIn("Eva Lind");
        ExpectCrowns(laptop, ("Tim", 7));
    }

    /// <summary>The other games of the computer may use the account as soon as all children here belong to it.</summary>
    [Fact]
    public void Account_is_offered_to_other_games_after_yes()
    {
        using var game = OpenWithTimAndIda();
        game.LogIn("Eva Lind");
        game.FetchProfiles();
        Assert.Equal("Eva Lind", Assert.Single(game.Game.RunToEnd(game.Services.Get<SharedKeystore>().GetUsers).Users).Uuid);
    }

    /// <summary>Nora has played on two computers, both without an account, and her brother Emil only on one of them.</summary>
    [Fact]
    public void Child_that_began_on_two_computers_is_there_twice()
    {
        using var home = Open("home");
        using var laptop = Open("laptop");
        home.AddPlayer("Nora", 7);
        laptop.AddPlayer("Nora", 4);
        laptop.AddPlayer("Emil", 2);
        foreach (var game in new[] { home, laptop, home }) game.LogIn("Eva Lind");
        foreach (var game in new[] { home, laptop })
        {
            ExpectCrowns(game, ("Emil", 2), ("Nora", 4), ("Nora", 7));
            Assert.Equal(["Emil", "Nora", "Nora 2"], game.Children.Select(child => game.Children.Describe(child).Name).Order());
        }
    }

    /// <summary>The account has Nora from another game, in which this one has no save.</summary>
    [Fact]
    public void Child_known_from_other_game_is_there_once()
    {
        using (var other = new HeadlessFamilyGame(backend, new NetworkHome(Path.Combine(folder, "other")), Path.Combine(folder, "other-accounts"), new("other")))
        {
            other.LogIn("Eva Lind");
            other.AddPlayer("Nora", 9);
            other.FetchProfiles();
        }
        using var game = Open("home");
        game.AddPlayer("Nora", 7);
        game.LogIn("Eva Lind");
        Assert.Equal((7, "Nora"), (game.Read(game.Children.Single()).Crowns, game.Children.Single().Nickname));
    }

    /// <summary>On the new laptop, Nora plays before her mother logs in. She has found crowns only there, or only at home.</summary>
    [Theory]
    [InlineData(0, 7)]
    [InlineData(7, 0)]
    public void Child_named_before_login_is_there_once(int onLaptop, int atHome)
    {
        using var home = Open("home");
        home.LogIn("Eva Lind");
        home.AddPlayer("Nora", atHome);
        home.FetchProfiles();
        using var laptop = Open("laptop");
        laptop.AddPlayer("Nora", onLaptop);
        laptop.LogIn("Eva Lind");
        foreach (var game in new[] { laptop, home })
        {
            game.FetchProfiles();
            ExpectCrowns(game, ("Nora", 7));
        }
    }

    /// <summary>A visitor has left a copy of her Nora, who has no crown yet. No parent has said that she is the Nora who lives here.</summary>
    [Fact]
    public void Namesake_without_account_stays_another_child()
    {
        using var game = Open("home");
        game.AddPlayer("Nora", 7);
        game.FetchProfiles();
        game.AddPlayer("Nora", 0);
        game.FetchProfiles();
        ExpectCrowns(game, ("Nora", 0), ("Nora", 7));
    }

    /// <summary>
    /// Joining stops at any moment, because the power fails, responses get lost or the storage does not answer. Nora is there once, with all crowns.
    /// </summary>
    [Theory]
    [InlineData(FamilyFault.None)]
    [InlineData(FamilyFault.LostResponses)]
    [InlineData(FamilyFault.NoStorage)]
    public void Interrupted_joining_goes_on_at_next_start(FamilyFault fault)
    {
        for (var frames = 0; frames < 24; frames += 2)
        {
            backend.SetFault(FamilyFault.Down);
            using var game = Open($"home-{frames}");
            game.Earn(game.Children.Single(), 7, "Nora");
            backend.SetFault(fault);
            game.LosePowerDuring(() => game.BeginLogin($"Parent {frames}"), frames);
            backend.SetFault(FamilyFault.None);
            game.LogIn($"Parent {frames}");
            game.FetchProfiles();
            ExpectCrowns(game, ("Nora", 7));
            Assert.Equal((1, $"Parent {frames}", true), (game.Children.Count, game.Children.Single().Account, game.Children.Single().IsConfirmed));
        }
    }

    /// <summary>
    /// For a while, the storage refuses the saves of the account, so the game can't tell whether Nora is among them. Another name would not help her.
    /// </summary>
    [Fact]
    public void Child_joins_without_notice_after_refusal_of_storage()
    {
        using var game = Open("home");
        game.Earn(game.Children.Single(), 7, "Nora");
        using (var laptop = Open("laptop"))
        {
            laptop.LogIn("Eva Lind");
            laptop.AddPlayer("Tim", 4);
        }
        backend.SetFault(FamilyFault.Refusal);
        game.LogIn("Eva Lind");
        Assert.Equal((false, false), (Find(game, "Nora").IsConfirmed, game.Services.Get<Screens>().Notices.Has("late-child", "Eva Lind")));
        backend.SetFault(FamilyFault.None);
        game.FetchProfiles();
        Assert.Equal(("Eva Lind", true), (Find(game, "Nora").Account, Find(game, "Nora").IsConfirmed));
    }

    /// <summary>What the anonymous account has received is not safe in that of the mother, whose storage does not answer yet.</summary>
    [Fact]
    public void Crowns_are_not_called_safe_before_new_account_has_them()
    {
        using var game = Open("home");
        game.Earn(game.Children.Single(), 7, "Nora");
        game.FetchProfiles();
        Assert.Equal(BackupState.Safe, game.Services.Get<BackupStatus>().Of(game.Children.Single()));
        backend.SetFault(FamilyFault.NoStorage);
        game.LogIn("Eva Lind");
        Assert.NotEqual(BackupState.Safe, game.Services.Get<BackupStatus>().Of(game.Children.Single()));
        using var states = game.Services.Get<Func<IProfile, IProfileStateManager>>()(game.Children.Single());
        Assert.False(game.Game.RunToEnd(() => states.IsFullyUploaded()));
    }

    /// <summary>
    /// A grandmother's computer. Eva logs out there, with or without leaving a copy of Nora. Tim lives here and stays in both cases. If Nora plays on with the
    /// copy, she is there twice after the next login, until her mother taps her face: the copy may be another child's by then.
    /// </summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Children_of_account_leave_at_logout_unless_copy_is_wanted(bool leavesCopy)
    {
        using var game = Open("grandmother");
        game.Earn(game.Children.Single(), 4, "Tim");
        game.LogIn("Eva Lind", isVisitor: true);
        game.AddPlayer("Nora", 7);
        Assert.False(game.LogOut(leavesCopy));
        if (!leavesCopy)
        {
            ExpectCrowns(game, ("Tim", 4));
            return;
        }
        game.Restart();
        game.Earn(Find(game, "Nora"), 2, "Nora");
        game.FetchProfiles();
        game.LogIn("Eva Lind", isVisitor: true);
        Assert.Equal(["Nora", "Tim"], game.Asked.Select(child => game.Read(game.Children.Get(child.Id)!).Who).Order());
        ExpectCrowns(game, ("Nora", 7), ("Nora", 9), ("Tim", 4));
        game.Game.RunOnMainThread(() => game.Services.Get<ChildrenOnlyHere>().Add(game.Children.Where(child => !child.HasParent && game.Read(child).Who == "Nora")));
        game.FetchProfiles();
        ExpectCrowns(game, ("Nora", 9), ("Tim", 4));
        Assert.Equal("Eva Lind", Find(game, "Nora").Account);
    }

    /// <summary>On the train, Eva logs out without a network, although the game warns. So Nora stays, and her new crowns reach the account later.</summary>
    [Fact]
    public void Children_stay_after_logout_without_network()
    {
        using var game = Open("laptop");
        game.LogIn("Eva Lind");
        game.AddPlayer("Nora", 7);
        backend.SetFault(FamilyFault.Down);
        game.Earn(Find(game, "Nora"), 2, "Nora");
        Assert.True(game.LogOut());
        backend.SetFault(FamilyFault.None);
        game.Restart();
        ExpectCrowns(game, ("Nora", 9));
        game.LogIn("Eva Lind");
        Assert.Empty(game.Asked);
        Assert.False(game.LogOut());
        ExpectCrowns(game);
        game.LogIn("Eva Lind");
        ExpectCrowns(game, ("Nora", 9));
    }

    /// <summary>The mother has deleted her account on the web page. Its login is refused, the children stay, and her new account asks about them.</summary>
    [Fact]
    public void Children_of_deleted_account_stay_and_join_next_one()
    {
        using var game = Open("home");
        game.LogIn("Eva Lind");
        game.AddPlayer("Nora", 7);
        backend.Delete("Eva Lind");
        game.RevokeLogin();
        game.Restart();
        game.FetchProfiles();
        Assert.Equal("Eva Lind", Find(game, "Nora").Account);
        game.LogIn("Eva Berg");
        game.Restart();
        Assert.Equal(("Eva Berg", ("Nora", 7)), (Find(game, "Nora").Account, game.Read(Find(game, "Nora"))));
    }

    private static IProfile Find(HeadlessFamilyGame game, string name) => game.Children.Single(child => game.Read(child).Who == name);

    private static void ExpectCrowns(HeadlessFamilyGame game, params (string Who, int Crowns)[] expected) =>
        Assert.Equal(expected, game.Children.Select(game.Read).Where(child => child.Who.Length > 0).Order());

    private HeadlessFamilyGame OpenWithTimAndIda()
    {
        var game = Open("home");
        game.Earn(game.Children.Single(), 7, "Tim");
        game.AddPlayer("Ida", 3);
        game.FetchProfiles();
        return game;
    }

    private HeadlessFamilyGame Open(string name) =>
        new(backend, new NetworkHome(Path.Combine(folder, name)), Path.Combine(folder, name + "-accounts"), new FamilyGameKind("game"));
}
