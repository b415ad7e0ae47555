using Pawnhollow.Engine;
using Pawnhollow.Family;
using Pawnhollow.Framework;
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
        two.FetchProfiles();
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

    /// <summary>The account has the save already, but the profile is still local.</summary>
    [Theory]
    [InlineData(8)]
    [InlineData(9)]
    [InlineData(10)]
    public void Upload_interrupted_by_power_loss_is_completed(int frames)
    {
        backend.SetFault(FamilyFault.Down);
        using var game = Open("one");
        game.Earn(game.Children.Single(), 7, "Nora");
        backend.SetFault(FamilyFault.None);
        game.LosePowerDuring(() => game.BeginLogin("Eva Lind"), frames);
        game.LogIn("Eva Lind");
        Assert.Single(game.Children, child => game.Read(child) == ("Nora", 7));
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
        backend.SetFault(FamilyFault.None);
        two.LogIn("Eva Lind");
        two.Earn(two.Children.Single(), 2, "Nora");
        two.FetchProfiles();
        one.Restart();
        Assert.Equal(("Nora", 9), one.Read(Assert.Single(one.Children)));
    }

    /// <summary>The disk has lost the list of profiles, but not the save of Nora, who has played on another computer since.</summary>
    [Fact]
    public void Child_of_account_is_there_once_after_list_is_lost()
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
        Assert.Equal(("Nora", 9), game.Read(Assert.Single(game.Children)));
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
        two.FetchProfiles();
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
        game.AddWithoutWaiting("Tim");
        backend.SetFault(FamilyFault.None);
        game.Game.RunOnMainThread(() => _ = game.Services.Get<LocalProfileUploader>().TryUploadAll());
        game.Game.Step(frames);
        foreach (var (parent, count) in new[] { ("Eva Lind", 0), ("Anna Home", 1), ("Eva Lind", 0) })
        {
            game.LogIn(parent);
            game.FinishPendingRequests();
            Assert.Equal(count, game.Children.Count(child => child.Nickname == "Tim"));
        }
    }

    [Fact]
    public void DefaultProfiles_prefer_child_over_placeholder_profile()
    {
        var home = new NetworkHome(Path.Combine(folder, "one"));
        using var game = Open("one", home);
        game.LogIn("Eva Lind");
        var child = game.Children.Single();
        game.Game.RunOnMainThread(() => game.Services.Get<DefaultProfiles>().AddPlaceholder());
        home.MakeUnavailable();
        game.Game.RunToEnd(async () => Assert.Equal(child, await game.Services.Get<DefaultProfiles>().EnsureActiveProfile()));
        home.MakeAvailable();
        game.Game.RunToEnd(() => game.Services.Get<DefaultProfiles>().EnsureActiveProfile());
        Assert.Equal(child, game.Children.Single());
    }

    /// <summary>A backup restores the children, but no login. An anonymous account can't be logged in to again.</summary>
    [Fact]
    public void Profile_restored_from_backup_joins_parents_account()
    {
        var home = new NetworkHome(Path.Combine(folder, "one"));
        using (var before = Open("one", home)) before.Earn(before.Children.Single(), 7, "Nora");
        Directory.Delete(Path.Combine(home.Path, "game", "secrets"), true);
        using var game = Open("another computer", home);
        Assert.False(game.Services.Get<AccountOverview>().HasLoginEnded);
        game.LogIn("Eva Lind");
        game.Restart();
        Assert.Equal(("Nora", 7), game.Read(game.Children.Single()));
    }

    /// <summary>A backup restores the new child, but not the login of its anonymous account.</summary>
    [Fact]
    public void New_child_of_lost_account_joins_next_one()
    {
        var home = new NetworkHome(Path.Combine(folder, "one"));
        using (var before = Open("one", home))
        {
            backend.SetFault(FamilyFault.Down);
            before.AddWithoutWaiting("Tim");
        }
        backend.SetFault(FamilyFault.None);
        Directory.Delete(Path.Combine(home.Path, "game", "secrets"), true);
        using var game = Open("another computer", home);
        game.LogIn("Eva Lind");
        game.FinishPendingRequests();
        Assert.Contains(game.Children, child => child.Nickname == "Tim");
    }

    /// <summary>The account has added Tim, but its answer was lost. He plays here at once, and perhaps also on another computer.</summary>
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
        game.Earn(tim, 3, "Tim");
        game.FetchProfiles();
        other.FetchProfiles();
        foreach (var one in new[] { game, other })
            Assert.Equal(("panda", 7), Assert.Single(one.Children.Where(child => child.Nickname == "Tim")
                .Select(child => (child.Family.EmoteId, child.AgeOn(one.TestTimeProvider.Today)))));
        Assert.Equal(Math.Max(3, crownsElsewhere), game.Read(tim).Crowns);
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
        one.AddWithoutWaiting("Mia");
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

    /// <summary>Both parents have added Tim. He has played on one computer before the list of the other one names him.</summary>
    [Fact]
    public void Child_added_on_two_computers_keeps_one_save()
    {
        using var one = Open("one");
        using var two = Open("two");
        one.LogIn("Eva Lind");
        two.LogIn("Eva Lind");
        two.AddChild("Tim", "panda");
        two.Earn(two.Children.Single(child => child.Nickname == "Tim"), 4, "Tim");
        two.FetchProfiles();
        one.FetchProfiles(() => one.AddWithoutWaiting("Tim"));
        one.FetchProfiles();
        Assert.Single(one.Children, child => one.Read(child) == ("Tim", 4));
    }

    /// <summary>Tim is in the account. A parent adds him on a new computer before the list of profiles has arrived there.</summary>
    [Fact]
    public void Child_added_before_list_arrives_is_there_once()
    {
        using var one = Open("one");
        using var two = Open("two");
        backend.SetFault(FamilyFault.NoChildren);
        two.LogIn("Eva Lind");
        backend.SetFault(FamilyFault.None);
        one.LogIn("Eva Lind");
        one.AddChild("Tim", "panda");
        one.Earn(one.Children.Single(child => child.Nickname == "Tim"), 4, "Tim");
        one.FetchProfiles();
        two.AddChild("Tim", "owl");
        foreach (var game in new[] { one, two }) game.FetchProfiles();
        foreach (var game in new[] { one, two }) Assert.Equal(("Tim", 4), game.Read(game.Children.Single(child => child.Nickname == "Tim")));
    }

    /// <summary>No answer has told whether the account has Tim. A parent taps "Delete", and cancels while the account is asked again.</summary>
    [Theory]
    [InlineData(FamilyFault.Down)]
    [InlineData(FamilyFault.LostResponses)]
    public void New_child_stays_if_deletion_is_cancelled(FamilyFault fault)
    {
        using var game = Open("one");
        game.LogIn("Eva Lind");
        backend.SetFault(fault);
        game.AddWithoutWaiting("Tim");
        backend.SetFault(FamilyFault.None);
        var tim = game.Children.Single(child => child.Nickname == "Tim");
        game.Earn(tim, 3, "Tim");
        game.Game.RunToEnd(async () =>
        {
            using var deletion = game.Services.Get<Screens>().Begin(operation => game.Services.Get<FamilyProfileEditor>().Delete(tim, operation));
            deletion.StopWaiting();
            await Waiting.Until(() => !deletion.IsRunning);
        });
        Assert.Equal(("Tim", 3), game.Read(Assert.Single(game.Children, tim.Equals)));
    }

    /// <summary>The account has added Tim, but its answer was lost. His parent deletes him while he perhaps plays on another computer.</summary>
    [Theory]
    [InlineData("nowhere", false)]
    [InlineData("in the same game", true)]
    [InlineData("in another game", true)]
    public void Child_deleted_after_lost_answer_stays_only_if_played(string place, bool isKept)
    {
        using var game = OpenWithLostAnswer(out var tim);
        using var other = new HeadlessFamilyGame(backend, new NetworkHome(Path.Combine(folder, "two")), Path.Combine(folder, "two-accounts"),
            new FamilyGameKind(place == "in another game" ? "other" : "game"));
        other.LogIn("Eva Lind");
        var there = other.Children.Single(child => child.Nickname == "Tim");
        if (place == "in another game") other.ChooseAvatar(there, "robot");
        if (place != "nowhere") other.Earn(there, 4, "Tim");
        other.FetchProfiles();
        backend.SetFault(FamilyFault.NoChildren);
        game.Delete(tim);
        Assert.Contains(tim, game.Children);
        backend.SetFault(FamilyFault.None);
        game.Delete(tim);
        Assert.DoesNotContain(tim, game.Children);
        game.FetchProfiles();
        other.FetchProfiles();
        Assert.All([game, other], one => Assert.Equal(isKept, one.Children.Any(child => child.Nickname == "Tim")));
    }

    /// <summary>The file is as version 0.1.0 writes it. Each child joins the account that was asked for it.</summary>
    [Fact]
    public void Requests_of_older_version_are_read_once()
    {
        using var game = Open("one");
        game.LogIn("Eva Lind");
        game.Game.Game.Data.Write("expectedChildren.qa.json", """
            [{"account":"Eva Lind","nickname":"Tim","emoteId":"turkey","birthday":[2019,5,1],"isUnwanted":false,"isFromDeletedAccount":false},
            {"account":"Eva Lind","nickname":"Bo","emoteId":"panda","birthday":[],"isUnwanted":true,"isFromDeletedAccount":false},
            {"account":"Anna Home","nickname":"Ada","emoteId":"moose","birthday":[],"isUnwanted":false,"isFromDeletedAccount":false}]
            """u8);
        game.Restart();
        game.Restart();
        Assert.Equal([("Little Star", "Eva Lind"), ("Tim", "Eva Lind")], game.OwnProfiles.Select(child => (child.Nickname, child.Account)).Order());
        Assert.Equal("turkey", game.OwnProfiles.Single(child => child.Nickname == "Tim").Family.EmoteId);
        game.LogIn("Anna Home");
        Assert.Equal("Ada", Assert.Single(game.OwnProfiles, child => child.Nickname != "Little Star").Nickname);
        game.LogIn("Eva Lind");
        Assert.Equal(2, game.OwnProfiles.Length);
    }

    /// <summary>The parent does not wait for Tim, and deletes him at any moment while the account adds him.</summary>
    [Fact]
    public void New_child_deleted_before_answer_is_gone()
    {
        for (var frames = 0; frames < 8; frames++)
        {
            using var game = Open($"{frames}");
            game.LogIn($"Parent {frames}");
            game.Game.RunOnMainThread(() => game.Services.Get<Screens>()
                .Begin(operation => game.Services.Get<ProfileCreator>().Add(new ProfileInput("Tim", 6, "panda"), operation)).StopWaiting());
            var tim = game.Children.Single(child => child.Nickname == "Tim");
            game.Game.Step(frames);
            game.Delete(tim);
            game.FetchProfiles();
            game.FinishPendingRequests();
            game.FetchProfiles();
            Assert.True(game.Children.Count == 1, $"After {frames} frames: {string.Join(", ", game.Children.Select(child => child.Nickname))}");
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

    /// <summary>A parent logs in while the child plays with the placeholder.</summary>
    [Fact]
    public void Login_after_lost_first_answer_leaves_no_empty_profile()
    {
        using var game = OpenWithLostFirstAnswer("one");
        game.LogIn("Eva Lind");
        game.FetchProfiles();
        Assert.Equal(("Nora", 7), game.Read(Assert.Single(game.Children)));
    }

    /// <summary>The profile that the account has created for Nora is a second face. Emil taps it at any moment while her save is sent there.</summary>
    [Fact]
    public void Sibling_keeps_own_save_during_upload_on_same_device()
    {
        for (var frames = 0; frames < 16; frames++)
        {
            using var game = OpenWithLostFirstAnswer($"{frames}");
            var nora = game.Children.Single();
            IProfile? emil = null;
            game.FetchProfiles(() =>
            {
                game.Game.Step(frames);
                emil = game.Children.FirstOrDefault(child => !child.Equals(nora));
                if (emil is null) return;
                game.BeginToPlay(emil);
                game.Earn(emil, 4, "Emil");
            });
            game.Restart();
            game.FetchProfiles();
            Assert.Equal(emil is null ? [("Nora", 7)] : [("Emil", 4), ("Nora", 7)], game.Children.Select(game.Read).Order());
        }
    }

    /// <summary>The list contains the profile that an upload has just created. A second face would appear until the upload is complete.</summary>
    [Fact]
    public void List_received_during_upload_adds_nobody()
    {
        using var game = OpenWithLocalChildren(out _, out _);
        var added = new List<IProfile>();
        game.Children.Added += added.Add;
        game.Created += () => _ = game.Services.Get<ISyncProfileManager>().TrySynchronizeAll();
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
        game.AddWithoutWaiting("Tim");
        game.Earn(game.Children.Single(child => child.Nickname == "Tim"), 7, "Tim");
        backend.SetFault(FamilyFault.None);
        game.Created += FetchList;
        game.FetchProfiles();
        game.Created -= FetchList;
        backend.SetFault(FamilyFault.None);
        for (var times = 0; times < 3; times++)
        {
            game.FetchProfiles();
            game.FinishPendingRequests();
        }
        var tim = Assert.Single(game.Children, child => child.Nickname == "Tim");
        Assert.Equal(("Tim", 7, "Eva Lind"), (game.Read(tim).Who, game.Read(tim).Crowns, tim.Account));

        void FetchList()
        {
            _ = game.Services.Get<ISyncProfileManager>().TrySynchronizeAll();
            backend.SetFault(fault);
        }
    }

    /// <summary>Tim was added on the first computer without waiting. The second one lists him, and he plays there, but the upload of his save fails.</summary>
    [Fact]
    public void New_child_keeps_crowns_of_other_device_after_failed_upload()
    {
        using var one = Open("one");
        using var two = Open("two");
        one.LogIn("Eva Lind");
        two.LogIn("Eva Lind");
        backend.SetFault(FamilyFault.Down);
        one.AddWithoutWaiting("Tim");
        one.Earn(one.Children.Single(child => child.Nickname == "Tim"), 3, "Tim");
        backend.SetFault(FamilyFault.None);
        one.Created += () =>
        {
            two.FetchProfiles();
            backend.SetFault(FamilyFault.NoStorage);
        };
        one.FetchProfiles();
        two.Earn(two.Children.Single(child => child.Nickname == "Tim"), 20, "Tim");
        backend.SetFault(FamilyFault.None);
        two.FetchProfiles();
        one.Restart();
        two.FetchProfiles();
        Assert.All([one, two], game => Assert.Equal(("Tim", 20), game.Read(Assert.Single(game.Children, child => child.Nickname == "Tim"))));
    }

    /// <summary>A parent deletes Tim, and adds him again before the account has confirmed the deletion.</summary>
    [Fact]
    public void Child_added_again_is_not_deleted_with_previous_one()
    {
        using var game = Open("one");
        game.LogIn("Eva Lind");
        game.AddChild("Tim", "panda");
        backend.SetFault(FamilyFault.Down);
        game.DeleteWithoutWaiting(game.Children.Single(child => child.Nickname == "Tim"));
        game.AddWithoutWaiting("Tim");
        backend.SetFault(FamilyFault.None);
        game.FetchProfiles();
        game.FinishPendingRequests();
        game.FetchProfiles();
        Assert.Equal("Eva Lind", Assert.Single(game.Children, child => child.Nickname == "Tim").Account);
    }

    /// <summary>A parent adds Tim, deletes him and adds him again. Only then does the answer to the first request arrive.</summary>
    [Fact]
    public void Child_added_again_survives_late_first_answer()
    {
        using var game = Open("one");
        game.LogIn("Eva Lind");
        var (answers, allowed) = (0, 0);
        game.Delaying = isDone =>
        {
            var number = isDone ? ++answers : 0;
            return Until(() => number <= allowed);
        };
        BeginToAdd(game, "Tim");
        game.Delete(game.Children.Single(child => child.Nickname == "Tim"));
        BeginToAdd(game, "Tim");
        game.Earn(game.Children.Single(child => child.Nickname == "Tim"), 7, "Tim");
        for (allowed = 1; allowed <= 2; allowed++) game.Game.Step(30);
        game.FetchProfiles();
        game.FetchProfiles();
        Assert.Contains(game.Children, child => game.Read(child) == ("Tim", 7));
    }

    /// <summary>Tim was added as "Mia" by mistake, and renamed. Before the answer arrives, his sister Mia is added and plays.</summary>
    [Fact]
    public void Sibling_of_first_name_survives_late_answer()
    {
        using var game = Open("one");
        game.LogIn("Eva Lind");
        var isAnswered = false;
        game.Delaying = isDone => Until(() => !isDone || isAnswered);
        BeginToAdd(game, "Mia");
        var tim = game.Children.Single(child => child.Nickname == "Mia");
        game.Rename(tim, "Tim");
        game.Earn(tim, 3, "Tim");
        game.AddChild("Mia", "panda");
        game.Earn(game.Children.Single(child => child.Nickname == "Mia"), 5, "Mia");
        isAnswered = true;
        game.Game.Step(40);
        game.FetchProfiles();
        game.FetchProfiles();
        Assert.Equal([("Mia", 5), ("Tim", 3)], game.Children.Select(game.Read).Where(child => child.Who.Length > 0).Order());
    }

    /// <summary>
    /// Both parents add Tim. He plays on the second computer with the profile that the first one has requested, but does not need any more.
    /// </summary>
    [Fact]
    public void Late_answer_deletes_nobody_who_plays_elsewhere()
    {
        using var one = Open("one");
        using var two = Open("two");
        one.LogIn("Eva Lind");
        two.LogIn("Eva Lind");
        var (isReceived, isAnswered) = (false, false);
        one.Delaying = isDone => Until(() => isDone ? isAnswered : isReceived);
        BeginToAdd(one, "Tim");
        two.AddChild("Tim", "panda");
        one.Game.RunToEnd(() => one.Services.Get<ISyncProfileManager>().TrySynchronizeAll());
        isReceived = true;
        one.Game.Step(10);
        two.FetchProfiles();
        two.Earn(two.Children.Last(child => child.Nickname == "Tim"), 5, "Tim");
        isAnswered = true;
        one.Game.Step(40);
        two.FetchProfiles();
        Assert.Contains(two.Children, child => two.Read(child) == ("Tim", 5));
    }

    /// <summary>The account has not answered yet, so the parent can't know that Tim has played on another computer.</summary>
    [Fact]
    public void Reset_of_new_child_keeps_progress_of_other_computer()
    {
        using var one = Open("one");
        using var two = Open("two");
        one.LogIn("Eva Lind");
        two.LogIn("Eva Lind");
        backend.SetFault(FamilyFault.Down);
        one.AddWithoutWaiting("Tim");
        var tim = one.Children.Single(child => child.Nickname == "Tim");
        one.Earn(tim, 3, "Tim");
        one.BeginAgain(tim);
        backend.SetFault(FamilyFault.None);
        two.AddChild("Tim", "panda");
        two.Earn(two.Children.Single(child => child.Nickname == "Tim"), 50, "Tim");
        two.FetchProfiles();
        one.FetchProfiles();
        Assert.Equal(("Tim", 50), one.Read(tim));
    }

    /// <summary>Asks the account to add a child, and does not wait for the answer.</summary>
    private static void BeginToAdd(HeadlessFamilyGame game, string name)
    {
        game.Game.RunOnMainThread(() => game.Services.Get<Screens>()
            .Begin(operation => game.Services.Get<ProfileCreator>().Add(new ProfileInput(name, 6, "panda"), operation)).StopWaiting());
        game.Game.Step(5);
    }

    /// <summary>Opens a game in which Nora and Tim have played without an account. One is signed in now, but does not have them yet.</summary>
    private HeadlessFamilyGame OpenWithLocalChildren(out IProfile nora, out IProfile tim, string name = "one")
    {
        backend.SetFault(FamilyFault.Down);
        var game = Open(name);
        nora = game.Children.Single();
        game.Earn(nora, 7, "Nora");
        game.AddLocalChild("Tim", 3);
        tim = game.Children.Last();
        backend.SetFault(FamilyFault.None);
        game.Game.RunToEnd(() => game.Services.Get<AnonymousAccount>().Ensure());
        return game;
    }

    /// <summary>
    /// Opens a game whose anonymous account has created the first profile, but the answer was lost. Nora has played with the placeholder.
    /// </summary>
    private HeadlessFamilyGame OpenWithLostFirstAnswer(string name)
    {
        backend.SetFault(FamilyFault.Down);
        var game = Open(name);
        backend.SetFault(FamilyFault.None);
        game.Game.RunToEnd(() => game.Services.Get<AnonymousAccount>().Ensure());
        game.Game.RunOnMainThread(() => game.Children.Remove(game.Children.Single()));
        backend.SetFault(FamilyFault.LostResponses);
        // Every second response gets lost. After this one, the next is that of the list, and then that of the new profile.
        game.FetchProfiles();
        game.Game.RunToEnd(() => game.Services.Get<DefaultProfiles>().EnsureActiveProfile());
        backend.SetFault(FamilyFault.None);
        game.Earn(game.Children.Single(), 7, "Nora");
        return game;
    }

    /// <summary>Opens a game in which a parent has added Tim without waiting. The account has him, but its answer was lost.</summary>
    private HeadlessFamilyGame OpenWithLostAnswer(out IProfile tim)
    {
        var game = Open("one");
        game.LogIn("Eva Lind");
        backend.SetFault(FamilyFault.LostResponses);
        game.AddWithoutWaiting("Tim", age: 7, face: "panda");
        backend.SetFault(FamilyFault.None);
        tim = game.Children.Single(child => child.Nickname == "Tim");
        return game;
    }

    private HeadlessFamilyGame Open(string name, NetworkHome? home = null) =>
        new(backend, home ?? new NetworkHome(Path.Combine(folder, name)), Path.Combine(folder, name + "-accounts"), new FamilyGameKind("game"));
}
