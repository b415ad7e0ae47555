using Pawnhollow.Family;
using Pawnhollow.Sync;

namespace Pawnhollow.Tests;

/// <summary>
/// A child that has played without an account is added to the account of its parent while something else happens to it. No other child may
/// ever share its profile.
/// </summary>
public sealed class ConcurrentUploadTests : IDisposable
{
    private readonly string folder = Directory.CreateTempSubdirectory("pawnhollow-").FullName;
    private readonly InMemoryFamilyBackend backend = new();

    public void Dispose()
    {
        backend.Dispose();
        Directory.Delete(folder, true);
    }

    [Theory]
    [InlineData("begins to play", FamilyFault.Down)]
    [InlineData("begins to play", FamilyFault.None)]
    [InlineData("chooses a face", FamilyFault.None)]
    [InlineData("can't be sent", FamilyFault.Down)]
    [InlineData("can't be sent", FamilyFault.NoStorage)]
    [InlineData("is away with its folder", FamilyFault.None)]
    [InlineData("is away with its folder", FamilyFault.Down)]
    public void Sibling_keeps_own_save_during_upload_on_other_device(string nora, FamilyFault fault)
    {
        backend.SetFault(FamilyFault.Down);
        var home = new NetworkHome(Path.Combine(folder, "one"));
        using var one = Open("one", home);
        using var two = Open("two");
        var alone = one.Children.Single();
        one.Earn(alone, 7, "Nora");
        backend.SetFault(FamilyFault.None);
        one.RunWithInterruptions(() => one.LogIn("Eva Lind"), Meet);
        home.MakeAvailable();
        backend.SetFault(FamilyFault.None);
        two.LogIn("Eva Lind");
        backend.SetFault(FamilyFault.Down);
        var emil = two.Children.FirstOrDefault(child => two.Read(child).Who.Length == 0);
        if (emil is not null) two.Earn(emil, 4, "Emil");
        backend.SetFault(FamilyFault.None);
        one.Restart();
        Synchronize(two, one);
        Assert.Equal(emil is null ? [("Nora", 7)] : [("Emil", 4), ("Nora", 7)], two.Children.Select(two.Read).Order());

        void Meet(IProfile child)
        {
            if (nora == "begins to play") one.BeginToPlay(child);
            else if (nora == "chooses a face") one.ChooseAvatar(child, "panda");
            else if (nora == "is away with its folder") home.MakeUnavailable();
            backend.SetFault(fault);
        }
    }

    /// <summary>Nora joins the account while a parent reads a question about her.</summary>
    [Theory]
    [InlineData("save", "Ida", 7)]
    [InlineData("reset-progress", "Little Star", 0)]
    [InlineData("delete-profile", null, 0)]
    public void Dialog_applies_to_profile_that_has_joined_account(string answer, string? name, int crowns)
    {
        using var game = OpenWithLocalChildren(out var nora, out var tim);
        var dialogs = game.Services.Get<ProfileDialogs>();
        _ = game.Game.Begin(() => answer switch
        {
            "save" => dialogs.Change(nora),
            "reset-progress" => dialogs.ConfirmReset(nora),
            _ => dialogs.Delete(nora),
        });
        game.Game.WaitForExternal(() => game.Game.Game.Input.Find(answer) is not null);
        game.Game.Wait(1);
        game.FetchProfiles();
        if (answer == "save") game.Game.Game.Input.Type("Ida");
        game.Game.Step();
        game.Game.Tap(answer);
        game.Game.Wait(1);
        Assert.Equal(name is null ? [3] : [crowns, 3], game.Children.Select(child => game.Read(child).Crowns));
        if (name is not null) Assert.Equal(name, game.Children.First().Nickname);
    }

    /// <summary>Tim joins the account, or leaves with it, after he has touched his face on the title.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Title_opens_if_selected_profile_changes(bool hasLeft)
    {
        using var game = OpenWithLocalChildren(out var nora, out var tim);
        game.Game.RunOnMainThread(() => game.Children.Current = nora);
        game.Game.Load("Title");
        Task? switching = null;
        void Switch() => switching = game.Game.Begin(() => game.Services.Get<CurrentProfile>().SwitchTo(tim, "Title").Loaded());
        if (hasLeft)
        {
            Switch();
            game.Game.RunOnMainThread(() => game.Services.Get<ProfileArchive>().Archive(tim));
        }
        else
        {
            game.FetchProfiles(Switch);
        }
        game.Game.WaitForExternal(() => switching!.IsCompleted && game.Game.Game.Scenes.Active?.Name == "Title");
        Assert.Equal(hasLeft ? ("Nora", 7) : ("Tim", 3), game.Read(game.Services.Get<CurrentProfile>().Profile));
    }

