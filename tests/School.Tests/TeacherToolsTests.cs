using Pawnhollow.Backend;
using Pawnhollow.Core;
using Pawnhollow.Framework;
using Pawnhollow.LocalServices;
using Pawnhollow.Scenes;
using Pawnhollow.School;
using Pawnhollow.Sync;

namespace Pawnhollow.Tests;

/// <summary>The tools of teachers: importing classes, editing profiles, settings and logout, also with an unreliable network.</summary>
[SlowTest]
public sealed class TeacherToolsTests(ServicesFixture fixture) : IClassFixture<ServicesFixture>, IDisposable
{
    /// <summary>Number of pupils in the choir class.</summary>
    private const int ChoirSize = 30;

    /// <summary>A point without controls on all pages and dialogs.</summary>
    private static readonly System.Numerics.Vector2 EmptyPoint = new(640, 712);

    public void Dispose() => fixture.Services.TestUserStore.Reset();

    [Fact]
    public void Teacher_reaches_every_tool_from_menu()
    {
        // Add a licence for the licences page. In a release, the build adds them.
        var licences = Directory.CreateDirectory(Path.Combine(AppContext.BaseDirectory, "licences")).FullName;
        File.WriteAllText(Path.Combine(licences, "The painter of shapes.txt"),
            string.Concat(Enumerable.Repeat("You may use it, change it and hand it on. ", 900)));
        using var device = new SchoolTestDevice(fixture.Services);
        device.LogIn(UserType.Teacher, "Ada Berg");
        device.WaitForScene("MainMenu");
        device.ImportPupils("pupil-mia");
        device.Tap("back");
        device.Tap("new version");
        device.PassGate();
        device.WaitForText("Pebblecap.AppUpdateNotifier.UpdateAvailable.Message", "0.2.0");
        device.SavePictures("school-new");
        device.Tap("Pebblecap.Accept");
        device.SavePictures("school-07-new-seen");
        device.Tap("launch");
        device.WaitForScene("OpeningFilm");
        device.Game.Load("BeachChapter");
        device.Game.RunOnMainThread(() => ProgressOf(device, "pupil-mia", file => file.Progress.Change(status => status.AssistMode = true)));

        device.Tap("who plays menu");
        device.Tap("Pebblecap.StatusMenu.TeacherTools");
        device.PassGate();
        device.SavePictures("school-12-menu-teacher-plays");
        device.Tap("Pebblecap.StatusMenu.ClassCode");
        device.WaitForText("Pebblecap.StatusMenu.ClassCodeDisplayMessage", "1 A");
        device.SavePictures("school-15-class-code");
        device.Tap("close");
        device.Tap("Pebblecap.StatusMenu.JoinClass");
        device.Tap("Pebblecap.Yes");
        device.Type("shel2");
        device.SavePictures("school-03-in-game");
        device.Tap("join");
        device.Game.WaitForExternal(() => device.Children.Current!.Groups.Count == 2);
        Assert.Contains("pupil-mia", fixture.Services.TestUserStore.Read(all => all.Classes.Find(one => one.Code == "SHEL2")!.Pupils));

        device.Tap("Pebblecap.StatusMenu.Settings");
        device.WaitForText("Pebblecap.AppUpdateNotifier.UpdateAvailable.Message", "0.2.0");
        device.SavePictures("school-16-settings");
        device.Tap("legal");
        device.WaitFor("next page");
        device.SavePictures("school-17-legal-text");
        device.Tap("next page");
        device.Tap("close");
        device.Tap("report");
        device.Tap("Pebblecap.Yes");
        device.Tap("Pebblecap.Ok");
        Assert.Contains(fixture.Services.Received.Messages, message => message.Text.Contains("pupil-mia", StringComparison.Ordinal));
        device.Game.RunOnMainThread(() => device.Game.Game.Input.Press(device.Game.Game.Input.Find("start again")!.Value));
        device.Game.Wait(3.2);
        device.WaitForScene("OpeningFilm");
        Assert.False(ProgressOf(device, "pupil-mia", file => file.Progress.Status.AssistMode));
        device.Game.ExpectNoFailures();
    }

    /// <summary>Adults need the support most when their login fails.</summary>
    [Fact]
    public void Problem_report_can_be_sent_before_login()
    {
        using var device = new SchoolTestDevice(fixture.Services);
        device.WaitFor("Student");
        device.SavePictures("school-first");
        var count = fixture.Services.Received.Messages.Count;
        device.Tap("report");
        foreach (var digit in "4711") device.Tap($"{digit}");
        device.Tap("Pebblecap.Yes");
        device.Tap("Pebblecap.Ok");
        Assert.Equal(count + 1, fixture.Services.Received.Messages.Count);
        device.Game.ExpectNoFailures();
    }

    /// <summary>A setting gives each pupil an import button instead of a check box. An `IProfileLauncher` can replace the start of the game.</summary>
    [Fact]
    public void Pupils_are_imported_one_by_one_if_set()
    {
        var launcher = new ProfileLauncherSpy();
        using var device = new SchoolTestDevice(fixture.Services, more: game =>
        {
            game.Services.Unbind<SchoolSettings>();
            game.Services.Bind(new SchoolSettings { ImportMode = ProfileImportMode.Single });
            game.Services.Bind<IProfileLauncher>(launcher);
        });
        device.LogIn(UserType.Teacher, "Ada Berg");
        device.WaitForScene("MainMenu");
        device.OpenChildren();
        device.Tap("bring in");
        device.WaitFor("pupil pupil-mia");
        device.SavePictures("school-one-by-one");
        device.Tap("pupil pupil-mia");
        device.WaitFor("bring in");
        Assert.Equal(["pupil-mia"], device.Children.Select(child => child.Id));
        device.Tap("back");
        device.Tap("launch");
        Assert.Equal(("pupil-mia", "MainMenu"), (launcher.Child?.Id, device.Scene));
    }

