using Pawnhollow.Family;
using Pawnhollow.Framework;
using Pawnhollow.LocalServices;
using Pawnhollow.Sync;

namespace Pawnhollow.Tests;

/// <summary>Synchronisation of a family's profiles between two devices, under different server failures.</summary>
[SlowTest]
public sealed class FamilyProfileSyncTests : IClassFixture<ServicesFixture>, IDisposable
{
    private const string Parent = "parent-eva";

    private readonly ServicesFixture fixture;
    private readonly Child[] before;
    private readonly Child mia = CreateChild("Mia", "sheep");
    private readonly Child oskar = CreateChild("Oskar", "robot");
    private readonly Child liv = CreateChild("Liv", "moose");

    public FamilyProfileSyncTests(ServicesFixture fixture)
    {
        this.fixture = fixture;
        before = fixture.Services.TestUserStore.Read(all => all.Children.ToArray());
        ReplaceChildren([mia, oskar, liv]);
    }

    private FaultInjection FaultInjection => fixture.Services.FaultInjection;

    public void Dispose() => ReplaceChildren(before);

    [Theory]
    [InlineData(FaultMode.None)]
    [InlineData(FaultMode.Slow)]
    [InlineData(FaultMode.ConnectionDropped)]
    public void Devices_show_same_children_after_server_faults(FaultMode faultMode)
    {
        using var home = new FamilyTestDevice(fixture.Services);
        using var other = new FamilyTestDevice(fixture.Services);
        home.LogIn("Eva Lind");
        other.LogIn("Eva Lind");
        home.SelectProfile(oskar.Id);
        FaultInjection.FaultMode = faultMode;
        home.TestTimeProvider.FollowsGameTime = faultMode == FaultMode.Slow;

        // Changes that can be sent later apply at once.
        home.Tap("who plays");
        home.Tap("choose face");
        home.Tap("panda");
        home.Tap("settings");
        home.PassGate();
        home.Tap("my-kids");
        home.Tap($"child {mia.Id}");
        home.Tap("ProfileSettings.NameAndAge");
        home.Game.Game.Input.Type("Mila");
        home.Game.Press(Key.Enter);
        Assert.Equal(("panda", "Mila"), (home.Children.Get(oskar.Id)!.Family.EmoteId, home.Children.Get(mia.Id)!.Nickname));

        // A new child is there at once. Deleting one needs the server. If that fails, the parent is told, and nothing changes.
        home.Tap("back");
        home.Tap("new child");
        home.EnterNameAndAge("Tim", isSeven: true);
        home.Tap("turkey");
        home.WaitUntil(() => home.Children.Count == 4, "Tim");
        Delete(liv);
        if (faultMode != FaultMode.None)
        {
            home.Tap("Pebblecap.Ok");
            Assert.Equal(4, home.Children.Count);
            home.Tap("back");
            fixture.ResetFaults();
            home.TestTimeProvider.FollowsGameTime = false;
            Delete(liv);
        }
        home.WaitUntil(() => home.Children.Get(liv.Id) is null, "farewell");

        home.Restart();
        home.WaitForScene("IslandsOverview");
        other.Restart();
        other.WaitForScene("IslandsOverview");
        Assert.Equal(["Mila sheep 8", "Oskar panda 8", "Tim turkey 7"], Describe(home));
        Assert.Equal(Describe(home), Describe(other));
        Assert.Equal([2018, 4, 9], fixture.Services.TestUserStore.Read(all => all.Children.Single(child => child.Id == mia.Id).Birthday!));

        void Delete(Child child)
        {
            home.WaitUntil(() => home.Services.Get<Screens>().Open.Count == 1, "the settings alone");
            home.Tap($"child {child.Id}");
            home.Tap("ProfileDeletion.Delete");
            home.Tap("delete-profile");
        }
    }

