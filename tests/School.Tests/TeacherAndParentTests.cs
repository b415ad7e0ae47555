using Pawnhollow.Backend;
using Pawnhollow.Localisation;
using Pawnhollow.LocalServices;
using Pawnhollow.School;
using Pawnhollow.Sync;

namespace Pawnhollow.Tests;

/// <summary>Teachers and parents, who manage many profiles on one computer.</summary>
public sealed class TeacherAndParentTests(ServicesFixture fixture) : IClassFixture<ServicesFixture>
{
    [Fact]
    public void Teacher_imports_class_and_pupil_plays()
    {
        using var device = new SchoolTestDevice(fixture.Services);
        device.LogIn(UserType.Teacher, "Ada Berg");
        device.WaitForScene("MainMenu");
        device.SavePictures("school-07-nobody");
        device.OpenChildren();
        device.Tap("bring in");
        device.Tap("pupil pupil-mia");
        device.Tap("row pupil-noah");
        device.SavePictures("school-11-bring-in");
        device.Tap("code of class-1a");
        device.WaitForText("Pebblecap.StatusMenu.ClassCodeDisplayMessage", "1 A");
        device.Tap("close");
        device.Tap("import");
        device.Game.WaitForExternal(() => device.Children.Count == 2);
        device.WaitFor("delete pupil-mia");
        device.SavePictures("school-08-children");
        device.Tap("edit pupil-mia");
        device.WaitFor("done");
        device.SavePictures("school-09-editor");
        device.Type("Mia-Sofie Andersson Berg");
        device.Tap("done");
        device.Game.WaitForExternal(() => fixture.Services.TestUserStore.Find("pupil-mia")!.Name == "Mia-Sofie Andersson Berg");
        device.Tap("back");
        device.Tap("child pupil-mia");
        device.SavePictures("school-07-main-menu");
        device.Tap("launch");
        device.WaitForScene("OpeningFilm");
        Assert.Equal("Mia-Sofie Andersson Berg", device.Children.Current!.Nickname);

        device.Restart();
        device.WaitForScene("MainMenu");
        device.Tap("menu");
        device.WaitFor("Pebblecap.Login.LogOut");
        // With the teacher tools locked, the menu has fewer entries and is smaller.
        device.SavePictures("school-12-menu-closed");
        device.Tap("Pebblecap.StatusMenu.TeacherTools");
        device.PassGate();
        device.SavePictures("school-12-menu-teacher");
        device.Tap("Pebblecap.StatusMenu.TeacherTools");
        device.Tap("Pebblecap.Login.LogOut");
        device.PassGate();
        device.WaitFor("Pebblecap.Yes");
        device.SavePictures("school-13-log-out");
        device.Tap("Pebblecap.Yes");
        device.WaitForScene("Login");
        device.WaitFor("Teacher");
        Assert.Empty(device.Children);
        device.Game.ExpectNoFailures();
    }

    /// <summary>Restarts without a connection and with an expired token, then with a connection, and logs out.</summary>
    [Theory]
    [InlineData(UserType.Teacher, "Ada Berg", true)]
    [InlineData(UserType.Teacher, "Ben Holm", false)]
    [InlineData(UserType.Parent, "Eva Lind", true)]
    public async Task Adult_stays_logged_in_until_logout(UserType type, string name, bool hasClass)
    {
        using var device = new SchoolTestDevice(fixture.Services);
        device.LogIn(type, name);
        if (!hasClass) CreateClass(device, "teacher-ben");
        device.WaitForScene("MainMenu");
        var login = () => device.Services.Get<ILoginAccessController>();
        device.ExpireStoredLogin();
        await fixture.WhileStopped(() =>
        {
            device.Restart();
            device.WaitForScene("MainMenu");
            device.Game.Wait(3);
            Assert.Equal((name, true), (login().CurrentUser!.UserName, login().TokenExpired));
        });
        device.Restart();
        device.WaitForScene("MainMenu");
        device.Game.WaitForExternal(() => !login().TokenExpired);

        device.Tap("menu");
        device.Tap("Pebblecap.Login.LogOut");
        device.PassGate();
        device.WaitForText("Pebblecap.StatusMenu.LogoutDialogMessage", name);
        device.Tap("Pebblecap.Yes");
        device.WaitForScene("Login");
        // The browser has kept its cookies, but must ask for the user again.
        device.LogIn(UserType.Student, "Noah");
        device.Game.WaitForExternal(() => device.Children.Any());
        Assert.Equal("Noah", Assert.Single(device.Children).Nickname);
        device.Game.ExpectNoFailures();
    }