    /// <summary>No profile is selected, for example when developers start the game directly in a chapter.</summary>
    [Fact]
    public void CurrentProfile_without_selection_is_not_in_cloud()
    {
        using var device = new SchoolTestDevice(fixture.Services);
        Assert.False(device.Services.Get<IChildrenCloud>().Knows(device.Services.Get<CurrentProfile>().Profile));
    }

    /// <summary>Without keyboard control, the switch of the screen reader is off and locked.</summary>
    [Fact]
    public void Screen_reader_requires_keyboard_mode()
    {
        using var device = new SchoolTestDevice(fixture.Services, more: game =>
        {
            game.Services.Unbind<AccessibilityManager>();
            new AccessibilityInstaller(new AccessibilitySettings { UseStub = false }).Install(game.Services);
        });
        var reader = device.Services.Get<AccessibilityManager>();
        device.LogIn(UserType.Teacher, "Ada Berg");
        device.WaitForScene("MainMenu");
        device.OpenTeacherTools();
        device.Tap("Pebblecap.StatusMenu.Settings");
        device.Tap("keyboard");
        device.Tap("read aloud");
        device.SavePictures("school-16-settings-reader");
        Assert.Equal((true, true), (reader.IsEnabled, reader.IsReaderEnabled));
        device.Game.RunOnMainThread(() => Assert.Single(device.Game.Game.Scenes.All<Slider>()).Value = 72.5f);
        device.Tap("keyboard");
        Assert.Equal((false, false, 72), (reader.IsEnabled, reader.IsReaderEnabled, reader.SpeechRate));
        device.Game.Tap("read aloud");
        device.Game.Wait(0.5);
        Assert.False(reader.IsReaderEnabled);
    }

    /// <summary>The board grows with each row of profiles. The name and the arrow buttons above it have to move up in time.</summary>
    [Fact]
    public void Main_menu_board_never_covers_selected_name()
    {
        using var device = new SchoolTestDevice(null);
        device.WaitForScene("MainMenu");
        while (device.Children.Count < 17)
        {
            device.Game.RunOnMainThread(() => device.Services.Get<PupilEditor>().AddLocal("Kim", Avatars.Names[0]));
            if (device.Children.Count == 1) continue;
            if (device.Children.Count == 2) device.Tap("child " + device.Children.First().Id);
            foreach (var (width, height) in new[] { (1280, 720), (960, 720), (720, 1280) })
            {
                device.Game.Game.Display.Resize(width, height);
                device.Game.Wait(0.1);
                // Half an arrow button, the frame of the board and half an avatar lie between these two points.
                var distance = Find("child " + device.Children.First().Id) - Find("right");
                Assert.True(distance > 90, $"{device.Children.Count} profiles, {width} x {height}: only {distance}");
            }
        }

        float Find(string name) => device.Game.Game.Input.Find(name)!.Value.Y;
    }

    /// <summary>A child who can't read looks for its face. A part of it has to be visible without scrolling.</summary>
    [Fact]
    public void Main_menu_shows_faces_of_row_below_board()
    {
        using var device = new SchoolTestDevice(null);
        device.WaitForScene("MainMenu");
        device.Game.RunOnMainThread(() =>
        {
            for (var i = 10; i < 27; i++) device.Children.Add(new Profile($"{i}", $"Kim {i}"));
        });
        device.Game.Wait(1);
        device.Game.Tap(device.Game.Game.Input.Find("child 26")!.Value - new System.Numerics.Vector2(0, 12));
        Assert.Equal("26", device.Children.Current!.Id);
    }

    /// <summary>The computer wakes up and syncs the whole class while the teacher already taps.</summary>
    [Fact]
    public void Profile_list_keeps_tap_while_pupil_is_synced()
    {
        using var device = new SchoolTestDevice(null);
        device.WaitForScene("MainMenu");
        device.Game.RunOnMainThread(() => device.Services.Get<PupilEditor>().AddLocal("Kim", Avatars.Names[0]));
        var kim = device.Children.Single();
        device.OpenChildren();
        var button = device.Game.Game.Input.Find("edit " + kim.Id)!.Value;
        device.Game.Game.Input.Press(button);
        device.Game.Step(2);
        device.Game.RunOnMainThread(() => device.Children.Update(kim));
        device.Game.Step(2);
        device.Game.Game.Input.Release(button);
        device.Game.Wait(0.5);
        Assert.IsType<ProfileEditorView>(device.Services.Get<Screens>().Open[^1]);
    }

    /// <summary>Two children stand at the screen. One has pressed play, and the other one already taps its own face.</summary>
    [Fact]
    public void Main_menu_starts_game_of_child_who_pressed_play()
    {
        using var device = new SchoolTestDevice(null);
        device.WaitForScene("MainMenu");
        foreach (var name in new[] { "Mia", "Noah" }) device.Game.RunOnMainThread(() => device.Services.Get<PupilEditor>().AddLocal(name, Avatars.Names[0]));
        device.Tap("child " + device.Children.First().Id);
        device.Game.Tap("launch");
        device.Game.Step(5);
        device.Game.Tap("child " + device.Children.Last().Id);
        device.WaitForScene("OpeningFilm");
        Assert.Equal("Mia", device.Services.Get<IProfileSessionManager>().Current!.Profile.Nickname);
    }