    /// <summary>The parent has confirmed the deletion, and closes the game without waiting for the service.</summary>
    [Fact]
    public void Confirmed_deletion_completes_when_game_closes()
    {
        using var device = new FamilyTestDevice(fixture.Services);
        device.LogIn("Eva Lind");
        var child = device.AddChild("Tom");
        device.Earn(child, 5);
        device.Game.RunOnMainThread(() => _ = device.Services.Get<ProfileDialogs>().Delete(child));
        device.WaitFor("delete-profile");
        device.Game.TapUnhurried("delete-profile");
        device.Restart();
        Assert.Null(device.Children.Get(child.Id));
        Assert.Empty(Directory.GetFiles(device.Game.Folder, $"*{child.Id}*", SearchOption.AllDirectories));
    }

    /// <summary>
    /// The account has deleted the profile, but its response was lost. A message that this has failed would make the parent delete another child.
    /// </summary>
    [Fact]
    public void Deletion_succeeds_when_only_response_is_lost()
    {
        using var device = new FamilyTestDevice(fixture.Services);
        device.LogIn("Eva Lind");
        var child = device.AddChild("Tom");
        var answer = new TaskCompletionSource();
        (FaultInjection.PathFilter, FaultInjection.ResponseGate) = ("children", answer.Task);
        device.Game.RunOnMainThread(() => _ = device.Services.Get<ProfileDialogs>().Delete(child));
        device.Tap("delete-profile");
        device.WaitUntil(() => fixture.Services.TestUserStore.Read(all => all.Children.TrueForAll(one => one.Id != child.IdInAccount)), "the deletion");
        answer.SetException(new IOException("The connection is lost."));
        device.WaitUntil(() => !device.Children.Contains(child), "the confirmation");
        device.Game.Wait(1);
        Assert.Empty(device.Services.Get<Screens>().Open);
    }

    /// <summary>The question promises that the child will be gone everywhere, but the account would still have it.</summary>
    [Fact]
    public void Child_stays_if_login_ends_before_deletion_is_confirmed()
    {
        using var home = new FamilyTestDevice(fixture.Services);
        home.LogIn("Eva Lind");
        var child = home.Children.Get(mia.Id)!;
        home.Game.RunOnMainThread(() => _ = home.Services.Get<ProfileDialogs>().Delete(child));
        home.WaitFor("delete-profile");
        home.Game.RunToEnd(() => home.Login.Logout());
        home.Tap("delete-profile");
        home.Game.Wait(1);
        Assert.Contains(child, home.Children);
        home.WaitFor("Pebblecap.Ok");
    }

    /// <summary>
    /// Mia has found 50 crowns on the other computer. The question tells a parent about them, or that they are unknown: without that line, her
    /// profile would look unused.
    /// </summary>
    [Theory]
    [InlineData(FaultMode.None, "Crowns in this game: 50")]
    [InlineData(FaultMode.ServerError, "The crowns cannot be counted right now. This profile may have some.")]
    public void Question_before_deletion_knows_crowns_from_other_device(FaultMode faultMode, string expected)
    {
        using var home = new FamilyTestDevice(fixture.Services);
        using var other = new FamilyTestDevice(fixture.Services);
        home.LogIn("Eva Lind");
        other.LogIn("Eva Lind");
        var there = other.Children.Get(mia.Id)!;
        other.Earn(there, 50);
        other.Game.RunToEnd(() => other.Services.Get<ISyncProfileManager>().Synchronize(there));
        (FaultInjection.FaultMode, FaultInjection.PathFilter) = (faultMode, "/family/v2/storage");
        home.Game.RunOnMainThread(() => _ = home.Services.Get<ProfileDialogs>().Delete(home.Children.Get(mia.Id)!));
        home.WaitFor("delete-profile");
        fixture.ResetFaults();
        home.Game.Wait(1);
        home.Game.SavePicture($"delete-crowns-{faultMode}");
        Assert.Contains(home.Game.Game.Scenes.All<Label>(), label => label.Text == expected);
    }

