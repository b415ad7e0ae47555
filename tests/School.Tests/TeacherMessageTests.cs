using Pawnhollow.Backend;
using Pawnhollow.Core;
using Pawnhollow.Framework;
using Pawnhollow.Localisation;
using Pawnhollow.LocalServices;
using Pawnhollow.School;
using Pawnhollow.Sync;

namespace Pawnhollow.Tests;

/// <summary>What a teacher reads about pupils and services is true at that moment.</summary>
public sealed class TeacherMessageTests(ServicesFixture fixture) : IClassFixture<ServicesFixture>, IDisposable
{
    public void Dispose() => fixture.Services.TestUserStore.Reset();

    /// <summary>
    /// Pupils leave their class each August. Progress that is not in the cloud stays on this computer, in case the pupil comes back. The next
    /// login does not list this pupil alone: the rest of the class would seem to be lost.
    /// </summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Pupil_who_left_class_does_not_block_logout(bool hasNews)
    {
        using var device = BringIn("pupil-mia", "pupil-noah");
        fixture.Services.TestUserStore.Change(all => all.Classes.Count(one => one.Pupils.Remove("pupil-mia")));
        // Access to the pupil's storage is not remembered after a restart.
        device.Restart();
        device.WaitForScene("MainMenu");
        if (hasNews) EnableAssistMode("pupil-mia");
        device.Tap("menu");
        device.Tap("Pebblecap.Login.LogOut");
        device.PassGate();
        device.Tap("Pebblecap.Yes");
        device.WaitForScene("Login");
        Assert.Empty(device.Children);
        Assert.Equal(hasNews, Directory.GetFiles(Path.Combine(device.Game.Folder, "data")).Any(file => file.Contains("mia")));
        Assert.DoesNotContain(Directory.GetFiles(Path.Combine(device.Game.Folder, "data")), file => file.Contains("noah"));
        device.LogIn(UserType.Teacher, "Ada Berg");
        device.WaitForScene("MainMenu");
        Assert.Empty(device.Children);
        fixture.Services.TestUserStore.Reset();
        device.ImportPupils("pupil-mia");
        if (hasNews) Assert.True(device.Services.Get<ProfileFiles>().Use(device.Children.Single(), file => file.Progress.Status.AssistMode));
        device.Game.ExpectNoFailures();

        void EnableAssistMode(string child) => device.Game.RunOnMainThread(() => device.Services.Get<ProfileFiles>().Use(
            device.Children.Get(child)!, file => file.Progress.Change(status =>
            {
                status.AssistMode = true;
                (status.Save = new Save()).SetSaveEntityData("a shell", "{}");
            })));
    }

    /// <summary>The next login shows an empty list. Without this sentence, a teacher would believe that all progress is lost.</summary>
    [Fact]
    public void Logout_question_tells_that_class_leaves_too()
    {
        using var device = BringIn("pupil-mia");
        device.Tap("back");
        device.OpenTeacherTools();
        device.Tap("Pebblecap.Login.LogOut");
        device.WaitForText("Login.LogoutWithClass");
        device.SavePictures("school-13-log-out");
        device.Tap("Pebblecap.Yes");
        device.LogIn(UserType.Teacher, "Ada Berg");
        device.WaitForScene("MainMenu");
        Assert.Empty(device.Children);
        device.OpenTeacherTools();
        device.Tap("Pebblecap.Login.LogOut");
        device.WaitFor("Pebblecap.Yes");
        var words = device.Services.Get<Texts>().Get("Login.LogoutWithClass");
        Assert.DoesNotContain(device.Game.Game.Scenes.All<Label>(), label => label.Text == words);
    }

    /// <summary>The pupil has played on another computer with a newer version, whose saves this one can't read.</summary>
    [Fact]
    public void Save_of_newer_version_is_explained_and_does_not_block_logout()
    {
        fixture.Services.TestUserStore.Change(all =>
        {
            all.People.Add(new() { Id = "pupil-tuva", Role = Role.Pupil, Name = "Tuva" });
            all.Classes[0].Pupils.Add("pupil-tuva");
            return true;
        });
        using var device = BringIn("pupil-tuva");
        device.Game.RunToEnd(async () =>
        {
            var cloud = device.Services.Get<IChildrenCloud>().StorageOf(device.Children.Single());
            await cloud.Service.RefreshToken();
            var newer = new Dictionary<string, string> { [MetadataField.DataFormatInt] = "2" };
            await cloud.Service.CreateOrUpdate(new CreateRequest { File = [1], Metadata = newer }, cloud.GetCloudResourcePath("state"));
        });
        device.Game.RunOnMainThread(() => device.Children.Current = device.Children.Single());
        device.EnableAssistMode();
        device.Tap("synchronize pupil-tuva");
        device.WaitForText("cloudstorage_outdated_client_popup_message");
        device.Tap("back");
        device.OpenTeacherTools();
        device.Tap("Pebblecap.Login.LogOut");
        device.Tap("Pebblecap.Yes");
        device.LogIn(UserType.Teacher, "Ada Berg");
        device.WaitForScene("MainMenu");
        Assert.True(device.HasAssistMode);

        using var other = new SchoolTestDevice(fixture.Services);
        other.LogIn(UserType.Teacher, "Ada Berg");
        other.WaitForScene("MainMenu");
        other.OpenChildren();
        other.Tap("bring in");
        other.Tick("pupil pupil-tuva");
        other.Tap("import");
        other.WaitForText("cloudstorage_outdated_client_popup_message");
    }