    /// <summary>The list is sorted. A teacher who does not see the typed name thinks that the child is lost, and adds it again.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Profile_list_scrolls_to_new_or_renamed_profile(bool isRenamed)
    {
        using var device = new SchoolTestDevice(null);
        device.WaitForScene("MainMenu");
        for (var i = 0; i < 10; i++) device.Game.RunOnMainThread(() => device.Services.Get<PupilEditor>().AddLocal("Kim", Avatars.Names[0]));
        device.OpenChildren();
        device.Tap(isRenamed ? "edit " + device.Children.First().Id : "new child");
        device.Type("Zoe");
        device.Tap("done");
        Assert.NotNull(device.Game.Game.Input.Find("edit " + device.Children.Single(child => child.Nickname == "Zoe").Id));
    }

    [Fact]
    public void Profile_editor_can_keep_changes_on_close()
    {
        using var device = new SchoolTestDevice(null);
        device.WaitForScene("MainMenu");
        Assert.Equal("Kim", Edit(() => device.Tap("close"))?.Name);
        Assert.Null(Edit(() => device.Game.Press(Key.Escape)));

        ProfileEdit? Edit(Action close)
        {
            Task<ProfileEdit?>? edit = null;
            var editor = new ProfileEditorView("", Avatars.Names[0]) { ValidatesOnClose = true };
            device.Game.RunOnMainThread(() => edit = device.Services.Get<Screens>().Ask(editor));
            device.Game.Wait(1);
            device.Type("Kim");
            close();
            device.Game.Wait(1);
            Assert.True(edit!.IsCompleted);
            return edit.Result;
        }
    }

    /// <summary>A teacher without a mouse looks through the avatars with Enter.</summary>
    [Fact]
    public void Profile_editor_keeps_focus_on_arrow_after_Enter()
    {
        using var device = new SchoolTestDevice(null);
        device.WaitForScene("MainMenu");
        device.Game.RunOnMainThread(() => _ = device.Services.Get<Screens>().Ask(new ProfileEditorView("Kim", Avatars.Names[0])));
        device.Game.Wait(1);
        for (var i = 0; i < 4; i++) device.Game.Press(Key.Tab);
        device.Game.Press(Key.Enter);
        Assert.Equal("right", device.Game.Game.Input.Focus.Control?.GameObject.Name);
    }

    /// <summary>A click on the paper takes the focus from the name. Enter must not press the close button then.</summary>
    [Fact]
    public void Enter_discards_no_name_after_click_beside_it()
    {
        using var device = new SchoolTestDevice(null);
        device.WaitForScene("MainMenu");
        Task<ProfileEdit?>? edit = null;
        device.Game.RunOnMainThread(() => edit = device.Services.Get<Screens>().Ask(new ProfileEditorView("Kim", Avatars.Names[0])));
        device.Game.Wait(1);
        device.Type("Tom");
        device.Game.Tap("frame-message");
        device.Game.Press(Key.Enter);
        device.Game.Press(Key.Enter);
        device.Game.Wait(1);
        Assert.False(edit!.IsCompleted);
    }

    [Fact]
    public void Class_list_scrolls_when_child_has_many_classes()
    {
        using var device = new SchoolTestDevice(fixture.Services);
        device.LogIn(UserType.Teacher, "Ada Berg");
        device.WaitForScene("MainMenu");
        device.ImportPupils("pupil-mia", "pupil-noah");
        var mia = device.Children.Get("pupil-mia")!;
        device.Game.RunOnMainThread(() =>
        {
            mia.Groups = [.. new[] { "1 A", "Choir", "Chess club", "Garden", "Theatre" }.Select(name => new GroupInfo { Id = name, Name = name })];
            device.Children.Update(mia);
        });
        device.Game.Wait(0.5);
        device.SavePictures("school-08-many-classes");
        Assert.True(Classes().Range > 0);
        device.Tap("back");
        device.Tap("child pupil-mia");
        device.OpenTeacherTools();
        device.SavePictures("school-12-many-classes");
        Assert.True(Classes().Range > 0);
        // The question for which class to show the code must scroll, too. Otherwise its close button would be outside the window.
        device.Game.RunOnMainThread(() => _ = device.Services.Get<Screens>().Ask(new ClassChoice([.. mia.Groups, .. mia.Groups]) { HasCloseButton = true }));
        device.SavePictures("school-15-many-classes");
        Assert.InRange(device.Game.Game.Input.Find("close")!.Value.Y, 0, 720);
        device.Game.ExpectNoFailures();

        ScrollArea Classes() => device.Game.Game.Scenes.All<ScrollArea>().Single(area => area is { Sideways: true, IsActive: true });
    }