    /// <summary>The mother has left a copy of her children here. Without the copy, her account and her other computers still have them.</summary>
    [Fact]
    public void Question_before_deletion_tells_where_child_disappears()
    {
        using var device = new FamilyTestDevice(fixture.Services);
        device.LogIn("Eva Lind");
        Expect("in all our games and on every computer", "delete-child-of-account");
        device.Tap("parents");
        device.PassGate();
        device.Tap("log out");
        device.PassGate();
        device.Tap("Account.LeaveCopy");
        device.Tap("logout");
        device.WaitUntil(() => !device.Login.HasNamedAccount, "the logout");
        device.Restart();
        device.WaitUntil(() => device.Children.All(child => child.IsConfirmed && !child.HasParent), "the backup of the copies");
        Expect("found on this computer", "delete-copy");

        void Expect(string words, string picture)
        {
            device.Game.Load("Title");
            device.OpenSettings();
            device.Tap("my-kids");
            device.Tap($"child {device.Children.First().Id}");
            device.Tap("ProfileDeletion.Delete");
            device.WaitFor("delete-profile");
            device.Game.Wait(1);
            device.Game.SavePicture(picture);
            Assert.Contains(device.Game.Game.Scenes.All<Engine.Label>(), label => label.Text.Contains(words));
            device.Game.Load("Title");
        }
    }

    [Fact]
    public void Deleting_or_resetting_profile_leaves_siblings_unchanged()
    {
        using var home = new FamilyTestDevice(fixture.Services);
        using var other = new FamilyTestDevice(fixture.Services);
        home.LogIn("Eva Lind");
        home.SelectProfile(oskar.Id);
        home.Earn(5);
        home.Tap("who plays");
        home.Tap($"child {mia.Id}");
        home.WaitUntil(() => home.Children.Current!.Id == mia.Id && home.Game.Game.Display.Cover is null, "Mia");
        home.Earn(3);
        home.Restart();
        home.WaitForScene("IslandsOverview");
        other.LogIn("Eva Lind");
        Assert.Equal((3, 5), (CrownsOf(other, mia), CrownsOf(other, oskar)));

        home.Tap("settings");
        home.PassGate();
        home.Tap("my-kids");
        home.Tap($"child {oskar.Id}");
        home.Tap("reset-game");
        home.WaitFor("reset-progress");
        home.Game.Wait(1);
        home.Game.SavePicture("family-11-begin-anew");
        Assert.Contains("Oskar", home.Game.Game.Scenes.All<Engine.Label>().Single(label => label.Text.Contains("gone on every computer")).Text);
        home.Tap("cancel");
        Assert.Equal(5, CrownsOf(home, oskar));
        home.Tap("reset-game");
        home.Tap("reset-progress");
        home.Tap("Pebblecap.Ok");
        home.Tap("back");
        home.Tap($"child {liv.Id}");
        home.Tap("ProfileDeletion.Delete");
        home.WaitFor("delete-profile");
        home.Game.Wait(1);
        home.Game.SavePicture("family-11-delete");
        home.Tap("delete-profile");
        home.WaitUntil(() => home.Children.Count == 2, "farewell");
        home.Restart();
        home.WaitForScene("IslandsOverview");
        other.Restart();
        other.WaitForScene("IslandsOverview");
        foreach (var device in new[] { home, other })
        {
            Assert.Equal([mia.Id, oskar.Id], device.Children.Select(child => child.Id));
            Assert.Equal((3, 0), (CrownsOf(device, mia), CrownsOf(device, oskar)));
        }
    }

    /// <summary>The account service fails for this child. The other device finds the avatar in the child's cloud storage.</summary>
    [Fact]
    public void Avatar_change_reaches_other_device_through_cloud_copy()
    {
        using var home = new FamilyTestDevice(fixture.Services);
        using var other = new FamilyTestDevice(fixture.Services);
        home.LogIn("Eva Lind");
        other.LogIn("Eva Lind");
        home.SelectProfile(oskar.Id);
        (FaultInjection.FaultMode, FaultInjection.PathFilter) = (FaultMode.ConnectionDropped, $"/family/{oskar.Id}");
        home.Tap("who plays");
        home.Tap("choose face");
        home.Tap("panda");
        home.WaitUntil(() => !home.Services.Get<ProfileSynchronizerManager>().GetOrCreate(home.Children.Get(oskar.Id)!).IsSynchronizing, "the copy");
        other.Restart();
        other.WaitForScene("IslandsOverview");
        Assert.Equal("panda", other.Children.Get(oskar.Id)!.Family.EmoteId);
        Assert.Equal("robot", fixture.Services.TestUserStore.Read(all => all.Children.Single(child => child.Id == oskar.Id).Face));

        fixture.ResetFaults();
        home.Restart();
        home.WaitForScene("IslandsOverview");
        Assert.Equal("panda", fixture.Services.TestUserStore.Read(all => all.Children.Single(child => child.Id == oskar.Id).Face));
    }