    /// <summary>A parent deletes Nora or resets her progress at any moment while she joins the account.</summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Change_during_upload_applies_to_account(bool isDeleted)
    {
        for (var frames = 0; frames < 20; frames++)
        {
            using var game = OpenWithLocalChildren(out var nora, out _, $"{frames}");
            game.FetchProfiles(() =>
            {
                game.Game.Step(frames);
                if (isDeleted) game.Game.RunToEnd(() => game.Services.Get<FamilyProfileEditor>().Delete(nora));
                else game.BeginAgain(nora);
            });
            game.FetchProfiles();
            Assert.DoesNotContain(game.Children, child => game.Read(child).Who == "Nora");
        }
    }

    /// <summary>The flower with Tim's face opens for a moment before his game starts. Nora has played last.</summary>
    [Fact]
    public void Selected_child_plays_although_profile_has_joined_account()
    {
        using var game = OpenWithLocalChildren(out var nora, out var tim);
        game.Game.RunOnMainThread(() => game.Children.Current = nora);
        game.FetchProfiles();
        game.Game.RunToEnd(() => game.Services.Get<PlayLauncher>().Enter(tim.Id));
        Assert.Equal(tim, game.Services.Get<CurrentProfile>().Profile);
    }

    /// <summary>The account has the save of Nora, but the response was lost. She plays on another computer before this one tries again.</summary>
    [Fact]
    public void Child_is_there_once_after_lost_response_to_upload()
    {
        backend.SetFault(FamilyFault.Down);
        using var one = Open("one");
        using var two = Open("two");
        one.Earn(one.Children.Single(), 7, "Nora");
        backend.SetFault(FamilyFault.None);
        one.RunWithInterruptions(() => one.LogIn("Eva Lind"), _ => backend.SetFault(FamilyFault.LostResponses));
        // The upload goes on after the login.
        one.Game.Wait(1);
        backend.SetFault(FamilyFault.None);
        two.LogIn("Eva Lind");
        two.Earn(two.Children.Single(), 2, "Nora");
        two.FetchProfiles();
        one.Restart();
        Assert.Equal(("Nora", 9), one.Read(Assert.Single(one.Children)));
    }

    /// <summary>The disk has lost the list of profiles, but not the save of Nora, who has played on another computer since.</summary>
    [Fact]
    public void Child_of_account_comes_back_after_list_is_lost()
    {
        backend.SetFault(FamilyFault.Down);
        var home = new NetworkHome(Path.Combine(folder, "one"));
        using var two = Open("two");
        using (var before = Open("one", home))
        {
            before.Earn(before.Children.Single(), 7, "Nora");
            backend.SetFault(FamilyFault.None);
            before.LogIn("Eva Lind");
        }
        two.LogIn("Eva Lind");
        two.Earn(two.Children.Single(), 2, "Nora");
        two.FetchProfiles();
        foreach (var list in Directory.GetFiles(Path.Combine(home.Path, "game", "data"), "app.json*")) File.Delete(list);
        using var game = Open("one", home);
        Assert.Contains(("Nora", 9), game.Children.Select(game.Read));
    }

    [Theory]
    [InlineData("auto")]
    [InlineData("default_t_family_user")]
    public void Progress_from_before_first_profile_gets_one(string id)
    {
        using var game = Open("one");
        game.Earn(new Profile(game.Services.Get<BackendSettings>().KeyOf(id), ""), 7, "Nora");
        game.Restart();
        Assert.Equal(("Nora", 7), game.Read(Assert.Single(game.Children)));
    }