    /// <summary>The class must not wait. After 5 s the start continues with the expired token, which is renewed later.</summary>
    [Fact]
    public void Slow_login_server_does_not_delay_start()
    {
        using var device = new SchoolTestDevice(fixture.Services);
        device.LogIn(UserType.Teacher, "Ada Berg");
        device.WaitForScene("MainMenu");
        device.ExpireStoredLogin();
        fixture.Services.FaultInjection.FaultMode = FaultMode.Slow;
        device.Restart();
        var spinner = device.Services.Get<Scenes.WaitIndicator>().View;
        device.Game.WaitForExternal(() => spinner.Visible);
        device.Game.Until(() => !spinner.Visible, within: 5.1);
        Assert.True(device.Services.Get<ILoginAccessController>().TokenExpired);
    }

    [Theory]
    [InlineData(UserType.Teacher, "Ada Berg", "teacher-ada", "pupil-ase")]
    [InlineData(UserType.Parent, "Eva Lind", "parent-eva", "pupil-ida")]
    public void Adult_returns_from_chapter_to_main_menu(UserType type, string name, string id, string pupil)
    {
        fixture.Services.TestUserStore.Change(all =>
        {
            all.Classes.Add(new() { Id = "class-chess-" + id, Name = "Chess", Code = "CHES5", Teachers = [id], Pupils = [pupil] });
            return 1;
        });
        using var device = new SchoolTestDevice(fixture.Services);
        device.LogIn(type, name);
        device.WaitForScene("MainMenu");
        device.OpenChildren();
        device.Tap("bring in");
        device.Tap("Chess");
        device.Tap("pupil " + pupil);
        device.Tap("import");
        device.Tap("back");
        device.Tap("launch");
        device.WaitForScene("OpeningFilm");
        device.Game.Load("BeachChapter");
        device.Tap("who plays menu");
        device.Tap("Pebblecap.StatusMenu.OtherChild");
        device.WaitForScene("MainMenu");
        device.WaitFor("launch");
        device.Game.ExpectNoFailures();
    }

    /// <summary>First-graders tap the largest picture. It must not open the game of the previous child.</summary>
    [Fact]
    public void Next_child_plays_only_after_tap_on_own_avatar()
    {
        using var device = new SchoolTestDevice(fixture.Services);
        device.LogIn(UserType.Teacher, "Ada Berg");
        device.WaitForScene("MainMenu");
        device.ImportPupils("pupil-mia", "pupil-noah");
        device.Tap("back");
        Assert.Null(device.Game.Game.Input.Find("launch"));
        device.Tap("child pupil-noah");
        device.OpenChildren();
        device.Tap("back");
        Assert.Null(device.Game.Game.Input.Find("launch"));
        device.Tap("child pupil-noah");
        device.Tap("launch");
        device.WaitForScene("OpeningFilm", "BeachChapter");
        device.Game.Load("BeachChapter");
        device.Tap("who plays menu");
        device.Tap("Pebblecap.StatusMenu.OtherChild");
        device.WaitForScene("MainMenu");
        device.WaitFor("child pupil-mia");
        device.SavePictures("school-07-who-plays");
        Assert.Null(device.Game.Game.Input.Find("launch"));
        device.Tap("child pupil-mia");
        device.Tap("launch");
        device.WaitForScene("OpeningFilm", "BeachChapter");
        Assert.Equal("pupil-mia", device.Children.Current!.Id);
    }

