using System.Numerics;
using Pawnhollow.Backend;
using Pawnhollow.Core;
using Pawnhollow.Framework;
using Pawnhollow.LocalServices;
using Pawnhollow.School;
using Pawnhollow.Sync;

namespace Pawnhollow.Tests;

/// <summary>Pupils log in, play and take turns on a shared computer.</summary>
public sealed class PupilTests(ServicesFixture fixture) : IClassFixture<ServicesFixture>
{
    private const string Chapter = "BeachChapter";

    [Fact]
    public async Task Pupil_logs_in_once_and_is_greeted_the_next_day()
    {
        using var device = new SchoolTestDevice(fixture.Services);
        device.WaitFor("Student");
        device.SavePictures("school-01-who");
        // The login page opens, and nothing is entered there.
        device.Tap("Student");
        device.WaitFor("Pebblecap.Login.LoggingIn.Cancel");
        device.SavePictures("school-02-logging-in");
        device.Tap("Pebblecap.Login.LoggingIn.Cancel");
        device.LogIn(UserType.Student, "Leo");
        device.WaitFor("code");
        // A pupil who has chosen the wrong name does not know the code, and logs in again.
        device.Tap("skip");
        device.Tap("back");
        device.LogOutPupil();
        device.LogIn(UserType.Student, "Leo");
        device.WaitFor("code");
        device.Game.Wait(1.5);
        device.Type("nop");
        device.SavePictures("school-03-code");
        device.Type("e9");
        device.Tap("join");
        device.WaitFor("Pebblecap.TryAgain");
        device.SavePictures("school-04-wrong");
        device.Tap("Pebblecap.TryAgain");
        device.Type("crab1");
        device.Tap("join");
        device.WaitFor("this is me");
        device.Game.Wait(1.5);
        device.Tap("rabbit");
        device.SavePictures("school-05-face");
        device.Tap("this is me");
        device.WaitForScene("OpeningFilm");
        var leo = Assert.Single(device.Children);
        Assert.Equal(("pupil-leo", "Leo", "rabbit", "1 A"), (leo.Id, leo.Nickname, leo.Avatar, Assert.Single(leo.Groups).Name));

        device.Game.Load(Chapter);
        device.Restart();
        device.WaitFor("play");
        device.SavePictures("school-06-welcome");
        device.Tap("play");
        device.WaitForScene(Chapter);
        device.SavePictures("school-play");

        // The teacher has renamed the pupil, whose login is still valid. A new name that arrives late is shown at the next start.
        fixture.Services.TestUserStore.Change(all => all.People.Find(one => one.Id == "pupil-leo")!.Name = "Leopold Andersson-Wu");
        for (var days = 0; days < 5 && Assert.Single(device.Children).Nickname != "Leopold Andersson-Wu"; days++)
        {
            device.Restart();
            device.WaitFor("play");
        }
        Assert.Contains(device.Game.Game.Scenes.All<Label>(), label => label.Text == "Leopold Andersson-Wu");
        device.SavePictures("school-06-long-name");
        // A match can also be started from here.
        device.Tap("match");
        device.WaitForScene("Versus");
        device.Tap("home");
        device.WaitForScene("Login");
        device.Tap("play");
        device.WaitForScene(Chapter);

        // The pupil can also continue without a connection, even if the token has expired overnight.
        device.ExpireStoredLogin();
        await fixture.WhileStopped(() =>
        {
            device.Restart();
            device.Tap("play");
            device.WaitForScene(Chapter);
            Assert.Equal("rabbit", Assert.Single(device.Children).Avatar);
        });

        // The next child's turn: the browser has kept no login.
        OpenMenu(device);
        Assert.Single(device.Game.Game.Scenes.All<SyncStatusIcon>());
        device.SavePictures("school-12-menu-pupil");
        // The pupil can change its avatar, but not its name. The keyboard continues at the arrow that was tapped.
        device.Tap("who plays");
        device.Type("Me");
        device.Tap("right");
        device.Game.Press(Key.Tab);
        device.Game.Press(Key.Enter);
        device.Tap("done");
        Assert.Equal(("Leopold Andersson-Wu", "crab"), (device.Children.Single().Nickname, device.Children.Single().Avatar));
        Assert.All(device.Game.Game.Scenes.All<AvatarButton>(), one => Assert.Equal("crab", one.Face));
        device.Tap("Pebblecap.StatusMenu.OtherChild");
        device.LogOutPupil();
        device.LogIn(UserType.Student, "Mia");
        device.WaitFor("this is me");
        Assert.Equal("Mia", device.Children.Current!.Nickname);
        device.Tap("this is me");
        device.WaitForScene("OpeningFilm");
        Assert.Equal("Mia", Assert.Single(device.Children).Nickname);
    }