    /// <summary>
    /// The school does not answer, and the teacher closes the window. The next user may be a child, so the tools must be locked.
    /// </summary>
    [Fact]
    public void Teacher_tools_are_locked_after_interrupted_logout()
    {
        using var device = LogOutSlowly();
        device.Game.Wait(5.1);
        device.Game.Press(Key.Escape);
        device.Game.WaitForExternal(() => device.Services.Get<TeacherMode>().Active, what: "open tools for who stays");
        device.Tap("Pebblecap.Login.LogOut");
        device.Tap("Pebblecap.Yes");
        device.Restart(fixture.ResetFaults);
        device.WaitForScene("MainMenu");
        Assert.False(device.Services.Get<TeacherMode>().Active);
    }

    /// <summary>
    /// The login is rejected while the logout still waits for the school. Cancelling that logout must not unlock the tools.
    /// </summary>
    [Fact]
    public void Teacher_tools_stay_locked_after_forced_logout()
    {
        using var device = LogOutSlowly();
        device.Game.Wait(1);
        device.Game.RunOnMainThread(() => _ = device.Services.Get<ILoginAccessController>().ForceLogout());
        device.WaitForScene("Login");
        device.Game.Wait(2);
        Assert.False(device.Services.Get<TeacherMode>().Active);
    }

    /// <summary>The teacher can see who has left, and is told why this pupil can't be renamed.</summary>
    [Fact]
    public void Pupil_who_left_class_is_shown_without_class()
    {
        using var device = BringIn("pupil-mia", "pupil-noah");
        fixture.Services.TestUserStore.Change(all => all.Classes.Count(one => one.Pupils.Remove("pupil-mia")));
        device.Tap("synchronize pupil-mia");
        device.Game.WaitForExternal(() => device.Children.Get("pupil-mia")!.Groups.Count == 0);
        device.Tap("edit pupil-mia");
        device.Type("Maja");
        device.Tap("done");
        device.WaitForText("Pebblecap.Profiles.HasLeft", "Mia");
    }

    [Fact]
    public async Task Uploaded_profiles_count_as_safe_without_network()
    {
        using var device = BringIn("pupil-mia", "pupil-noah");
        await fixture.WhileStopped(() =>
        {
            // All progress is in the cloud, so no service has to be asked.
            device.Tap("delete pupil-mia");
            device.Tap("Pebblecap.Yes");
            device.Game.WaitForExternal(() => device.Children.Count == 1);
            device.Tap("back");
            device.OpenTeacherTools();
            device.Tap("Pebblecap.Login.LogOut");
            device.Tap("Pebblecap.Yes");
            device.Tap("Pebblecap.TryAgain");
            device.WaitForText("Pebblecap.Login.LogoutOffline");
            device.SavePictures("school-13-safe-anyway");
        });
    }

    [Theory]
    [InlineData("deleted", "Pebblecap.StatusMenu.ClassGone")]
    [InlineData("given away", "Pebblecap.StatusMenu.ClassNotYours")]
    [InlineData("silent", "Pebblecap.StatusMenu.ClassCodeDisplayMessage")]
    public void Class_code_is_shown_only_for_own_class(string state, string words)
    {
        using var device = BringIn("pupil-mia");
        device.Tap("back");
        if (state == "silent") fixture.Services.FaultInjection.FaultMode = FaultMode.ConnectionDropped;
        else fixture.Services.TestUserStore.Change(all => state == "deleted"
            ? all.Classes.RemoveAll(one => one.Name == "1 A")
            : all.Classes[0].Teachers.RemoveAll(_ => true));
        device.OpenTeacherTools();
        device.Tap("Pebblecap.StatusMenu.ClassCode");
        device.WaitForText(words, "1 A");
    }

    /// <summary>A gateway error says nothing about classes, and an incomplete list may lack this one.</summary>
    [Theory]
    [InlineData(FaultMode.None, "nope9", "Pebblecap.ErrorMessage.NoOwnClassCode")]
    [InlineData(FaultMode.NotFound, "shel2", "Pebblecap.Dialog.SomethingWrong.Message")]
    [InlineData(FaultMode.MissingItems, "crab1", "Pebblecap.Dialog.SomethingWrong.Message")]
    public void Unknown_class_code_is_reported_only_by_the_school(FaultMode faultMode, string code, string words)
    {
        using var device = BringIn("pupil-mia");
        JoinClass(device, code, faultMode);
        device.WaitForText(words, code.ToUpperInvariant());
    }