    [Fact]
    public void Parent_without_class_can_create_one_on_website()
    {
        fixture.Services.TestUserStore.Change(all => all.Classes.RemoveAll(one => one.Teachers.Contains("parent-eva")));
        using var device = new SchoolTestDevice(fixture.Services);
        device.LogIn(UserType.Parent, "Eva Lind");
        device.WaitFor("open website");
        device.SavePictures("school-no-class");
        // Don't create a class the first time.
        device.Tap("back");
        device.LogIn(UserType.Parent, "Eva Lind");
        device.WaitFor("open website");
        CreateClass(device, "parent-eva");
        device.WaitForScene("MainMenu");
    }

    [Fact]
    public void Local_profiles_work_without_services()
    {
        using var device = new SchoolTestDevice(null);
        device.WaitForScene("MainMenu");
        PlayAs(device, "Toni");
        device.Restart();
        device.WaitForScene("MainMenu");
        Assert.Equal("Toni", Assert.Single(device.Children).Nickname);
        device.Game.ExpectNoFailures();
    }

    /// <summary>Many people share the computer, so a school may want a message that says who is logged in.</summary>
    [Fact]
    public void Login_is_confirmed_when_setting_is_on()
    {
        using var device = new SchoolTestDevice(fixture.Services, more: game => game.Services.Bind(new LoginDialogsSettings { ConfirmsLogin = true }));
        device.LogIn(UserType.Teacher, "Ada Berg");
        device.WaitForText("Pebblecap.Login.LogIn.SuccessDialog.Message", "Ada Berg");
        device.SavePictures("school-confirmed");
        device.Tap("Pebblecap.Ok");
        device.WaitForScene("MainMenu");
    }

    /// <summary>In the morning the school updates each profile, mostly without any change. That must not scroll the list.</summary>
    [Fact]
    public void Profile_update_keeps_scroll_position()
    {
        using var device = new SchoolTestDevice(null);
        device.WaitForScene("MainMenu");
        device.Game.RunOnMainThread(() =>
        {
            for (var i = 10; i < 60; i++) device.Children.Add(new Profile($"{i}", $"Kim {i}"));
        });
        device.Game.Wait(0.5);
        device.Game.RunOnMainThread(() => device.Game.Game.Scenes.All<ScrollArea>().Single().Offset = 200);
        device.Game.RunOnMainThread(() => device.Children.Update(device.Children.First()));
        device.Game.Wait(0.5);
        Assert.Equal(200, device.Game.Game.Scenes.All<ScrollArea>().Single().Offset);
    }

    [Fact]
    public void Profile_language_does_not_change_main_menu()
    {
        using var device = new SchoolTestDevice(null);
        var locales = device.Services.Get<LocaleManager>();
        device.WaitForScene("MainMenu");
        var own = locales.CurrentLocaleUI.CultureName;
        PlayAs(device, "Toni");
        device.Game.Load("BeachChapter");
        device.Game.RunOnMainThread(() => locales.SetLocaleUI("fi"));
        device.Tap("who plays menu");
        device.Tap("Pebblecap.StatusMenu.OtherChild");
        device.WaitForScene("MainMenu");
        Assert.Equal(own, locales.CurrentLocaleUI.CultureName);
        device.Tap("launch");
        device.WaitForScene("BeachChapter");
        Assert.Equal("fi", locales.CurrentLocaleUI.CultureName);
    }

