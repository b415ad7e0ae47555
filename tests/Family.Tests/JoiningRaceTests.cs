using Pawnhollow.Backend;
using Pawnhollow.Family;
using Pawnhollow.Sync;

namespace Pawnhollow.Tests;

/// <summary>Children are added, play, are deleted or leave while the account is being asked for its profiles.</summary>
public sealed class JoiningRaceTests : IDisposable
{
    private readonly string folder = Directory.CreateTempSubdirectory("pawnhollow-").FullName;
    private readonly InMemoryFamilyBackend backend = new();

    public void Dispose()
    {
        backend.Dispose();
        Directory.Delete(folder, true);
    }

    /// <summary>The server has lost its profiles for a moment. Emil, who joins now, must not make that look like a list without Nora.</summary>
    [Fact]
    public void Empty_list_removes_nobody_while_child_joins()
    {
        using var game = Open("home");
        game.LogIn("Eva Lind");
        game.AddPlayer("Nora", 7);
        game.FetchProfiles();
        backend.SetFault(FamilyFault.NoChildren);
        game.AddPlayer("Emil", 2);
        game.FetchProfiles();
        Assert.Equal(["Emil", "Nora"], game.Children.Select(child => game.Read(child).Who).Order());
    }

    /// <summary>Ida and Tim wait for the account. While it adds one of them, a parent deletes the other, who must not join after that.</summary>
    [Fact]
    public void Child_deleted_while_sibling_joins_stays_deleted()
    {
        using var game = Open("home");
        game.LogIn("Eva Lind");
        backend.SetFault(FamilyFault.Down);
        game.AddPlayer("Ida", 3);
        var tim = game.AddPlayer("Tim", 7);
        backend.SetFault(FamilyFault.None);
        game.Delaying = async isDone =>
        {
            if (!isDone && game.Children.Contains(tim)) await game.Services.Get<FamilyProfileEditor>().Delete(tim);
        };
        game.FetchProfiles();
        game.FetchProfiles();
        Assert.Equal(["Ida"], game.Children.Select(child => child.Nickname));
    }

    /// <summary>
    /// Tim and Ida have begun on two computers, and nobody has named them or won a crown. On the laptop, the children of the account arrive late.
    /// </summary>
    [Fact]
    public void Unnamed_child_does_not_go_on_in_game_of_sibling()
    {
        using var home = Open("home");
        home.LogIn("Eva Lind");
        home.Earn(home.Children.Single(), 0, "Tim");
        home.FetchProfiles();
        using var laptop = Open("laptop");
        backend.SetFault(FamilyFault.NoChildren);
        laptop.LogIn("Eva Lind");
        backend.SetFault(FamilyFault.Down);
        laptop.Earn(laptop.Children.Single(), 0, "Ida");
        backend.SetFault(FamilyFault.None);
        foreach (var game in new[] { laptop, home })
        {
            game.FetchProfiles();
            Assert.Equal(["Ida", "Tim"], game.Children.Select(child => game.Read(child).Who).Order());
        }
    }

    /// <summary>Nora has found her first crowns on two computers. On the second one, that is noticed only at the logout.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Both_games_are_kept_if_difference_is_noticed_at_logout(bool leavesCopy)
    {
        using var home = Open("home");
        using var laptop = Open("laptop");
        home.LogIn("Eva Lind");
        home.AddPlayer("Nora", 0);
        home.FetchProfiles();
        laptop.LogIn("Eva Lind");
        home.Earn(home.Children.Single(), 5, "Nora");
        home.FetchProfiles();
        laptop.Earn(laptop.Children.Single(), 3, "Nora");
        Assert.False(laptop.LogOut(leavesCopy));
        laptop.LogIn("Eva Lind");
        Assert.Equal([("Nora", 3), ("Nora", 5)], laptop.Children.Select(laptop.Read).Order());
    }

    /// <summary>
    /// The account has Nora from another game. Her mother says that the Nora here is the same. Meanwhile, Emil begins to play with the profile of the account.
    /// </summary>
    [Fact]
    public void Profile_of_account_that_begins_to_play_is_not_replaced()
    {
        for (var frames = 0; frames < 12; frames++)
        {
            var parent = $"Parent {frames}";
            using (var other = Open($"other-{frames}", "other"))
            {
                other.LogIn(parent);
                other.AddPlayer("Nora", 9);
                other.FetchProfiles();
            }
            using var game = Open($"home-{frames}");
            game.Earn(game.Children.Single(), 7, "Nora");
            game.Rename(game.Children.Single(), "Nora");
            game.LogIn(parent, isVisitor: true);
            var empty = game.Children.Single(child => child.Account == parent);
            var (count, hasPlayed) = (frames, false);
            game.FetchProfiles(() =>
            {
                game.Services.Get<ChildrenOnlyHere>().Add(game.Children.Single(child => child.Account != parent));
                game.Game.Step(count);
                if (!game.Children.Contains(empty)) return;
                game.Earn(empty, 4, "Emil");
                hasPlayed = true;
            });
            game.FetchProfiles();
            Assert.Equal(hasPlayed ? [("Emil", 4), ("Nora", 7)] : [("Nora", 7)], game.Children.Select(game.Read).Order());
        }
    }