    /// <summary>The teacher has stopped waiting when the school refuses the request, or when the window closes.</summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Late_failure_to_join_class_is_reported(bool closesGame)
    {
        using var device = BringIn("pupil-mia");
        var silence = new TaskCompletionSource();
        JoinClass(device, "shel2", FaultMode.None);
        (fixture.Services.FaultInjection.RequestGate, fixture.Services.FaultInjection.PathFilter) = (silence.Task, "class-2b/profiles");
        device.Game.Wait(5.6);
        device.Game.Tap("give up");
        device.WaitFor("Pebblecap.StatusMenu.JoinClass");
        if (closesGame) device.Restart(fixture.ResetFaults);
        fixture.Services.TestUserStore.Change(all => all.Classes.RemoveAll(one => one.Name == "2 B"));
        silence.SetResult();
        if (closesGame) device.WaitForScene("MainMenu");
        else device.Tap("close");
        device.Game.WaitForExternal(() => device.Services.Get<WebRequests>().PendingRequests == 0);
        device.Tap("children");
        device.PassGate();
        device.WaitForText("late-class", "Mia");
    }

    /// <summary>The icon is shown over the running game. It disappears without any input.</summary>
    [Fact]
    public async Task Offline_icon_disappears_when_network_returns()
    {
        using var device = BringIn("pupil-mia");
        device.Tap("back");
        device.Tap("launch");
        device.WaitForScene("OpeningFilm", "BeachChapter");
        device.Game.Load("BeachChapter");
        var icon = await LoseConnection();
        device.Game.WaitForExternal(() => icon.Opacity == 0, what: "no icon");

        async Task<OfflineNotice> LoseConnection()
        {
            await fixture.WhileStopped(() =>
            {
                device.Game.RunOnMainThread(() => device.Services.Get<PupilEditor>().Send(device.Children.Single(), isChanged: false));
                device.Tap("who plays menu");
                device.Game.WaitForExternal(() => Icon().Opacity == 1, what: "the icon");
            });
            return Icon();
        }

        OfflineNotice Icon() => device.Game.Game.Scenes.All<OfflineNotice>().Single();
    }

    /// <summary>The browser has returned to the game, but the server takes long to issue the token.</summary>
    [Fact]
    public void Slow_token_response_shows_spinner_not_dialog()
    {
        using var device = new SchoolTestDevice(fixture.Services);
        var silence = new TaskCompletionSource();
        (fixture.Services.FaultInjection.RequestGate, fixture.Services.FaultInjection.PathFilter) = (silence.Task, "/token");
        device.LogIn(UserType.Teacher, "Ada Berg");
        device.Game.WaitForExternal(() => fixture.Services.FaultInjection.DelayedCount > 0);
        device.Game.Wait(1);
        device.SavePictures("school-15-back-from-the-page");
        Assert.Empty(device.Services.Get<Screens>().Open);
        Assert.True(device.Services.Get<Scenes.SpinnerView>().Visible);
        silence.SetResult();
        device.WaitForScene("MainMenu");
    }

    /// <summary>The dialog must not send the teacher to look for a network fault.</summary>
    [Fact]
    public void Slow_login_service_is_not_reported_as_missing_network()
    {
        using var device = new SchoolTestDevice(fixture.Services);
        device.WaitFor("Teacher");
        device.TestTimeProvider.FollowsGameTime = true;
        fixture.Services.FaultInjection.FaultMode = FaultMode.Slow;
        device.Tap("Teacher");
        device.WaitForText("Pebblecap.Dialog.NoAnswer.Message");
    }

    [Theory]
    [InlineData(FaultMode.Slow)]
    [InlineData(FaultMode.LoginPortal)]
    public void Profile_list_reports_unusable_service_not_lost_network(FaultMode faultMode)
    {
        using var device = BringIn("pupil-mia");
        device.TestTimeProvider.FollowsGameTime = true;
        fixture.Services.FaultInjection.FaultMode = faultMode;
        device.Tap("synchronize pupil-mia");
        device.Game.WaitForExternal(() => device.Game.Game.Scenes.All<OfflineNotice>().First().Opacity == 1, what: "the icon");
        device.WaitForText("Pebblecap.Profiles.NoAnswer");
        device.SavePictures("school-08-slow");
    }