    /// <summary>
    /// If the list of children can't be loaded at the login, the title shows a placeholder profile. It must not stay if nobody plays it.
    /// </summary>
    [Fact]
    public void Placeholder_profile_is_removed_when_children_load()
    {
        using var home = new FamilyTestDevice(fixture.Services);
        home.WaitUntilLoaded();
        home.BrowserDriver.Name = "Eva Lind";
        (FaultInjection.FaultMode, FaultInjection.PathFilter) = (FaultMode.ConnectionDropped, "/family");
        home.Tap("login");
        home.PassGate();
        home.Tap("Common.NotNow");
        home.WaitForScene("WhoPlays");
        home.Tap("back");
        home.WaitForScene("Title");
        Assert.Equal("Little Star", home.Children.Single().Nickname);
        fixture.ResetFaults();
        // The default name depends on the language, but it is still the same placeholder.
        home.Services.Get<Localisation.IProfileLanguage>().CultureName = "fr";
        home.Restart();
        home.WaitForScene("IslandsOverview");
        Assert.Equal(["Liv", "Mia", "Oskar"], home.Children.Select(child => child.Nickname).Order());
        Assert.Equal(3, fixture.Services.TestUserStore.Read(all => all.Children.Count));
        FaultInjection.FaultMode = FaultMode.ConnectionDropped;
        home.Restart();
        home.WaitForScene("IslandsOverview");
        Assert.Equal(3, home.Children.Count);
    }

    /// <summary>A parent has a new account without profiles. The child presses the play button of the title, or the parent enters only its age.</summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Placeholder_joins_account_when_it_is_used(bool plays)
    {
        ReplaceChildren([]);
        using var home = new FamilyTestDevice(fixture.Services);
        home.LogIn("Eva Lind");
        home.Tap("back");
        home.WaitForScene("Title");
        home.Game.Wait(1);
        Assert.Empty(fixture.ChildrenOf(Parent));
        var child = home.Children.Single();
        if (plays) home.Tap("play");
        else home.Game.RunToEnd(() => home.Services.Get<FamilyProfileEditor>().Change(child, new ProfileInput(child.Nickname, 8, child.Family.EmoteId)));
        home.WaitUntil(() => fixture.ChildrenOf(Parent).Count == 1, "the child in the account");
    }

    [Fact]
    public void Offline_avatar_change_survives_older_cloud_copy()
    {
        using var home = new FamilyTestDevice(fixture.Services);
        home.LogIn("Eva Lind");
        FaultInjection.FaultMode = FaultMode.ConnectionDropped;
        home.Restart();
        home.WaitForScene("IslandsOverview");
        home.Game.RunOnMainThread(() => home.Services.Get<FamilyProfileEditor>().SetAvatar(home.Children.Get(mia.Id)!, "panda"));
        home.Game.Wait(1);
        fixture.ResetFaults();
        home.Restart();
        home.WaitForScene("IslandsOverview");
        Assert.Equal("panda", home.Children.Get(mia.Id)!.Family.EmoteId);
        Assert.Equal("panda", fixture.Services.TestUserStore.Read(all => all.Children.Single(child => child.Id == mia.Id).Face));
    }