    /// <summary>The language button changes the language of the computer, or that of the active profile during play.</summary>
    [Fact]
    public void Selected_language_applies_to_computer_or_profile()
    {
        using var device = new SchoolTestDevice(fixture.Services);
        device.WaitFor("Student");
        SelectLanguage("fr");
        device.LogIn(UserType.Teacher, "Ada Berg");
        device.WaitForScene("MainMenu");
        device.ImportPupils("pupil-noah");
        device.Tap("back");
        device.Tap("launch");
        device.WaitForScene("OpeningFilm", "BeachChapter");
        device.Game.Load("BeachChapter");
        device.Restart();
        device.Tap("launch");
        device.WaitForScene("BeachChapter");
        // No language was chosen for the profile yet.
        Assert.Equal(("fr", ""), (CurrentLanguage(), device.Children.Single().CultureName));
        device.Tap("who plays menu");
        SelectLanguage("fi");
        device.SavePictures("school-12-menu-language");
        Assert.Equal(("fi", "fi"), (CurrentLanguage(), device.Children.Single().CultureName));
        device.Tap("Pebblecap.StatusMenu.OtherChild");
        device.WaitForScene("MainMenu");
        Assert.Equal("fr", CurrentLanguage());
        device.Tap("menu");
        device.SavePictures("school-12-menu-teacher-language");
        device.Tap("Pebblecap.Login.LogOut");
        device.PassGate();
        device.Tap("Pebblecap.Yes");
        device.WaitFor("Student");
        device.SavePictures("school-01-language");

        // The profile has the same language on another computer, and can change it on the greeting screen.
        using var other = new SchoolTestDevice(fixture.Services);
        other.LogIn(UserType.Student, "Noah");
        other.WaitForScene("OpeningFilm", "BeachChapter");
        other.Restart();
        other.WaitFor("play");
        Assert.Equal("fi", other.Services.Get<LocaleManager>().CurrentLocaleUI.CultureName);
        other.Tap("language");
        other.Tap("nb");
        other.SavePictures("school-06-language");
        Assert.Equal("nb", other.Children.Single().CultureName);
        other.LogOutPupil();
        other.WaitFor("Student");
        Assert.Equal("en", other.Services.Get<LocaleManager>().CurrentLocaleUI.CultureName);

        void SelectLanguage(string language)
        {
            device.Tap("language");
            device.Tap(language);
        }

        string CurrentLanguage() => device.Services.Get<LocaleManager>().CurrentLocaleUI.CultureName;
    }

    /// <summary>Files as version 0.1.0 wrote them. If a key or field were renamed, all schools would lose their profiles.</summary>
    [Fact]
    public void Data_of_first_release_is_still_readable()
    {
        using var device = new SchoolTestDevice(null);
        device.Restart(() =>
        {
            var data = Path.Combine(device.Game.Folder, "data");
            if (Directory.Exists(data)) Directory.Delete(data, true);
            Directory.CreateDirectory(data);
            File.WriteAllText(Path.Combine(data, "app.json"), """
                {"dataKeys":["profileManagerState","TeacherMode","AppVersion"],"dataValues":[{"$type":"ProfileManagerState","profiles":[
                {"data":[{"$type":"ProfileSettings","cultureName":"en","avatar":"pawn","version":""},
                {"$type":"SchoolName","nickname":"Toni"},
                {"$type":"ProfileGroupMetadata","groups":[{"id":"local","name":"On this computer","code":"","profiles":[]}]}],"id":"1","nickname":"Toni"},
                {"data":[{"$type":"ProfileSettings","cultureName":"en","avatar":"octopus","version":""},
                {"$type":"ProfileGroupMetadata","groups":[{"id":"local","name":"On this computer","code":"","profiles":[]}]}],"id":"2","nickname":"Mia"}],
                "current":"2","capacity":0},{"$type":"TeacherModeState","active":true,"currentCodeIndex":0},{"$type":"AppVersionState",
                "currentVersion":"0.1.0","latestVersion":"0.1.0","minimalVersion":"0.1.0","shouldSynchronizeMinimalVersionOnStartup":true}]}
                """);
            File.WriteAllText(Path.Combine(data, "profile_2.json"), """
                {"dataKeys":["Face","Status"],"dataValues":[{"$type":"StringWrapper","wrapped":"octopus"},{"$type":"ProfileStatus","generation":0,"crowns":3,
                "cards":0,"outfits":0,"chessPieces":0,"coins":0,"collectables":0,"isFirstLaunch":false,"save":{"saveEntities":["stranger","{}"]},
                "currentOutfit":null,"assistMode":true,"playTime":100.0,"version":0}]}
                """);
        });
        device.WaitForScene("MainMenu");
        Assert.Equal([("1", "Toni", "pawn", "local"), ("2", "Mia", "octopus", "local")],
            device.Children.Select(child => (child.Id, child.Nickname, child.Avatar, child.Groups.Single().Id)));
        Assert.Equal(("2", true), (device.Children.Current?.Id, device.HasAssistMode));
        Assert.Equal("Toni", device.Children.Get("1")!.Find<SchoolName>()?.Name);
        DiagnosticsAssert.ExpectNoNames(device.Services);
        // The old version had left the tools unlocked.
        Assert.False(device.Services.Get<TeacherMode>().Active);
        device.Tap("child 2");
        device.Tap("launch");
        device.WaitForScene("BeachChapter");
        device.Game.ExpectNoFailures();
    }