    /// <summary>The new profile is still empty, so the sibling on the other computer takes it for a free one.</summary>
    [Theory]
    [InlineData(FamilyFault.None, 0)]
    [InlineData(FamilyFault.NoStorage, 60)]
    public void Sibling_who_fills_new_profile_first_keeps_it(FamilyFault fault, int seconds)
    {
        backend.SetFault(FamilyFault.Down);
        using var one = Open("one");
        using var two = Open("two");
        one.Earn(one.Children.Single(), 7, "Nora");
        backend.SetFault(FamilyFault.None);
        one.RunWithInterruptions(() => one.LogIn("Eva Lind"), _ => PlayElsewhere());
        backend.SetFault(FamilyFault.None);
        one.Restart();
        Synchronize(two, one);
        Assert.Equal([("Emil", 4), ("Nora", 7)], two.Children.Select(two.Read).Order());

        void PlayElsewhere()
        {
            two.LogIn("Eva Lind");
            if (two.Children.FirstOrDefault(child => two.Read(child).Who.Length == 0) is not { } free) return;
            two.Earn(free, 4, "Emil");
            two.FetchProfiles();
            one.TestTimeProvider.Advance(TimeSpan.FromSeconds(seconds));
            backend.SetFault(fault);
        }
    }

    /// <summary>The account is adding the child at the same moment.</summary>
    [Fact]
    public void Profile_renamed_during_upload_keeps_new_name()
    {
        backend.SetFault(FamilyFault.Down);
        using var game = Open("one");
        var alone = game.Children.Single();
        game.Earn(alone, 7, "Nora");
        backend.SetFault(FamilyFault.None);
        game.Login.CurrentUserChanged += user => _ = game.Services.Get<RoutineScope>().Run(async () =>
        {
            await Waiting.Frame();
            await game.Services.Get<FamilyProfileEditor>().Change(alone, new ProfileInput("Nora", 7, ""));
        });
        game.LogIn("Eva Lind");
        game.Restart();
        Assert.Equal(("Nora", "Eva Lind"), (game.Children.Single().Nickname, game.Children.Single().Account));
    }

    /// <summary>Tim is being added to an account when another parent logs in a few frames later.</summary>
    [Theory]
    [InlineData(2)]
    [InlineData(3)]
    [InlineData(4)]
    public void New_child_is_not_added_to_another_parent(int frames)
    {
        using var game = Open("one");
        game.LogIn("Anna Home");
        backend.SetFault(FamilyFault.Down);
        game.AddChild("Tim");
        backend.SetFault(FamilyFault.None);
        game.Game.RunOnMainThread(() => _ = game.Services.Get<AccountProfiles>().TrySynchronize());
        game.Game.Step(frames);
        game.LogIn("Eva Lind", isVisitor: true);
        game.FetchProfiles();
        Assert.Equal("Anna Home", game.Children.Single(child => child.Nickname == "Tim").Account);
        using var other = Open("two");
        other.LogIn("Eva Lind");
        Assert.DoesNotContain(other.Children, child => child.Nickname == "Tim");
        game.LogIn("Anna Home");
        other.LogIn("Anna Home");
        Assert.Contains(other.Children, child => child.Nickname == "Tim");
    }

    /// <summary>The family has lost its password. So it opens a new account, and chooses Tim on both computers.</summary>
    [Fact]
    public void Child_on_two_computers_is_there_once_in_new_account()
    {
        using var one = Open("one");
        using var two = Open("two");
        one.LogIn("Eva Lind");
        one.AddPlayer("Tim", 7);
        one.FetchProfiles();
        two.LogIn("Eva Lind");
        foreach (var game in new[] { one, two })
        {
            game.Game.RunToEnd(() => game.Login.Logout());
            game.LogIn("Anna Home");
        }
        Synchronize(one, two);
        Assert.All([one, two], game => Assert.Equal([("Tim", 7)], game.Children.Select(game.Read)));
    }

    /// <summary>Eva's account has not answered yet when her login ends. Then a neighbour takes the new child off this computer.</summary>
    [Fact]
    public void New_child_taken_off_computer_comes_back_with_its_account()
    {
        using var game = Open("one");
        game.LogIn("Eva Lind");
        backend.SetFault(FamilyFault.Down);
        var tim = game.AddPlayer("Tim", 3);
        game.Game.RunToEnd(() => game.Login.Logout());
        backend.SetFault(FamilyFault.None);
        game.Delete(tim);
        Assert.DoesNotContain(tim, game.Children);
        game.LogIn("Eva Lind");
        Assert.Equal([("Tim", 3)], game.OwnProfiles.Select(game.Read));
    }