    /// <summary>The child chose the avatar offline, and a parent has changed name and age since.</summary>
    [Fact]
    public void Late_avatar_upload_keeps_newer_name_and_age()
    {
        using var home = new FamilyTestDevice(fixture.Services);
        using var other = new FamilyTestDevice(fixture.Services);
        home.LogIn("Eva Lind");
        other.LogIn("Eva Lind");
        FaultInjection.FaultMode = FaultMode.ConnectionDropped;
        other.Game.RunOnMainThread(() => other.Services.Get<FamilyProfileEditor>().SetAvatar(other.Children.Get(mia.Id)!, "panda"));
        other.WaitUntil(() => other.Game.Lines.Any(line => line.Message.StartsWith($"ProfileDataSynchronizer({mia.Id}) has failed")),
            "a face that can't be sent");
        fixture.ResetFaults();
        home.Game.RunToEnd(() => home.Services.Get<FamilyProfileEditor>().Change(home.Children.Get(mia.Id)!, new ProfileInput("Mila", 5, "sheep")));
        other.Restart();
        other.WaitForScene("IslandsOverview");
        Assert.Equal(("Mila", "panda"),
            fixture.Services.TestUserStore.Read(all => all.Children.Where(child => child.Id == mia.Id).Select(child => (child.Nickname, child.Face)).Single()));
        Assert.Contains("Mila panda 5", Describe(other));
    }

    /// <summary>All children that began offline have the same default name.</summary>
    [Theory]
    [InlineData(3)]
    [InlineData(30)]
    public void Children_with_same_name_are_not_merged(int crowns)
    {
        using var home = new FamilyTestDevice(fixture.Services);
        home.PlayFirstSession(crowns: 20);
        LogInFromTitle(home);
        home.WaitForScene("WhoPlays");
        home.WaitUntil(() => home.Services.Get<BackupStatus>().Of(home.Children) == BackupState.Safe, "the upload");
        FaultInjection.FaultMode = FaultMode.ConnectionDropped;
        using var other = new FamilyTestDevice(fixture.Services);
        other.PlayFirstSession(crowns);
        (FaultInjection.FaultMode, FaultInjection.PathFilter) = (FaultMode.ServerError, "/family/v2/storage");
        LogInFromTitle(other, isAsked: false);
        other.Tap("retry");
        other.WaitFor("Common.NotNow");
        Assert.True(ShowsText(other, "cloudstorage_mandatory_synchronization_failed"));
        other.Tap("Common.NotNow");
        other.ChooseChildren();
        other.WaitForScene("WhoPlays");
        fixture.ResetFaults();
        foreach (var device in new[] { other, home })
        {
            device.Restart();
            device.WaitForScene("IslandsOverview");
            Assert.Equal(new[] { crowns, 20 }.Order(), device.Children.Where(child => child.Nickname.StartsWith("Little Star", StringComparison.Ordinal))
                .Select(child => device.Services.Get<ProfileFiles>().Use(child, file => file.Progress.Status.Crowns)).Order());
        }
    }

    [Fact]
    public void Child_added_elsewhere_appears_without_restart()
    {
        using var home = new FamilyTestDevice(fixture.Services);
        home.LogIn("Eva Lind");
        home.Game.Load("Title");
        fixture.Services.TestUserStore.Change(all =>
        {
            all.Children.Add(new Child { Id = "kai", Parent = Parent, Nickname = "Kai" });
            return true;
        });
        home.Tap("parents");
        home.PassGate();
        home.WaitFor("child kai");
    }

    [Fact]
    public void Settings_report_progress_that_is_not_uploaded()
    {
        using var home = new FamilyTestDevice(fixture.Services);
        home.LogIn("Eva Lind");
        home.SelectProfile(mia.Id);
        FaultInjection.FaultMode = FaultMode.ConnectionDropped;
        home.Earn(9);
        home.OpenSettings();
        home.WaitUntil(() => ShowsText(home, "Account.NotAllSaved"), "the message");
        home.Game.Wait(1);
        home.Game.SavePicture("settings-13-unsent");
        Assert.False(ShowsText(home, "Account.AllSaved"));
        fixture.ResetFaults();
        // The open page must show the finished upload by itself, without a tap.
        home.WaitUntil(() => ShowsText(home, "Account.AllSaved"), "the upload");
        Assert.False(ShowsText(home, "Account.NotAllSaved"));
    }

    /// <summary>No server responds, so no profile was synchronised since the start.</summary>
    [Fact]
    public void Settings_show_backup_state_after_offline_start()
    {
        using var home = new FamilyTestDevice(fixture.Services);
        home.LogIn("Eva Lind");
        home.SelectProfile(mia.Id);
        home.Restart(() => FaultInjection.FaultMode = FaultMode.ConnectionDropped);
        home.WaitForScene("IslandsOverview");
        home.Game.Load("Title");
        home.OpenSettings();
        home.WaitUntil(() => ShowsText(home, "Account.AllSaved"), "what the storage has had before");
    }