    [Fact]
    public void Pupils_on_shared_computer_keep_separate_progress()
    {
        using var device = new SchoolTestDevice(fixture.Services);
        device.LogIn(UserType.Student, "Ida");
        device.Tap("octopus");
        device.Tap("this is me");
        device.WaitForScene("OpeningFilm");
        device.Game.Load(Chapter);
        device.EnableAssistMode();
        LogOut();
        device.LogIn(UserType.Student, "Noah");
        device.Tap("rabbit");
        device.Tap("this is me");
        device.WaitForScene("OpeningFilm");
        Assert.False(device.HasAssistMode);
        device.Game.Load(Chapter);
        LogOut();
        device.LogIn(UserType.Student, "Ida");
        device.WaitForScene(Chapter);
        Assert.Equal(("Ida", "octopus", true), (Assert.Single(device.Children).Nickname, device.Children.Current!.Avatar, device.HasAssistMode));
        device.Game.ExpectNoFailures();

        void LogOut()
        {
            OpenMenu(device);
            device.Tap("Pebblecap.StatusMenu.OtherChild");
            device.LogOutPupil();
        }
    }

    /// <summary>No other pupil could log in, and this one may not know its password.</summary>
    [Theory]
    [InlineData(FaultMode.ConnectionDropped)]
    [InlineData(FaultMode.ServerError)]
    [InlineData(FaultMode.LoginPortal)]
    public void Pupil_stays_logged_in_while_no_other_can_log_in(FaultMode faultMode)
    {
        var name = $"Per{faultMode}";
        AddPupil(name);
        using var device = new SchoolTestDevice(fixture.Services);
        device.LogIn(UserType.Student, name);
        device.Tap("this is me");
        device.WaitForScene("OpeningFilm");
        device.Restart();
        device.WaitFor("play");
        fixture.Services.FaultInjection.FaultMode = faultMode;
        // The greeting offers another child even without a connection, and explains after the tap why none can log in.
        device.Tap("somebody else");
        device.WaitForText("WelcomeBackMenu.OnlyOne", name);
        device.SavePictures("school-06-offline");
        device.Tap("Pebblecap.Ok");
        fixture.ResetFaults();
        device.Tap("somebody else");
        device.WaitForText("WelcomeBackMenu.LogOut", name);
        device.SavePictures("school-06-somebody-else");
        // The connection fails while the question is open.
        fixture.Services.FaultInjection.FaultMode = faultMode;
        device.Tap("Pebblecap.Yes");
        device.WaitForText("WelcomeBackMenu.OnlyOne", name);
        device.Tap("Pebblecap.Ok");
        device.Tap("play");
        device.WaitForScene("OpeningFilm", Chapter);
    }

    /// <summary>A pupil has tapped "match", but gone back from the choice of its avatar because another one wants to play.</summary>
    [Fact]
    public void Login_starts_story_after_other_pupil_cancelled_match()
    {
        AddPupil("Max");
        AddPupil("Moa");
        using var device = new SchoolTestDevice(fixture.Services);
        device.LogIn(UserType.Student, "Max");
        device.Tap("back");
        device.Tap("match");
        device.Tap("back");
        device.LogOutPupil();
        device.LogIn(UserType.Student, "Moa");
        device.Tap("this is me");
        device.Game.WaitForExternal(() => device.Scene != nameof(Login));
        Assert.Equal("OpeningFilm", device.Scene);
    }