    [Fact]
    public void Class_import_rename_and_logout_survive_network_failures()
    {
        var services = fixture.Services;
        services.TestUserStore.Change(all =>
        {
            for (var i = 0; i < 28; i++)
            {
                all.People.Add(new() { Id = $"pupil-{i:00}", Role = Role.Pupil, Name = $"Child {i:00}" });
                all.Classes[i % 2].Pupils.Add($"pupil-{i:00}");
            }
            return true;
        });
        using var device = new SchoolTestDevice(services);
        device.LogIn(UserType.Teacher, "Ada Berg");
        device.WaitForScene("MainMenu");
        device.ImportPupils("pupil-noah");

        // The connection fails in the middle. The error is shown once, and the missing pupils are imported afterwards.
        device.Tap("bring in");
        TickAll(device);
        (services.FaultInjection.FaultMode, services.FaultInjection.PathFilter) = (FaultMode.ConnectionDropped, "pupil-1");
        device.Tap("import");
        device.WaitForText("Pebblecap.Dialog.NoConnection.Message");
        device.Tap("Pebblecap.Ok");
        device.WaitFor("bring in");
        Assert.InRange(device.Children.Count, 8, 29);
        fixture.ResetFaults();
        device.Tap("bring in");
        TickAll(device);
        device.Tap("import");
        device.WaitFor("bring in");
        Assert.Equal(31, device.Children.Count);
        device.SavePictures("school-08-two-classes");

        // The list keeps its scroll position, or teachers would have to scroll again for each of the last pupils.
        device.Game.RunOnMainThread(() => List().Offset = 900);
        device.Tap("edit pupil-mia");
        device.Tap("right");
        device.Tap("done");
        device.WaitFor("edit pupil-mia");
        Assert.Equal(900, List().Offset);
        device.Game.RunOnMainThread(() => List().Offset = 0);

        // A new name on one computer arrives on the other, in both directions.
        using var other = new SchoolTestDevice(services);
        other.LogIn(UserType.Teacher, "Ada Berg");
        other.WaitForScene("MainMenu");
        other.ImportPupils("pupil-00");
        Rename(other, "Adam");
        Synchronize(device);
        Assert.Equal("Adam", device.Children.Get("pupil-00")!.Nickname);
        Rename(device, "Anna");
        Synchronize(other);
        Assert.Equal("Anna", other.Children.Get("pupil-00")!.Nickname);
        device.Tap("edit pupil-00");
        Rename(other, "Alma");
        device.Game.RunToEnd(() => device.Services.Get<ISyncProfileManager>().Synchronize(device.Children.Get("pupil-00")!));
        device.Tap("right");
        device.Tap("done");
        device.WaitFor("edit pupil-00");
        Assert.Equal("Alma", services.TestUserStore.Find("pupil-00")!.Name);

        // The new avatar is sent, but the new name fails. Then both are reset everywhere.
        var face = device.Children.Get("pupil-00")!.Avatar;
        (services.FaultInjection.FaultMode, services.FaultInjection.PathFilter) = (FaultMode.ServerError, "profiles/pupil-00");
        device.Tap("edit pupil-00");
        device.Type("An");
        device.Tap("right");
        device.Type("ton");
        device.Game.Tap(EmptyPoint);
        device.Tap("done");
        device.Tap("Pebblecap.Ok");
        // The dialog keeps the typed name.
        device.WaitFor("done");
        Assert.Equal("Anton", device.Game.Game.Scenes.All<TextField>().Single().Value);
        device.Tap("close");
        fixture.ResetFaults();
        Synchronize(device);
        Synchronize(other);
        Assert.Equal(("Alma", face), (other.Children.Get("pupil-00")!.Nickname, other.Children.Get("pupil-00")!.Avatar));

        // A profile with progress that is not in the cloud is deleted only after a second confirmation.
        services.FaultInjection.FaultMode = FaultMode.ConnectionDropped;
        device.Game.RunOnMainThread(() =>
            ProgressOf(device, "pupil-00", file => file.Progress.Change(status => (status.Save = new Save()).SetSaveEntityData("a shell", "{}"))));
        device.Tap("delete pupil-00");
        device.Tap("Pebblecap.Yes");
        device.WaitFor("Pebblecap.Profiles.Delete.Warn.DeleteAnyways");
        device.SavePictures("school-10-warning");
        device.Tap("Pebblecap.No");
        Assert.NotNull(device.Children.Get("pupil-00"));
        device.Tap("delete pupil-00");
        device.Tap("Pebblecap.Yes");
        device.Tap("Pebblecap.Profiles.Delete.Warn.DeleteAnyways");
        Assert.Equal(30, device.Children.Count);
        fixture.ResetFaults();

        // The upload of one profile fails: the teacher sees why, and finds all profiles again at the next login.
        device.Game.RunOnMainThread(() => ProgressOf(device, "pupil-02", file => file.Progress.Change(status => status.AssistMode = true)));
        (services.FaultInjection.FaultMode, services.FaultInjection.PathFilter) = (FaultMode.ServerError, "pupil-02");
        device.Tap("back");
        device.OpenTeacherTools();
        device.Tap("Pebblecap.Login.LogOut");
        device.Tap("Pebblecap.Yes");
        device.WaitFor("Pebblecap.TryAgain");
        device.WaitForText("Pebblecap.Dialog.SomethingWrong.Message");
        device.SavePictures("school-13-one-fails");
        device.Tap("Pebblecap.TryAgain");
        device.Tap("Pebblecap.Login.LogoutAnyways");
        device.WaitForScene("Login");
        Assert.Empty(device.Children);
        fixture.ResetFaults();
        device.LogIn(UserType.Teacher, "Ada Berg");
        device.WaitForScene("MainMenu");
        Assert.Equal(30, device.Children.Count);
        Assert.True(ProgressOf(device, "pupil-02", file => file.Progress.Status.AssistMode));
        device.Game.ExpectNoFailures();

        ScrollArea List() => device.Game.Game.Scenes.All<ProfileManagement>().Single().GameObject.AllBelow<ScrollArea>().Single();
    }