    /// <summary>The server may have lost the list for a moment.</summary>
    [Fact]
    public void Empty_server_list_removes_no_child()
    {
        using var home = OpenSettingsWithEmptyList();
        home.Tap("back");
        home.WaitForScene("Title");
        Assert.Equal((3, oskar.Id), (home.Children.Count, home.Children.Current!.Id));
    }

    /// <summary>The storage refuses the progress of children whom the account does not list.</summary>
    [Fact]
    public void Logout_with_empty_child_list_can_be_retried()
    {
        using var home = OpenSettingsWithEmptyList();
        foreach (var answer in new[] { "log out", "logout" }) home.Tap(answer);
        home.WaitFor("Pebblecap.TryAgain");
        fixture.ResetFaults();
        home.Tap("Pebblecap.TryAgain");
        home.WaitUntil(() => !home.Login.LoggedIn, "the logout");
        Assert.Empty(home.Services.Get<ProfileArchive>().All);
    }

    /// <summary>Adding a child waits for the account only, not for the storage.</summary>
    [Fact]
    public void Child_is_added_while_cloud_storage_is_slow()
    {
        using var home = new FamilyTestDevice(fixture.Services);
        home.LogIn("Eva Lind");
        home.Tap("new child");
        home.EnterNameAndAge("Tim");
        (FaultInjection.FaultMode, FaultInjection.PathFilter) = (FaultMode.Slow, "/family/v2/storage");
        home.Tap("turkey");
        home.WaitUntil(() => home.Services.Get<Screens>().Open.Count == 0, "closed dialogs");
        home.WaitUntil(() => home.Services.Get<BackupStatus>().Of(home.Children.Single(child => child.Nickname == "Tim")) == BackupState.InProgress, "the account");
    }

    /// <summary>The account has already created the child, with its name only, but the response was lost.</summary>
    [Fact]
    public void Child_is_not_added_twice_after_lost_response()
    {
        using var home = new FamilyTestDevice(fixture.Services);
        home.LogIn("Eva Lind");
        home.Tap("new child");
        home.EnterNameAndAge("Tim");
        FaultInjection.FaultMode = FaultMode.ConnectionDropped;
        home.Tap("turkey");
        home.WaitForScene("OpeningFilm");
        ReplaceChildren([mia, oskar, liv, new() { Id = "child-tim", Parent = Parent, Nickname = "Tim" }]);
        home.Restart(fixture.ResetFaults);
        home.WaitUntil(() => home.Children.Single(child => child.Nickname == "Tim").IdInAccount == "child-tim", "Tim");
        Assert.Equal("Tim turkey 6", Assert.Single(Describe(home), child => child.StartsWith("Tim", StringComparison.Ordinal)));
        Assert.Equal(4, fixture.Services.TestUserStore.Read(all => all.Children.Count));
    }

    /// <summary>The next account adds the child with its name only. Children who were added on the website have no avatar.</summary>
    [Fact]
    public void Copy_after_logout_keeps_age_of_child_without_avatar()
    {
        ReplaceChildren([CreateChild("Mia", "")]);
        using var home = new FamilyTestDevice(fixture.Services);
        home.LogIn("Eva Lind");
        var known = Describe(home);
        home.Tap("log out");
        home.PassGate();
        home.Tap("Account.LeaveCopy");
        home.Tap("logout");
        home.WaitUntil(() => !home.Login.HasNamedAccount, "the logout");
        home.Restart();
        home.WaitUntil(() => home.Children.All(child => child.IsConfirmed && !child.HasParent), "the backup of the copy");
        home.Game.RunToEnd(home.Services.Get<AccountProfiles>().TrySynchronize);
        Assert.Equal(known, Describe(home));
    }