    /// <summary>Without a connection the browser's session can't be ended.</summary>
    [Fact]
    public void Next_pupil_is_not_logged_in_when_browser_logout_failed()
    {
        AddPupil("Per");
        AddPupil("Pia");
        using var device = new SchoolTestDevice(fixture.Services);
        device.LogIn(UserType.Student, "Per");
        device.Tap("this is me");
        device.WaitForScene("OpeningFilm");
        fixture.Services.FaultInjection.FaultMode = FaultMode.ConnectionDropped;
        device.Game.RunToEnd(() => device.Services.Get<ILoginAccessController>().ForceLogout());
        device.Game.WaitForExternal(() => device.BrowserDriver.Visit.IsCompleted);
        device.Restart(fixture.ResetFaults);
        device.LogIn(UserType.Student, "Pia");
        device.WaitFor("this is me");
        Assert.Equal("Pia", Assert.Single(device.Children).Nickname);
        // The greeting shows that this is the wrong pupil.
        device.Tap("back");
        device.LogOutPupil();
        device.LogIn(UserType.Student, "Per");
        device.WaitForScene("OpeningFilm");
        Assert.Equal("Per", Assert.Single(device.Children).Nickname);
    }

    /// <summary>
    /// The window is closed again and again during the first login. Finished steps count, and the game asks for the rest.
    /// </summary>
    [Fact]
    public void Interrupted_first_login_continues_after_restart()
    {
        var (faultInjection, testUserStore) = (fixture.Services.FaultInjection, fixture.Services.TestUserStore);
        testUserStore.Change(all =>
        {
            all.People.Add(new() { Id = "pupil-tom", Role = Role.Pupil, Name = "Tom" });
            return true;
        });
        using var device = new SchoolTestDevice(fixture.Services);
        device.WaitFor("Student");
        (faultInjection.FaultMode, faultInjection.PathFilter) = (FaultMode.Slow, "pupil-tom");
        device.LogIn(UserType.Student, "Tom");
        device.Game.WaitForExternal(() => faultInjection.DelayedCount > 0);
        device.Restart(fixture.ResetFaults);
        device.Tap("play");
        device.WaitFor("code");
        // The school adds the pupil to the class, but the game never receives the answer.
        (faultInjection.ResponseGate, faultInjection.PathFilter) = (new TaskCompletionSource().Task, "groups/join");
        device.Type("crab1");
        device.Tap("join");
        device.Game.WaitForExternal(() => testUserStore.Read(all => all.Classes[0].Pupils.Contains("pupil-tom")));
        device.Restart(fixture.ResetFaults);
        device.Tap("play");
        device.WaitFor("this is me");
        device.Restart();
        device.Tap("play");
        device.Tap("octopus");
        device.Tap("this is me");
        device.WaitForScene("OpeningFilm");
        var tom = Assert.Single(device.Children);
        Assert.Equal(("pupil-tom", "octopus", "1 A"), (tom.Id, tom.Avatar, Assert.Single(tom.Groups).Name));
        device.Game.ExpectNoFailures();
    }

    /// <summary>A local profile was selected last, for example because the computer lost power during the login.</summary>
    [Fact]
    public void Greeting_shows_logged_in_pupil_not_local_profile()
    {
        using var device = new SchoolTestDevice(fixture.Services);
        device.LogIn(UserType.Student, "Åse");
        device.Tap("this is me");
        device.WaitForScene("OpeningFilm");
        device.Game.RunOnMainThread(() =>
        {
            var child = new Profile("here", "Kim");
            child.AddLocalGroup("Here");
            device.Children.AddAndSelect(child);
        });
        device.Restart();
        device.WaitFor("play");
        Assert.Contains(device.Game.Game.Scenes.All<Label>(), label => label.Text == "Åse");
        device.Tap("play");
        device.WaitForScene("OpeningFilm");
        Assert.Equal("Åse", device.Children.Current!.Nickname);
    }