    /// <summary>
    /// The school does not answer, but may have received the request. After cancelling, nothing has changed on this computer or at the
    /// school.
    /// </summary>
    [Fact]
    public void Cancelled_rename_or_deletion_changes_nothing()
    {
        using var device = new SchoolTestDevice(fixture.Services);
        device.LogIn(UserType.Parent, "Eva Lind");
        device.WaitForScene("MainMenu");
        device.ImportPupils("pupil-ida");
        var face = device.Children.Single().Avatar;
        var silence = new TaskCompletionSource();
        fixture.Services.FaultInjection.ResponseGate = silence.Task;
        device.Tap("edit pupil-ida");
        device.Type("Idun");
        device.Tap("right");
        device.Tap("done");
        device.Game.WaitForExternal(() => fixture.Services.TestUserStore.Find("pupil-ida")!.Name == "Idun");
        StopWaiting();
        // Don't use `FaultMode.Slow`: retries in the background would still get no answer long after the fault is over.
        fixture.Services.FaultInjection.RequestGate = silence.Task;
        device.Tap("delete pupil-ida");
        device.Tap("Pebblecap.Yes");
        StopWaiting();
        fixture.ResetFaults();
        silence.SetResult();
        device.Game.WaitForExternal(() => fixture.Services.TestUserStore.Find("pupil-ida")!.Name == "Ida");
        device.WaitForText("Pebblecap.Profiles.Safe");
        var ida = Assert.Single(device.Children);
        Assert.Equal(("Ida", face), (ida.Nickname, ida.Avatar));
        device.Game.ExpectNoFailures();

        void StopWaiting()
        {
            device.Game.Wait(5.1);
            device.Game.Press(Key.Escape);
            device.WaitFor("edit pupil-ida");
        }
    }

    /// <summary>An adult who is signed in does not need the teacher's code, and no child finds the tools open.</summary>
    [Fact]
    public void Teacher_tools_close_when_teacher_leaves_them()
    {
        using var device = new SchoolTestDevice(fixture.Services);
        device.LogIn(UserType.Parent, "Eva Lind");
        device.WaitForScene("MainMenu");
        // After a login, the gate would only be in the way of an adult who sets the computer up.
        device.Tap("children");
        Assert.IsType<ProfileManagement>(device.Services.Get<Screens>().Open[^1]);
        device.Tap("back");
        device.ImportPupils("pupil-ida");
        device.Tap("back");
        ExpectGate();
        device.OpenTeacherTools();
        device.Tap("close");
        ExpectGate();
        device.Tap("launch");
        device.WaitForScene("OpeningFilm");
        device.Game.Load("BeachChapter");
        device.Tap("who plays menu");
        device.Tap("Pebblecap.StatusMenu.TeacherTools");
        device.PassGate();
        device.Tap("Pebblecap.StatusMenu.OtherChild");
        device.WaitForScene("MainMenu");
        ExpectGate();
        device.Game.RunToEnd(() => device.Services.Get<ILoginAccessController>().ForceLogout());
        device.LogIn(UserType.Parent, "Eva Lind");
        device.WaitForScene("MainMenu");
        Assert.Single(device.Children);
        ExpectGate();

        void ExpectGate()
        {
            device.Tap("children");
            Assert.IsType<NumberWordsGate>(device.Services.Get<Screens>().Open[^1]);
            device.Tap("close");
        }
    }

    /// <summary>The teacher works on the website or has left the room, and a child may come first.</summary>
    [Fact]
    public void Open_teacher_page_asks_for_adult_after_ten_minutes()
    {
        using var device = new SchoolTestDevice(fixture.Services);
        device.LogIn(UserType.Teacher, "Ada Berg");
        device.WaitForScene("MainMenu");
        device.OpenChildren();
        device.Tap("bring in");
        device.Tap("pupil pupil-mia");
        Leave(TimeSpan.FromMinutes(9));
        device.Tap("pupil pupil-mia");
        device.Tap("pupil pupil-mia");
        Leave(TimeSpan.FromMinutes(11));
        device.Tap("pupil pupil-noah");
        device.PassGate();
        device.Tap("import");
        device.Game.WaitForExternal(() => device.Children.Count > 0);
        Assert.Equal("pupil-mia", Assert.Single(device.Children).Id);
        device.WaitFor("delete pupil-mia");
        Leave(TimeSpan.FromHours(18));
        device.Tap("delete pupil-mia");
        Assert.IsType<NumberWordsGate>(device.Services.Get<Screens>().Open[^1]);
        device.SavePictures("school-08-asks-again");
        device.Tap("close");
        // The question whether to log out is a teacher's page, too.
        device.Tap("menu");
        device.Tap("Pebblecap.Login.LogOut");
        device.PassGate();
        device.WaitFor("Pebblecap.Yes");
        // The computer sleeps, and reports the tap that wakes it in its first frame.
        var yes = device.Game.Game.Input.Find("Pebblecap.Yes")!.Value;
        device.TestTimeProvider.Advance(TimeSpan.FromMinutes(11));
        device.Game.Game.Input.Press(yes);
        device.Game.Game.Input.Release(yes);
        device.Game.Wait(1);
        Assert.IsType<NumberWordsGate>(device.Services.Get<Screens>().Open[^1]);
        // A child can't answer, and plays.
        device.Tap("close");
        device.Tap("launch");
        device.WaitForScene("OpeningFilm", "BeachChapter");

        void Leave(TimeSpan time)
        {
            device.Game.RunOnMainThread(() => device.Game.Game.SetSuspended(true));
            device.TestTimeProvider.Advance(time);
            device.Game.RunOnMainThread(() => device.Game.Game.SetSuspended(false));
            device.Game.Wait(1);
        }
    }