    /// <summary>The website, or another game, has added Mia to the account with her name only. Here she has chosen her face.</summary>
    [Fact]
    public void Child_keeps_avatar_and_age_that_account_lacks()
    {
        ReplaceChildren([new() { Id = "child-mia", Parent = Parent, Nickname = "Mia" }]);
        using var home = new FamilyTestDevice(fixture.Services);
        home.PlayFirstSession();
        home.AddChild("Mia");
        LogInFromTitle(home);
        home.WaitUntil(() => home.Children.Any(child => child.IdInAccount == "child-mia"), "Mia in the account");
        home.Game.RunToEnd(home.Services.Get<AccountProfiles>().TrySynchronize);
        Assert.Contains("Mia panda 6", Describe(home));
        Assert.Equal("panda", fixture.Services.TestUserStore.Read(all => all.Children.Single(child => child.Id == "child-mia").Face));
    }

    /// <summary>A full account takes in a child that has played here before, with or without an anonymous account.</summary>
    [Theory]
    [InlineData(FaultMode.None)]
    [InlineData(FaultMode.ConnectionDropped)]
    public void Login_to_full_account_takes_in_existing_child(FaultMode faultMode)
    {
        FaultInjection.FaultMode = faultMode;
        ReplaceChildren(Enumerable.Range(0, 10).Select(number => CreateChild($"Child {number}", "sheep")));
        using var home = new FamilyTestDevice(fixture.Services);
        home.PlayFirstSession(crowns: 2);
        home.OpenSettings();
        fixture.ResetFaults();
        home.BrowserDriver.Name = "Eva Lind";
        home.Tap("login");
        home.ChooseChildren();
        home.WaitFor("log out");
        Assert.Equal(11, home.Children.Count);
        home.WaitUntil(() => fixture.Services.TestUserStore.Read(all => all.Children.Count(child => child.Parent == Parent)) == 11, "the child in the account");
    }

    /// <summary>Liv was added while the server did not answer.</summary>
    [Fact]
    public void Logout_brings_new_child_into_account()
    {
        using var home = new FamilyTestDevice(fixture.Services);
        home.LogIn("Eva Lind");
        AddLocalChild(home);
        home.Tap("log out");
        home.PassGate();
        home.Tap("logout");
        home.WaitUntil(() => home.Children.Count == 0, "the logout");
        home.Restart();
        home.LogIn("Eva Lind");
        Assert.Equal(2, home.Services.Get<FamilyProfileEditor>().FindCrowns(home.Children.Single(child => child.Nickname == "Liv")));
    }

    [Fact]
    public void Settings_show_page_address_when_no_browser_opens()
    {
        using var home = new FamilyTestDevice(fixture.Services);
        home.LogIn("Eva Lind");
        home.Game.Game.Browser.Opener = _ => false;
        home.Tap("delete account");
        home.PassGate();
        home.WaitFor("cancel");
        home.Game.Wait(1);
        home.Game.SavePicture("family-delete-account");
        home.Tap("Pebblecap.Ok");
        home.WaitUntil(() => home.Game.Game.Scenes.All<Label>().Any(label => label.Text == home.Services.Get<BackendSettings>().Addresses.Pages.DeleteAccount),
            "the address");
        home.Game.SavePicture("family-no-page");
        home.Tap("Pebblecap.Ok");
        home.Tap("log out");
        home.PassGate();
        home.WaitFor("logout");
        home.Game.SavePicture("family-log-out");
    }

    /// <summary>The game of the first child fails to load. The next child must play with its own save.</summary>
    [Fact]
    public void Failed_scene_load_does_not_block_next_profile()
    {
        using var home = new FamilyTestDevice(fixture.Services);
        home.LogIn("Eva Lind");
        var failingSceneRedirect = new FailingSceneRedirect();
        home.Game.RunOnMainThread(() => home.Services.Bind(failingSceneRedirect).As<Scenes.ISceneRedirect>());
        home.Tap($"child {mia.Id}");
        home.WaitUntil(() => failingSceneRedirect.HasFailed, "the failed scene load");
        home.SelectProfile(oskar.Id);
        Assert.Equal("Oskar", home.Services.Get<CurrentProfile>().Profile.Nickname);

        // A start through a link selects the child without any tap. Its scene fails to load, too.
        home.Arguments = ["pawnhollow://play?referrerApp=com.letterbrook.game"];
        home.Restart();
        home.Game.RunOnMainThread(() => home.Services.Bind(failingSceneRedirect = new FailingSceneRedirect()).As<Scenes.ISceneRedirect>());
        home.WaitUntil(() => failingSceneRedirect.HasFailed, "the failed scene load");
        home.WaitUntilLoaded();
        home.Tap("play");
        home.WaitForScene("OpeningFilm", "BeachChapter");
    }