    /// <summary>The server ends the login of Eva while she logs out. Nora has new crowns, so the game may not say that all is safe.</summary>
    [Fact]
    public void Nothing_is_called_safe_after_end_of_login()
    {
        using var game = Open("home");
        game.LogIn("Eva Lind");
        game.AddPlayer("Nora", 3);
        game.FetchProfiles();
        game.Earn(game.Children.Single(), 1, "Nora");
        game.RevokeLogin();
        Assert.Throws<LoginAccessException>(() => game.Game.RunToEnd(() => game.Login.RefreshToken()));
        Assert.Equal(BackupState.NotUploaded, game.Services.Get<BackupStatus>().OfLeaving);
    }

    /// <summary>Nora has left with Anna before her milestone was sent. Tim has the same id in the account of Eva, which must not get the name.</summary>
    [Fact]
    public void Milestone_of_child_who_has_left_goes_to_no_other_account()
    {
        using var game = Open("home");
        game.LogIn("Anna Home");
        var nora = game.AddPlayer("Nora", 3);
        game.FetchProfiles();
        game.Game.RunOnMainThread(() =>
        {
            game.Children.Current = nora;
            game.Services.Get<IMilestoneEvents>().TriggerMilestoneEvent("Crown 3");
        });
        game.LogOut();
        game.LogIn("Eva Lind");
        var tim = game.AddPlayer("Tim", 1);
        game.FetchProfiles();
        Assert.Equal(nora.IdInAccount, tim.IdInAccount);
        Assert.Equal("Anna Home", Assert.Single(game.Services.Get<TivoroEventManager>().UnsentEvents).UserId);
    }

    /// <summary>Another game sends Tim here. Nora has the same id in the account of Anna, whose login has ended.</summary>
    [Fact]
    public void Link_names_child_of_its_account()
    {
        using var game = Open("home");
        game.LogIn("Anna Home");
        var nora = game.AddPlayer("Nora", 3);
        game.FetchProfiles();
        game.RevokeLogin();
        game.FetchProfiles();
        game.LogIn("Eva Lind", isVisitor: true);
        var tim = game.AddPlayer("Tim", 1);
        game.FetchProfiles();
        Assert.Equal(nora.IdInAccount, tim.IdInAccount);
        var link = game.Services.Get<LaunchLink>();
        link.Follow($"pawnhollow://play?referrerApp=letterbrook&userId={Uri.EscapeDataString(tim.Account)}&referrerProfile={tim.IdInAccount}");
        Assert.Equal(tim, link.FindProfile(game.Children));
    }

    /// <summary>The page of Nora is open when the login of Eva ends. A tap on "Add to the account" must not take Nora away from Anna.</summary>
    [Fact]
    public void Child_keeps_account_if_login_ends_before_it_is_added()
    {
        using var game = Open("home");
        game.LogIn("Anna Home");
        game.AddPlayer("Nora", 7);
        game.FetchProfiles();
        game.RevokeLogin();
        game.FetchProfiles();
        game.LogIn("Eva Lind", isVisitor: true);
        var nora = game.Children.Single(child => child.Nickname == "Nora");
        Assert.Contains(nora, game.Services.Get<ChildrenOnlyHere>().All);
        game.RevokeLogin();
        Assert.Throws<LoginAccessException>(() => game.Game.RunToEnd(() => game.Login.RefreshToken()));
        game.Game.RunOnMainThread(() => game.Services.Get<ChildrenOnlyHere>().Add(nora));
        Assert.Equal("Anna Home", nora.Account);
    }

    /// <summary>A new child makes the placeholder unnecessary, but a parent names it before the game has found out that nobody has played it.</summary>
    [Fact]
    public void Placeholder_named_at_last_moment_stays()
    {
        using var game = Open("home");
        var free = game.Children.Single();
        game.Game.RunOnMainThread(() =>
        {
            game.Services.Get<ProfileCreator>().Add(new ProfileInput("Tim", 6, "panda"));
            _ = game.Services.Get<FamilyProfileEditor>().Change(free, new ProfileInput("Nora", 6, ""));
        });
        game.FetchProfiles();
        Assert.Equal(["Nora", "Tim"], game.Children.Select(child => child.Nickname).Order());
    }

    /// <summary>A child has chosen its face, and will play tomorrow. Its mother logs in this evening.</summary>
    [Fact]
    public void Profile_with_chosen_face_is_no_placeholder()
    {
        using (var other = Open("other"))
        {
            other.LogIn("Eva Lind");
            other.AddPlayer("Nora", 7);
            other.FetchProfiles();
        }
        using var game = Open("home");
        game.Game.RunOnMainThread(() => game.ChooseAvatar(game.Children.Single(), "panda"));
        game.FetchProfiles();
        game.LogIn("Eva Lind");
        game.AddChild("Tim", "fox");
        Assert.Contains("panda", game.Children.Select(child => child.Family.EmoteId));
    }

    private HeadlessFamilyGame Open(string name, string kind = "game") =>
        new(backend, new NetworkHome(Path.Combine(folder, name)), Path.Combine(folder, name + "-accounts"), new FamilyGameKind(kind));
}