    /// <summary>Each response takes 0.2 s, and a pupil needs several of them.</summary>
    [Fact]
    public void Class_of_thirty_imports_in_10_s_and_logs_out_in_5_s()
    {
        using var device = SelectChoir();
        device.TestTimeProvider.FollowsGameTime = true;
        (fixture.Services.FaultInjection.FaultMode, fixture.Services.FaultInjection.Delay, fixture.Services.FaultInjection.Clock) =
            (FaultMode.Slow, TimeSpan.FromSeconds(0.2), device.TestTimeProvider);
        Assert.InRange(TimeUntil("import", count: ChoirSize), 1, 10);
        device.Tap("back");
        device.OpenTeacherTools();
        device.Tap("Pebblecap.Login.LogOut");
        Assert.InRange(TimeUntil("Pebblecap.Yes", count: 0), 1, 5);

        double TimeUntil(string touched, int count)
        {
            var start = device.Game.Game.Clock.RealTime;
            device.Tap(touched);
            device.Game.WaitForExternal(() => device.Children.Count == count);
            return device.Game.Game.Clock.RealTime - start;
        }
    }

    /// <summary>The teacher stops waiting for a slow pupil. The others stay, and the slow one can be imported again.</summary>
    [Fact]
    public void Slow_pupil_does_not_delay_import_of_class()
    {
        using var device = SelectChoir();
        (fixture.Services.FaultInjection.FaultMode, fixture.Services.FaultInjection.PathFilter) = (FaultMode.Slow, "singer-05");
        device.Tap("import");
        device.WaitForText("Pebblecap.Profiles.Import.Arrived", ChoirSize - 1, ChoirSize);
        device.Game.Wait(5);
        device.SavePictures("school-11-arriving");
        device.Game.Tap("give up");
        device.WaitFor("import");
        fixture.ResetFaults();
        device.Game.WaitForExternal(() => device.Services.Get<WebRequests>().PendingRequests == 0);
        Assert.Equal(ChoirSize - 1, device.Children.Count);
        device.Tap("import");
        device.Game.WaitForExternal(() => device.Children.Count == ChoirSize);
        device.Game.ExpectNoFailures();
    }

    /// <summary>On a weak network, the teacher would have to repeat the import of a class several times.</summary>
    [Fact]
    public void Pupil_lost_by_weak_network_arrives_in_same_import()
    {
        using var device = SelectChoir();
        (fixture.Services.FaultInjection.FaultMode, fixture.Services.FaultInjection.PathFilter) = (FaultMode.ConnectionDropped, "singer-05");
        device.Game.Game.Log.Written += line =>
        {
            if (line.Message.Contains("singer-05 could not be imported", StringComparison.Ordinal)) fixture.ResetFaults();
        };
        device.Tap("import");
        device.WaitFor("bring in");
        Assert.Equal(ChoirSize, device.Children.Count);
    }

    /// <summary>The school does not answer. After cancelling, the same class is open, with the same ticks.</summary>
    [Fact]
    public void Cancelled_import_returns_to_selected_class()
    {
        using var device = SelectChoir();
        fixture.Services.FaultInjection.FaultMode = FaultMode.Slow;
        device.Tap("import");
        device.Game.Wait(5.1);
        device.Game.Tap("give up");
        device.WaitFor("import");
        Assert.True(device.Game.Game.Scenes.All<Toggle>().Single(tab => tab.GameObject.Name == "Choir").Value);
    }

    /// <summary>The access token expires again and again during a lesson. Each request renews it without a new login.</summary>
    [Fact]
    public void Teacher_stays_logged_in_when_access_token_expires()
    {
        using var device = new SchoolTestDevice(fixture.Services);
        device.LogIn(UserType.Teacher, "Ada Berg");
        device.WaitForScene("MainMenu");
        device.ExpireLogin();
        device.ImportPupils("pupil-noah");
        device.Tap("back");
        device.OpenTeacherTools();
        device.Tap("Pebblecap.StatusMenu.JoinClass");
        device.Tap("Pebblecap.Yes");
        device.ExpireLogin();
        // Another teacher may have a class with this code.
        device.Type("nope9");
        device.Tap("join");
        device.WaitForText("Pebblecap.ErrorMessage.NoOwnClassCode", "NOPE9");
        device.Tap("Pebblecap.TryAgain");
        device.Type("shel2");
        device.Tap("join");
        device.Game.WaitForExternal(() => device.Children.Single().Groups.Count == 2);
        device.ExpireLogin();
        device.Tap("Pebblecap.Login.LogOut");
        device.Tap("Pebblecap.Yes");
        device.WaitForScene("Login");
        device.Game.ExpectNoFailures();
    }