    [Fact]
    public void DefaultProfiles_prefer_child_over_placeholder_profile()
    {
        var home = new NetworkHome(Path.Combine(folder, "one"));
        using var game = Open("one", home);
        game.LogIn("Eva Lind");
        var child = game.Children.Single();
        game.Earn(child, 3, "Nora");
        game.Game.RunOnMainThread(() => game.Children.Add(game.Services.Get<DefaultProfiles>().Create()));
        home.MakeUnavailable();
        game.Game.RunToEnd(async () => Assert.Equal(child, await game.Services.Get<DefaultProfiles>().EnsureActiveProfile()));
        home.MakeAvailable();
        game.Game.RunToEnd(() => game.Services.Get<DefaultProfiles>().EnsureActiveProfile());
        Assert.Equal(child, game.Children.Single());
    }

    /// <summary>The account has added Tim, but its answer was lost. He may play on another computer before he does here.</summary>
    [Theory]
    [InlineData(0)]
    [InlineData(4)]
    public void New_child_is_there_once_after_lost_answer(int crownsElsewhere)
    {
        using var game = OpenWithLostAnswer(out var tim);
        using var other = Open("two");
        other.LogIn("Eva Lind");
        if (crownsElsewhere > 0) other.Earn(other.Children.Single(child => child.Nickname == "Tim"), crownsElsewhere, "Tim");
        other.FetchProfiles();
        // The play button does this, too.
        game.FetchProfiles();
        game.Earn(tim, 3, "Tim");
        Synchronize(game, other);
        foreach (var one in new[] { game, other })
            Assert.Equal(("panda", 7), Assert.Single(one.Children.Where(child => child.Nickname == "Tim")
                .Select(child => (child.Family.EmoteId, child.AgeOn(one.TestTimeProvider.Today)))));
        Assert.All([game, other], one => Assert.Equal(crownsElsewhere + 3, one.Read(one.Children.Single(child => child.Nickname == "Tim")).Crowns));
    }

    /// <summary>Lea was added as "Mia" by mistake, while the account did not answer. Her sister Mia is added on another computer.</summary>
    [Theory]
    [InlineData(FamilyFault.Down)]
    [InlineData(FamilyFault.LostResponses)]
    public void Renamed_child_does_not_join_sister_of_first_name(FamilyFault fault)
    {
        using var one = Open("one");
        using var two = Open("two");
        one.LogIn("Eva Lind");
        two.LogIn("Eva Lind");
        backend.SetFault(fault);
        one.AddChild("Mia");
        var lea = one.Children.Single(child => child.Nickname == "Mia");
        one.Earn(lea, 3, "Lea");
        one.Rename(lea, "Lea");
        backend.SetFault(FamilyFault.None);
        two.AddChild("Mia", "panda");
        two.Earn(two.Children.Single(child => child.Nickname == "Mia"), 5, "Mia");
        two.FetchProfiles();
        one.FetchProfiles();
        two.FetchProfiles();
        foreach (var game in new[] { one, two })
        {
            Assert.Contains(game.Children, child => (child.Nickname, game.Read(child)) == ("Mia", ("Mia", 5)));
            Assert.Contains(game.Children, child => (child.Nickname, game.Read(child)) == ("Lea", ("Lea", 3)));
        }
    }

    /// <summary>A parent has named the placeholder of the first start, but the child has not played yet. The account has another child.</summary>
    [Fact]
    public void Named_placeholder_joins_account_before_first_play()
    {
        using var other = Open("two");
        other.LogIn("Eva Lind");
        backend.SetFault(FamilyFault.Down);
        using var game = Open("one");
        game.Rename(game.Children.Single(), "Max");
        backend.SetFault(FamilyFault.None);
        game.LogIn("Eva Lind");
        Assert.Equal("Eva Lind", game.Children.Single(child => child.Nickname == "Max").Account);
        Assert.False(game.LogOut());
    }

    /// <summary>The list contains the profile that an upload has just created. A second face would appear until the upload is complete.</summary>
    [Fact]
    public void List_received_during_upload_adds_nobody()
    {
        using var game = OpenWithLocalChildren(out _, out _);
        var added = new List<IProfile>();
        game.Children.Added += added.Add;
        game.Created += () => _ = game.Services.Get<AccountProfiles>().TrySynchronize();
        game.FetchProfiles();
        Assert.Empty(added);
        Assert.All(game.Children, child => Assert.Equal(game.Login.CurrentUserId, child.Account));
    }