    [Theory]
    [InlineData(1280, 720)]
    [InlineData(960, 720)]
    [InlineData(720, 1280)]
    public void Settings_log_parent_in_and_out(int width, int height)
    {
        using var home = new FamilyTestDevice(fixture.Services, shape: new SkiaSharp.SKSizeI(width, height));
        home.PlayFirstSession(crowns: 2);
        home.OpenSettings();
        home.WaitFor("Account.Create");
        home.Game.Wait(1.5);
        home.Game.SavePicture($"settings-13-nameless-{width}");
        home.BrowserDriver.Name = "Eva Lind";
        home.Tap("login");
        home.ChooseChildren();
        home.WaitFor("log out");
        home.Game.Wait(1.5);
        home.Game.SavePicture($"settings-13-real-{width}");
        Assert.Equal(4, home.Children.Count);
        home.Tap("help");
        home.Game.WaitForExternal(() => home.BrowserDriver.Page.Contains("Help"));
        home.Tap("my-kids");
        home.Tap($"child {mia.Id}");
        home.Game.Wait(1.5);
        home.Game.SavePicture($"settings-15-real-{width}");
        home.Tap("account");
        home.Tap("log out");
        home.Tap("logout");
        home.WaitForScene("FamilyIntro");
        home.WaitUntilLoaded();
        Assert.Empty(home.Children);
        Assert.Equal(4, fixture.Services.TestUserStore.Read(all => all.Children.Count(child => child.Parent == Parent)));
    }

    /// <summary>Adds a child that has played while the server did not answer.</summary>
    private static void AddLocalChild(FamilyTestDevice home)
    {
        IProfile child = null!;
        home.Game.RunOnMainThread(() => child = home.Services.Get<ProfileCreator>().Add(new ProfileInput("Liv", 6, "panda")));
        home.Earn(child, 2);
    }

    private static void LogInFromTitle(FamilyTestDevice device, bool isAsked = true)
    {
        device.Tap("parents");
        device.PassGate();
        device.BrowserDriver.Name = "Eva Lind";
        device.Tap("login");
        if (isAsked) device.ChooseChildren();
    }

    /// <summary>Lets Oskar play, then opens the settings while the server returns an empty list of children.</summary>
    private FamilyTestDevice OpenSettingsWithEmptyList()
    {
        var home = new FamilyTestDevice(fixture.Services);
        home.LogIn("Eva Lind");
        home.SelectProfile(oskar.Id);
        FaultInjection.HidesChildren = true;
        home.OpenSettings();
        home.Game.RunToEnd(home.Services.Get<AccountProfiles>().TrySynchronize);
        return home;
    }

    private static bool ShowsText(FamilyTestDevice device, string key)
    {
        var text = device.Services.Get<Localisation.Texts>().Get(key);
        return device.Game.Game.Scenes.All<Label>().Any(label => label.Text == text);
    }

    private static int CrownsOf(FamilyTestDevice device, Child child) =>
        device.Services.Get<ProfileFiles>().Use(device.Children.Get(child.Id)!, file => file.Progress.Status.Crowns);

    private void ReplaceChildren(IEnumerable<Child> children) => fixture.Services.TestUserStore.Change(all =>
    {
        all.Children.Clear();
        all.Children.AddRange(children);
        return true;
    });

    private static Child CreateChild(string name, string face) =>
        new() { Id = $"child-{Guid.NewGuid():N}", Parent = Parent, Nickname = name, Face = face, Birthday = [2018, 4, 9] };

    private static string[] Describe(FamilyTestDevice device) =>
        [.. device.Children.Select(child => $"{child.Nickname} {child.Family.EmoteId} {child.AgeOn(device.Game.TestTimeProvider.Today)}").Order()];
}