    /// <summary>In August many pupils who have played for a year are in no class, and don't know the new code yet.</summary>
    [Fact]
    public void Pupil_without_class_is_asked_after_each_login()
    {
        AddPupil("Siv", isInClass: false);
        using var device = new SchoolTestDevice(fixture.Services);
        for (var year = 0; year < 2; year++)
        {
            device.LogIn(UserType.Student, "Siv");
            device.Tap("skip");
            if (year == 0) device.Tap("this is me");
            device.WaitForScene("OpeningFilm", Chapter);
            device.Game.Load(Chapter);
            device.Restart();
            // After a restart without a login, the class code is not asked for.
            device.Tap("play");
            device.WaitForScene(Chapter);
            device.Restart();
            device.LogOutPupil();
        }
    }

    /// <summary>The school is so slow that the pupil goes on without an answer to its code.</summary>
    [Fact]
    public void Pupil_joins_class_while_it_plays()
    {
        var silence = new TaskCompletionSource();
        using var device = EnterClassCode("Una", "crab1", silence.Task);
        silence.SetResult();
        device.Game.WaitForExternal(() => device.Children.Single().Groups.Count == 1, what: "a class");
    }

    /// <summary>The letters stand on tiles, which children tap while they look for the next key.</summary>
    [Fact]
    public void Taps_on_class_code_keep_order_of_letters()
    {
        AddPupil("Ulla", isInClass: false);
        using var device = new SchoolTestDevice(fixture.Services);
        device.LogIn(UserType.Student, "Ulla");
        device.WaitFor("code");
        device.Type("cra");
        var firstTile = device.Game.Game.Input.Find("code")!.Value - new Vector2(265, 0);
        for (var taps = 0; taps < 2; taps++) device.Game.Tap(firstTile);
        device.Type("b");
        device.Game.Press(Key.Left);
        device.Type("1");
        Assert.Contains(device.Game.Game.Scenes.All<CodeTiles>(), tiles => tiles.Text == "CRAB1");
    }

    /// <summary>Shift is held for the capital letters, and a French keyboard has letters with accents on its digit keys.</summary>
    [Fact]
    public void Digit_keys_type_digits_of_class_code_with_any_keyboard()
    {
        AddPupil("Ulf", isInClass: false);
        using var device = new SchoolTestDevice(fixture.Services);
        device.LogIn(UserType.Student, "Ulf");
        device.WaitFor("code");
        device.Type("CRA");
        foreach (var (key, text) in new[] { (Key.Digit1, "!"), (Key.Digit2, "é") })
        {
            device.Game.Game.Input.KeyDown(key);
            device.Type(text);
            device.Game.Game.Input.KeyUp(key);
        }
        Assert.Contains(device.Game.Game.Scenes.All<CodeTiles>(), tiles => tiles.Text == "CRA12");
    }

    [Fact]
    public void Class_code_keeps_focus_after_Enter_Tab_and_taps_beside()
    {
        AddPupil("Uno", isInClass: false);
        using var device = new SchoolTestDevice(fixture.Services);
        device.LogIn(UserType.Student, "Uno");
        device.WaitFor("code");
        device.Type("cr");
        device.Game.Press(Key.Enter);
        device.Type("a");
        device.Game.Press(Key.Tab);
        device.Type("b");
        device.Game.Tap(new Vector2(640, 650));
        device.Type("1");
        device.Game.Press(Key.Enter);
        device.WaitFor("this is me");
    }

    /// <summary>The bell rings: a pupil wins a crown, and the next one wants to sign in while the cloud is slow.</summary>
    [Theory]
    [InlineData("Bea", true)]
    [InlineData("Bo", false)]
    public void Pupil_signs_out_after_progress_is_sent_or_timeout(string name, bool answers)
    {
        var silence = new TaskCompletionSource();
        using var device = GreetWithSilentCloud(name, silence.Task);
        WinCrown(device);
        device.LogOutPupil();
        device.Game.Wait(4);
        Assert.True(device.Services.Get<ILoginAccessController>().LoggedIn);
        if (answers) silence.SetResult();
        else device.Game.Wait(7);
        device.WaitFor("Student");
        silence.TrySetResult();
        fixture.ResetFaults();
        device.TestTimeProvider.FollowsGameTime = false;
        using var other = answers ? new SchoolTestDevice(fixture.Services) : null;
        (other ?? device).LogIn(UserType.Student, name);
        (other ?? device).WaitForScene("OpeningFilm", Chapter);
        Assert.True((other ?? device).HasAssistMode);
    }