    /// <summary>
    /// A parent has added Tim without waiting, and he has played since. While the account adds him, a list arrives that contains him already.
    /// </summary>
    [Theory]
    [InlineData(FamilyFault.None)]
    [InlineData(FamilyFault.NoStorage)]
    public void New_child_survives_list_received_during_upload(FamilyFault fault)
    {
        using var game = Open("one");
        game.LogIn("Eva Lind");
        backend.SetFault(FamilyFault.Down);
        game.AddChild("Tim");
        game.Earn(game.Children.Single(child => child.Nickname == "Tim"), 7, "Tim");
        backend.SetFault(FamilyFault.None);
        game.Created += FetchList;
        game.FetchProfiles();
        game.Created -= FetchList;
        backend.SetFault(FamilyFault.None);
        for (var times = 0; times < 3; times++)
        {
            game.FetchProfiles();
        }
        var tim = Assert.Single(game.Children, child => child.Nickname == "Tim");
        Assert.Equal(("Tim", 7, "Eva Lind"), (game.Read(tim).Who, game.Read(tim).Crowns, tim.Account));

        void FetchList()
        {
            _ = game.Services.Get<AccountProfiles>().TrySynchronize();
            backend.SetFault(fault);
        }
    }

    /// <summary>
    /// Tim plays on two computers, because the upload of his first save has failed. If he has found crowns on both, he is there twice.
    /// </summary>
    [Theory]
    [InlineData(0, new[] { 20 })]
    [InlineData(3, new[] { 3, 20 })]
    public void New_child_keeps_all_crowns_after_failed_upload(int crowns, int[] kept)
    {
        using var one = Open("one");
        using var two = Open("two");
        one.LogIn("Eva Lind");
        two.LogIn("Eva Lind");
        backend.SetFault(FamilyFault.Down);
        one.AddChild("Tim");
        one.Earn(one.Children.Single(child => child.Nickname == "Tim"), crowns, "Tim");
        backend.SetFault(FamilyFault.None);
        one.RunWithInterruptions(one.FetchProfiles, _ =>
        {
            two.FetchProfiles();
            backend.SetFault(FamilyFault.NoStorage);
        });
        two.Earn(two.Children.Single(child => child.Nickname == "Tim"), 20, "Tim");
        backend.SetFault(FamilyFault.None);
        Synchronize(two, one);
        Assert.All([one, two], game =>
            Assert.Equal(kept, game.Children.Where(child => child.Nickname == "Tim").Select(child => game.Read(child).Crowns).Order()));
    }

    /// <summary>Lets the games synchronise in turn, until a child that was separated from another one has reached all computers.</summary>
    private static void Synchronize(params HeadlessFamilyGame[] games)
    {
        for (var round = 0; round < 3; round++)
        {
            foreach (var game in games) game.FetchProfiles();
        }
    }

    /// <summary>Opens a game in which Nora and Tim have played without an account. One is signed in now, but does not have them yet.</summary>
    private HeadlessFamilyGame OpenWithLocalChildren(out IProfile nora, out IProfile tim, string name = "one")
    {
        backend.SetFault(FamilyFault.Down);
        var game = Open(name);
        nora = game.Children.Single();
        game.Earn(nora, 7, "Nora");
        tim = game.AddPlayer("Tim", 3);
        backend.SetFault(FamilyFault.None);
        game.Game.RunToEnd(() => game.Services.Get<AnonymousAccount>().SignIn());
        return game;
    }

    /// <summary>Opens a game in which a parent has added Tim without waiting. The account has him, but its answer was lost.</summary>
    private HeadlessFamilyGame OpenWithLostAnswer(out IProfile tim)
    {
        var game = Open("one");
        game.LogIn("Eva Lind");
        backend.SetFault(FamilyFault.LostResponses);
        tim = game.AddChild("Tim", "panda", age: 7);
        backend.SetFault(FamilyFault.None);
        return game;
    }

    private HeadlessFamilyGame Open(string name, NetworkHome? home = null) =>
        new(backend, home ?? new NetworkHome(Path.Combine(folder, name)), Path.Combine(folder, name + "-accounts"), new FamilyGameKind("game"));
}