    /// <summary>
    /// The first teacher's profiles had to stay on this computer. Then a colleague who also teaches one of the pupils logs in and out. The first
    /// teacher has to import only that pupil again.
    /// </summary>
    [Fact]
    public void Colleagues_session_takes_only_pupils_that_were_imported()
    {
        fixture.Services.TestUserStore.Change(all =>
        {
            all.Classes[0].Teachers.Add("teacher-ben");
            return true;
        });
        using var device = new SchoolTestDevice(fixture.Services);
        device.LogIn(UserType.Teacher, "Ada Berg");
        device.WaitForScene("MainMenu");
        device.ImportPupils("pupil-mia", "pupil-noah");
        device.Game.RunToEnd(() => device.Services.Get<ILoginAccessController>().Logout(forceLogout: true));
        device.LogIn(UserType.Teacher, "Ben Holm");
        device.WaitForScene("MainMenu");
        Assert.Empty(device.Children);
        device.ImportPupils("pupil-mia");
        // The import of the other pupil fails, so its profile still belongs to the first teacher.
        device.Tap("bring in");
        device.Tick("pupil pupil-noah");
        (fixture.Services.FaultInjection.FaultMode, fixture.Services.FaultInjection.PathFilter) = (FaultMode.Forbidden, "pupil-noah");
        device.Tap("import");
        device.Tap("Pebblecap.Ok");
        fixture.ResetFaults();
        Assert.Equal("teacher-ada", device.Services.Get<ProfileArchive>().Find("pupil-noah")!.Account);
        device.Game.RunToEnd(() => device.Services.Get<ILoginAccessController>().Logout());
        device.LogIn(UserType.Teacher, "Ada Berg");
        device.WaitForScene("MainMenu");
        Assert.Equal("Noah", Assert.Single(device.Children).Nickname);
        device.Game.ExpectNoFailures();
    }

    /// <summary>Teachers create a class on the website that the game has opened, and come back.</summary>
    [Fact]
    public void Class_created_on_website_appears_after_return()
    {
        using var device = new SchoolTestDevice(fixture.Services);
        device.LogIn(UserType.Teacher, "Ben Holm");
        device.WaitFor("open website");
        fixture.Services.TestUserStore.Change(all =>
        {
            all.Classes.Add(new() { Id = "class-3c", Name = "3 C", Code = "STAR3", Teachers = ["teacher-ben"] });
            return 1;
        });
        device.Tap("open website");
        device.WaitForScene("MainMenu");
        // The invitation also leads to the import, and so does the one on the next page.
        device.Tap("invitation");
        device.Tap("invitation");
        device.WaitFor("3 C");
        device.Game.Game.SetFocused(false);
        fixture.Services.TestUserStore.Change(all =>
        {
            all.Classes.Find(one => one.Name == "3 C")!.Pupils.Add("pupil-leo");
            return 1;
        });
        device.Game.Wait(1);
        device.Game.Game.SetFocused(true);
        device.Tap("pupil pupil-leo");
        device.Game.Tap(EmptyPoint);
        // The list is refreshed when the window gets the focus again. This time that fails, and the pupil stays ticked.
        device.Game.Game.SetFocused(false);
        fixture.Services.FaultInjection.FaultMode = FaultMode.ServerError;
        device.Game.Wait(1);
        device.Game.Game.SetFocused(true);
        device.Game.Wait(1);
        fixture.ResetFaults();
        device.Tap("import");
        device.Game.WaitForExternal(() => device.Children.Get("pupil-leo") is not null);
        device.Game.ExpectNoFailures();
    }

    /// <summary>A new teacher makes a class on the website first, and must learn here how the pupils get into it.</summary>
    [Theory]
    [InlineData("Full", "Import.EmptyClass")]
    [InlineData("TeacherOnly", "Import.EmptyClass.TeacherOnly")]
    public void Empty_class_tells_how_pupils_join(string loginMode, string text)
    {
        fixture.Services.TestUserStore.Change(all => all.Classes.Sum(one => one.Pupils.RemoveAll(_ => true)));
        using var device = new SchoolTestDevice(fixture.Services, loginMode);
        device.LogIn(UserType.Teacher, "Ada Berg");
        device.WaitForScene("MainMenu");
        device.OpenChildren();
        device.Tap("bring in");
        device.WaitForText(text);
        device.SavePictures($"school-empty-class-{loginMode}");
    }

    /// <summary>The French text is the longest one. The characters stand to the right of the list, 414 pixels from the edge of the window.</summary>
    [Fact]
    public void Characters_do_not_cover_note_that_there_is_no_class()
    {
        fixture.Services.TestUserStore.Change(all => all.Classes.RemoveAll(_ => true));
        using var device = new SchoolTestDevice(fixture.Services, "TeacherOnly");
        device.LogIn(UserType.Teacher, "Ada Berg");
        device.WaitForScene("MainMenu");
        device.OpenChildren();
        device.Tap("bring in");
        device.Game.RunOnMainThread(() => device.Services.Get<Localisation.LocaleManager>().SetLocaleUI("fr"));
        device.WaitForText("Pebblecap.Profiles.Import.Empty");
        device.SavePictures("school-no-class");
        var words = device.Services.Get<Localisation.Texts>().Get("Pebblecap.Profiles.Import.Empty");
        var note = device.Game.Game.Scenes.All<Label>().Single(label => label.Text == words);
        Assert.InRange(note.FromScreen(new(1280 - 414, 0)).X, (1 - note.Pivot.X) * note.Width, 1280);
    }

    [Fact]
    public void Ten_quick_taps_on_version_log_test_error()
    {
        using var device = new SchoolTestDevice(null);
        device.WaitForScene("MainMenu");
        device.OpenTeacherTools();
        device.Tap("Pebblecap.StatusMenu.Settings");
        device.WaitFor("version");
        for (var i = 0; i < 19; i++)
        {
            if (i == 9) device.Game.Wait(0.3);
            Assert.Empty(device.Game.Failures);
            device.Game.Tap("version");
        }
        device.Game.Wait(0.1);
        Assert.Equal(2, device.Game.Failures.Count());
    }