    /// <summary>The fault is on this computer. The teacher would wait for a service that answers.</summary>
    [Fact]
    public void Profile_list_does_not_blame_service_for_unreadable_save()
    {
        using var device = BringIn("pupil-noah");
        // This pupil has never played, so the game reads its file at each sync.
        var save = Path.Combine(device.Game.Folder, StorageUtility.GetProfileSavePath("pupil-noah"));
        using var otherProgram = new FileStream(save, FileMode.Create, FileAccess.Write, FileShare.None);
        device.Tap("synchronize pupil-noah");
        device.Game.WaitForExternal(() => device.Services.Get<ProfileSynchronizerManager>().State == SynchronizationState.Faulted);
        device.Game.Wait(1);
        Assert.Equal(0, device.Game.Game.Scenes.All<OfflineNotice>().First().Opacity);
    }

    /// <summary>The service answers, but the teacher must log in again. The login screen says so after the game.</summary>
    [Fact]
    public void Menu_in_game_does_not_blame_service_for_ended_login()
    {
        using var device = BringIn("pupil-mia");
        device.Tap("back");
        device.Tap("launch");
        device.WaitForScene("OpeningFilm", "BeachChapter");
        device.ExpireLogin(isRefused: true);
        device.Game.Load("BeachChapter");
        device.Game.RunOnMainThread(() => _ = device.Services.Get<ISyncProfileManager>().Synchronize(device.Children.Single()));
        device.Game.WaitForExternal(() => device.Services.Get<ProfileSynchronizerManager>().State == SynchronizationState.Faulted);
        device.Tap("who plays menu");
        device.Game.Wait(1);
        Assert.Equal(0, device.Game.Game.Scenes.All<OfflineNotice>().Single().Opacity);
    }

    /// <summary>"On this computer" is not the name of a class, so it is translated when it is shown.</summary>
    [Fact]
    public void Label_of_local_profiles_follows_current_language()
    {
        using var device = new SchoolTestDevice(null);
        device.WaitForScene("MainMenu");
        device.Game.RunOnMainThread(() => device.Services.Get<PupilEditor>().AddLocal("Toni", "crab"));
        device.Game.RunOnMainThread(() => device.Services.Get<LocaleManager>().SetLocaleUI("fi"));
        device.Game.RunOnMainThread(() => _ = device.Services.Get<Framework.Screens>().Show(new ProfileManagement()));
        device.WaitForText("Pebblecap.Profiles.LocalClassLabel");
        device.SavePictures("school-08-on-this-computer");
    }

    /// <summary>A local profile is in no cloud, and no login can restore it.</summary>
    [Fact]
    public void Deleted_local_profile_leaves_no_files()
    {
        using var device = new SchoolTestDevice(null);
        device.WaitForScene("MainMenu");
        device.Game.RunOnMainThread(() => device.Services.Get<PupilEditor>().AddLocal("Toni", "crab"));
        var toni = device.Children.Single();
        device.Game.RunOnMainThread(() => device.Services.Get<ProfileFiles>().Use(toni, file => file.Progress.Change(status => status.AssistMode = true)));
        device.OpenChildren();
        device.Tap("delete " + toni.Id);
        device.WaitForText("are-you-sure-you-want-to-delete-this-user-profile");
        device.Tap("Pebblecap.Yes");
        device.Game.WaitForExternal(() => device.Children.Count == 0);
        var folder = Path.Combine(device.Game.Folder, "data");
        device.Restart(() => Assert.DoesNotContain(Directory.GetFiles(folder), file => file.Contains(toni.Id) || File.ReadAllText(file).Contains("Toni")));
    }

    /// <summary>Joins a class, starting on the list of all profiles. Requests to `only` fail with `faultMode`.</summary>
    private void JoinClass(SchoolTestDevice device, string code, FaultMode faultMode, string only = "")
    {
        device.Tap("back");
        device.OpenTeacherTools();
        device.Tap("Pebblecap.StatusMenu.JoinClass");
        device.Tap("Pebblecap.Yes");
        (fixture.Services.FaultInjection.FaultMode, fixture.Services.FaultInjection.PathFilter) = (faultMode, only);
        device.Type(code);
        device.Tap("join");
    }

    /// <summary>Logs in a teacher and imports pupils. Ends on the list of all profiles.</summary>
    private SchoolTestDevice BringIn(params string[] pupils)
    {
        var device = new SchoolTestDevice(fixture.Services);
        device.LogIn(UserType.Teacher, "Ada Berg");
        device.WaitForScene("MainMenu");
        device.ImportPupils(pupils);
        return device;
    }

    /// <summary>A teacher logs out while the school answers slowly.</summary>
    private SchoolTestDevice LogOutSlowly()
    {
        var device = BringIn("pupil-mia");
        device.Tap("back");
        device.OpenTeacherTools();
        fixture.Services.FaultInjection.FaultMode = FaultMode.Slow;
        device.Tap("Pebblecap.Login.LogOut");
        device.Tap("Pebblecap.Yes");
        return device;
    }
}