    /// <summary>
    /// For a new profile the match button leads to the title, which asks what to play. After that it leads straight to the match.
    /// </summary>
    [Fact]
    public void Match_button_starts_match_with_current_profile()
    {
        using var device = new SchoolTestDevice(null);
        device.WaitForScene("MainMenu");
        device.Game.Wait(1);
        // The button does nothing without a profile.
        device.Game.Tap("match");
        device.Game.Wait(1);
        Assert.Equal("MainMenu", device.Scene);
        device.Tap("children");
        device.PassGate();
        device.Tap("new child");
        device.Type("Toni");
        device.Tap("done");
        device.Tap("back");
        device.SavePictures("school-07-match");
        device.Tap("match");
        device.WaitForScene("Title");
        device.WaitFor("play a match");
        device.Tap("play");
        device.WaitForScene("OpeningFilm");

        device.Restart();
        device.Tap("match");
        device.WaitForScene("Versus");
        device.Tap("start");
        device.Game.Until(() => device.Game.Game.Scenes.All<MultiplayerController>().Single() is { IsPlaying: true, IsMoving: false });
        device.Tap("menu");
        device.Tap("home");
        device.Tap("home");
        device.WaitForScene("MainMenu");
        device.Tap("launch");
        device.WaitForScene("OpeningFilm");
        device.Game.ExpectNoFailures();
    }

    /// <summary>Children who can't read find their profile by its picture.</summary>
    [Fact]
    public void Imported_pupils_get_different_avatars()
    {
        var pupils = Enumerable.Range(1, 11).Select(number => new Person { Id = $"pupil-new-{number}", Role = Role.Pupil, Name = $"New {number}" }).ToArray();
        fixture.Services.TestUserStore.Change(all =>
        {
            all.People.AddRange([.. pupils, new Person { Id = "teacher-new", Role = Role.Teacher, Name = "Kim Dahl" }]);
            all.Classes.Add(new SchoolClass { Id = "class-new", Name = "1 B", Code = "NEW11", Teachers = ["teacher-new"], Pupils = [.. pupils.Select(pupil => pupil.Id)] });
            return true;
        });
        using var device = new SchoolTestDevice(fixture.Services);
        device.LogIn(UserType.Teacher, "Kim Dahl");
        device.WaitForScene("MainMenu");
        device.ImportPupils([.. pupils.Select(pupil => pupil.Id)]);
        Assert.Distinct(device.Children.Select(child => child.Avatar));
    }

    /// <summary>A teacher adds a profile and starts the game with it.</summary>
    private static void PlayAs(SchoolTestDevice device, string name)
    {
        device.Tap("children");
        device.PassGate();
        device.Tap("new child");
        device.Type(name);
        device.Tap("done");
        device.Tap("back");
        device.Tap("launch");
        device.WaitForScene("OpeningFilm");
    }

    /// <summary>Creates a class on the website while the game waits.</summary>
    private void CreateClass(SchoolTestDevice device, string adult)
    {
        device.Tap("open website");
        device.WaitFor("Pebblecap.Cancel");
        device.SavePictures("school-no-class-waiting");
        // Creating a class may take longer than the login is valid.
        device.ExpireLogin();
        fixture.Services.TestUserStore.Change(all =>
        {
            all.Classes.Add(new() { Id = "class-of-" + adult, Name = "Home", Code = "HOME9", Teachers = [adult] });
            return 1;
        });
    }
}