    /// <summary>
    /// A profile is safe when the cloud has all its progress. Without a connection, new progress is only on this computer.
    /// </summary>
    [Fact]
    public void Profile_list_shows_backup_state_of_each_pupil()
    {
        using var device = new SchoolTestDevice(fixture.Services);
        device.LogIn(UserType.Teacher, "Ada Berg");
        device.WaitForScene("MainMenu");
        device.ImportPupils("pupil-mia");
        device.WaitForText("Pebblecap.Profiles.Safe");
        ExpectStatusIcon("ok");
        fixture.Services.FaultInjection.FaultMode = FaultMode.ConnectionDropped;
        // After sleep, the computer first asks for new details such as the name.
        var synchronizer = (CompositeSynchronizer)device.Services.Get<ProfileSynchronizerManager>().GetOrCreate(device.Children.Get("pupil-mia")!);
        foreach (var details in synchronizer.Synchronizers.Skip(1)) device.Game.RunToEnd(() => details.Synchronize());
        Assert.Equal((SynchronizationState.Faulted, BackupState.Safe),
            (synchronizer.State, device.Services.Get<BackupStatus>().Of(device.Children.Get("pupil-mia")!)));
        // All progress is in the cloud already, so it is safe even without a connection.
        device.Tap("synchronize pupil-mia");
        device.Game.WaitForExternal(() => device.Services.Get<ProfileSynchronizerManager>().State == SynchronizationState.Faulted);
        device.Game.Wait(1);
        device.WaitForText("Pebblecap.Profiles.Safe");
        ExpectStatusIcon("ok");
        device.Game.RunOnMainThread(() => ProgressOf(device, "pupil-mia", file => file.Progress.Change(status =>
            (status.Save = new Save()).SetSaveEntityData("a shell", "{}"))));
        device.Tap("synchronize pupil-mia");
        device.WaitForText("Pebblecap.Profiles.OnlyHere");
        ExpectStatusIcon("error");
        var safe = device.Services.Get<Localisation.Texts>().Get("Pebblecap.Profiles.Safe");
        Assert.DoesNotContain(device.Game.Game.Scenes.All<Label>(), label => label.Text == safe);
        device.Tap("back");
        device.OpenTeacherTools();
        device.WaitForText("Pebblecap.Profiles.Offline");
        device.SavePictures("school-12-menu-offline");
        // The game notices by itself that the connection is back.
        fixture.ResetFaults();
        ExpectStatusIcon("ok");

        // The status icon is in the menu behind the list.
        void ExpectStatusIcon(string look)
        {
            var picture = device.Game.Game.Content.Get<Picture>("interface/school#lamp-" + look);
            var lamp = device.Game.Game.Scenes.All<SyncStatusIcon>(includeInactive: true).First().GameObject.AllBelow<Image>().Single();
            device.Game.WaitForExternal(() => lamp.Picture == picture, what: look);
        }
    }

    private static T ProgressOf<T>(SchoolTestDevice device, string child, Func<ProfileFile, T> use) =>
        device.Services.Get<ProfileFiles>().Use(device.Children.Get(child)!, use);

    private static void ProgressOf(SchoolTestDevice device, string child, Action<ProfileFile> use) =>
        device.Services.Get<ProfileFiles>().Use(device.Children.Get(child)!, use);

    private static void TickAll(SchoolTestDevice device)
    {
        foreach (var tab in new[] { "1 A", "2 B" })
        {
            device.Tap(tab);
            device.Tick("pupil ");
        }
    }

    private static void Rename(SchoolTestDevice device, string name)
    {
        device.Tap("edit pupil-00");
        device.Type(name);
        device.Tap("done");
        device.WaitFor("edit pupil-00");
    }

    private static void Synchronize(SchoolTestDevice device, string child = "pupil-00")
    {
        device.Tap("synchronize " + child);
        var synchronizer = device.Services.Get<ProfileSynchronizerManager>().GetOrCreate(device.Children.Get(child)!);
        device.Game.WaitForExternal(() => !synchronizer.IsSynchronizing);
    }

    /// <summary>Logs in an adult who selects the whole choir class.</summary>
    private SchoolTestDevice SelectChoir()
    {
        fixture.Services.TestUserStore.Change(all =>
        {
            all.Classes.Add(new() { Id = "class-choir", Name = "Choir", Code = "SONG7", Teachers = ["parent-eva"] });
            for (var i = 0; i < ChoirSize; i++)
            {
                all.People.Add(new() { Id = $"singer-{i:00}", Role = Role.Pupil, Name = $"Singer {i:00}" });
                all.Classes[^1].Pupils.Add($"singer-{i:00}");
            }
            return true;
        });
        var device = new SchoolTestDevice(fixture.Services);
        device.LogIn(UserType.Parent, "Eva Lind");
        device.WaitForScene("MainMenu");
        device.OpenChildren();
        device.Tap("bring in");
        device.Tap("Choir");
        device.Tap("all of class-choir");
        return device;
    }

    private sealed class ProfileLauncherSpy : IProfileLauncher
    {
        public IProfile? Child { get; private set; }

        public Task LaunchProfile(IProfile profile)
        {
            Child = profile;
            return Task.CompletedTask;
        }
    }
}