    /// <summary>While the cloud does not answer, a pupil waits only if some of its data is not uploaded yet.</summary>
    [Theory]
    [InlineData("Bosse", false)]
    [InlineData("Britt", true)]
    public void Pupil_signs_out_at_once_unless_data_is_unsent(string name, bool hasNewAvatar)
    {
        var silence = new TaskCompletionSource();
        using var device = GreetWithSilentCloud(name, silence.Task);
        device.Game.RunOnMainThread(() =>
        {
            if (!hasNewAvatar) return;
            device.Children.Current!.Avatar = "octopus";
            device.Services.Get<PupilEditor>().Send(device.Children.Current!);
        });
        device.LogOutPupil();
        device.Game.Wait(4);
        var isLoggedIn = device.Services.Get<ILoginAccessController>().LoggedIn;
        silence.SetResult();
        Assert.Equal(hasNewAvatar, isLoggedIn);
    }

    /// <summary>The bell rings, and all computers of the school send at once. The next lesson is on another computer.</summary>
    [Theory]
    [InlineData("Bibi", FaultMode.TooManyRequests)]
    [InlineData("Boris", FaultMode.ServerError)]
    public void Pupil_signing_out_right_after_cloud_error_sends_progress(string name, FaultMode faultMode)
    {
        using var device = GreetWithSilentCloud(name, Task.CompletedTask);
        fixture.Services.FaultInjection.FaultMode = faultMode;
        WinCrown(device);
        device.Game.RunToEnd(() => device.Services.Get<ISyncProfileManager>().TrySynchronize(device.Children.Current!));
        fixture.ResetFaults();
        device.LogOutPupil();
        device.WaitFor("Student");
        device.TestTimeProvider.FollowsGameTime = false;
        using var other = new SchoolTestDevice(fixture.Services);
        other.LogIn(UserType.Student, name);
        other.WaitForScene("OpeningFilm", Chapter);
        Assert.True(other.HasAssistMode);
    }

    /// <summary>
    /// The bell rings, and the lid is closed. The next class must not play in the game of the previous one. After a short talk of the teacher the pupil
    /// goes on, and a match always does.
    /// </summary>
    [Theory]
    [InlineData("Bodil", Chapter, 20, nameof(Login))]
    [InlineData("Brage", Chapter, 2, Chapter)]
    [InlineData("Birk", "Versus", 20, "Versus")]
    public void Game_asks_who_plays_after_break_between_lessons(string name, string scene, int minutes, string expected)
    {
        AddPupil(name);
        using var device = new SchoolTestDevice(fixture.Services);
        device.LogIn(UserType.Student, name);
        device.Tap("this is me");
        device.WaitForScene("OpeningFilm");
        device.Game.Load(scene);
        if (scene == "Versus") device.Tap("start");
        device.TestTimeProvider.Advance(TimeSpan.FromMinutes(minutes));
        device.Game.RunOnMainThread(() =>
        {
            device.Game.Game.SetSuspended(true);
            device.Game.Game.SetSuspended(false);
        });
        device.Game.Wait(3);
        device.WaitForScene(scene, nameof(Login));
        Assert.Equal(expected, device.Scene);
    }

    /// <summary>A flag on the first screen changes the language of that computer only.</summary>
    [Fact]
    public void Language_of_computer_is_not_stored_for_pupil()
    {
        AddPupil("Kai");
        using var device = new SchoolTestDevice(fixture.Services);
        device.Tap("language");
        device.Tap("fi");
        device.LogIn(UserType.Student, "Kai");
        device.Tap("this is me");
        device.WaitForScene("OpeningFilm");
        Assert.Equal(("fi", ""), (device.Services.Get<Localisation.LocaleManager>().CurrentLocaleUI.CultureName, device.Children.Single().CultureName));
    }

    /// <summary>Teacher codes are optional. Without one, any adult who can read may do what the code would unlock.</summary>
    [Fact]
    public void Teacher_tools_open_with_parental_gate_without_codes()
    {
        AddPupil("Ole");
        using var device = new SchoolTestDevice(fixture.Services, more: game =>
        {
            game.Services.Unbind<TeacherMode>();
            game.Services.Bind<TeacherMode>().With(Array.Empty<int>());
        });
        device.LogIn(UserType.Student, "Ole");
        device.Tap("this is me");
        device.WaitForScene("OpeningFilm");
        device.Game.Load(Chapter);
        OpenMenu(device);
        device.Tap("Pebblecap.StatusMenu.TeacherTools");
        device.PassGate();
        Assert.True(device.Services.Get<TeacherMode>().Active);
        // The adult has forgotten to lock the tools, and the child plays on.
        device.Tap("close");
        Assert.False(device.Services.Get<TeacherMode>().Active);
        OpenMenu(device);
        device.Tap("Pebblecap.Login.LogOut");
        device.SavePictures("school-gate");
        device.PassGate();
        device.Tap("Pebblecap.Yes");
        device.WaitForScene("Login");
        device.WaitFor("Student");
    }

    /// <summary>Gives the current pupil a crown and assist mode. Another device can tell by the assist mode whether the save has arrived.</summary>
    private static void WinCrown(SchoolTestDevice device) => device.Game.RunOnMainThread(() =>
        device.Services.Get<ProfileFiles>().Use(device.Children.Current!, file => file.Progress.Change(status =>
        {
            status.AssistMode = true;
            (status.Save = new Save()).SetSaveEntityData("a crown", "{}");
        })));

    /// <summary>Logs a new pupil in and restarts the game. The cloud does not answer any more until `silence` ends.</summary>
    private SchoolTestDevice GreetWithSilentCloud(string name, Task silence)
    {
        AddPupil(name);
        var device = new SchoolTestDevice(fixture.Services);
        device.LogIn(UserType.Student, name);
        device.Tap("this is me");
        device.WaitForScene("OpeningFilm");
        device.Restart();
        device.WaitFor("play");
        device.TestTimeProvider.FollowsGameTime = true;
        (fixture.Services.FaultInjection.RequestGate, fixture.Services.FaultInjection.PathFilter) = (silence, "storage");
        return device;
    }

    /// <summary>
    /// Logs in a new pupil, who enters a class code and does not wait for the response. The school does not answer until `silence` ends.
    /// </summary>
    private SchoolTestDevice EnterClassCode(string name, string code, Task silence)
    {
        AddPupil(name, isInClass: false);
        var device = new SchoolTestDevice(fixture.Services);
        device.LogIn(UserType.Student, name);
        device.WaitFor("code");
        device.Game.Wait(1.5);
        (fixture.Services.FaultInjection.RequestGate, fixture.Services.FaultInjection.PathFilter) = (silence, "groups/join");
        device.Type(code);
        device.Tap("join");
        device.Game.Wait(5.1);
        device.Game.Tap("give up");
        device.Tap("this is me");
        device.WaitForScene("OpeningFilm");
        return device;
    }

    /// <summary>Adds a pupil that no other test uses.</summary>
    private void AddPupil(string name, bool isInClass = true) => fixture.Services.TestUserStore.Change(all =>
    {
        all.People.Add(new() { Id = "pupil-" + name, Role = Role.Pupil, Name = name });
        if (isInClass) all.Classes[0].Pupils.Add("pupil-" + name);
        return true;
    });

    private static void OpenMenu(SchoolTestDevice device)
    {
        device.Tap("who plays menu");
        device.WaitFor("Pebblecap.StatusMenu.Quit");
        device.Game.Wait(0.5);
    }
}
