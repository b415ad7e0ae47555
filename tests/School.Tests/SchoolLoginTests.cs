using Pawnhollow.Backend;
using Pawnhollow.Core;
using Pawnhollow.LocalServices;
using Pawnhollow.School;
using Pawnhollow.Sync;

namespace Pawnhollow.Tests;

/// <summary>Login at school: rejected logins, outdated versions, and computers without room for another profile.</summary>
public sealed class SchoolLoginTests(ServicesFixture fixture) : IClassFixture<ServicesFixture>
{
    [Fact]
    public void Pupil_with_rejected_login_finds_progress_after_new_login()
    {
        using var device = new SchoolTestDevice(fixture.Services);
        device.LogIn(UserType.Student, "Mia");
        device.Tap("octopus");
        device.Tap("this is me");
        device.WaitForScene("OpeningFilm");
        device.Game.Load("BeachChapter");
        device.ExpireStoredLogin(isRefused: true);
        device.Restart();
        device.WaitFor("Student");
        device.LogIn(UserType.Student, "Mia");
        device.WaitForScene("BeachChapter");
        Assert.Equal("octopus", device.Children.Current!.Avatar);
    }

    /// <summary>The token has expired, or it looks valid but the school has revoked it. A retry would never succeed.</summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Teacher_with_rejected_login_is_sent_to_login_screen(bool hasRunOut)
    {
        using var device = new SchoolTestDevice(fixture.Services);
        device.LogIn(UserType.Teacher, "Ada Berg");
        device.WaitForScene("MainMenu");
        device.ExpireLogin(isRefused: true);
        if (!hasRunOut) device.Game.RunOnMainThread(() => device.Services.Get<IAuthorizationTokenProvider>().AuthorizationToken!.ExpiresIn = 3600);
        device.OpenChildren();
        device.Tap("bring in");
        device.WaitForScene("Login");
        device.WaitForText("Login.Ended.Teacher");
        device.SavePictures("school-01-login-ended");

        // The teacher still has to log in after a restart, and after a pupil has played.
        var pupil = $"Ulrik{hasRunOut}";
        fixture.Services.TestUserStore.Change(all =>
        {
            all.People.Add(new() { Id = $"pupil-{pupil}", Role = Role.Pupil, Name = pupil });
            return true;
        });
        device.Restart();
        device.WaitForText("Login.Ended.Teacher");
        device.LogIn(UserType.Student, pupil);
        device.Tap("skip");
        device.Tap("this is me");
        device.WaitForScene("OpeningFilm");
        device.Restart();
        device.LogOutPupil();
        device.WaitForText("Login.Ended.Teacher");
        device.LogIn(UserType.Teacher, "Ada Berg");
        device.WaitForScene("MainMenu");
        Assert.Null(device.Services.Get<SchoolLoginAccessController>().EndedLogin);
    }

    [Fact]
    public void Simulated_expiry_sends_teacher_to_login_screen()
    {
        using var device = new SchoolTestDevice(fixture.Services, more: game =>
        {
            game.Services.Unbind<LoginRefreshControllerSettings>();
            game.Services.Bind(new LoginRefreshControllerSettings { SimulateExpired = true });
        });
        device.LogIn(UserType.Teacher, "Ada Berg");
        device.WaitForScene("MainMenu");
        device.WaitForScene("Login");
    }

    /// <summary>The login is stored outside this folder, and tells that the user is a pupil.</summary>
    [Fact]
    public void Pupil_is_greeted_after_data_folder_was_lost()
    {
        fixture.Services.TestUserStore.Change(all =>
        {
            all.People.Add(new() { Id = "pupil-ulf", Role = Role.Pupil, Name = "Ulf" });
            all.Classes[1].Pupils.Add("pupil-ulf");
            return true;
        });
        using var device = new SchoolTestDevice(fixture.Services);
        device.LogIn(UserType.Student, "Ulf");
        device.Tap("this is me");
        device.WaitForScene("OpeningFilm");
        var folder = Path.Combine(device.Game.Folder, "data");
        device.Restart(() => Directory.Delete(folder, true));
        device.Tap("play");
        device.WaitForScene("OpeningFilm", "BeachChapter");
        Assert.Equal("Ulf", device.Children.Current!.Nickname);
    }

    /// <summary>The data folder was damaged and replaced by an earlier copy, from a day when a pupil was logged in.</summary>
    [Fact]
    public void Teacher_is_not_greeted_as_pupil_after_data_was_restored()
    {
        using var device = new SchoolTestDevice(fixture.Services);
        device.LogIn(UserType.Teacher, "Ada Berg");
        device.WaitForScene("MainMenu");
        device.Game.RunOnMainThread(() => device.Services.Get<UserTypeManager>().UserType = UserType.Student);
        device.Restart();
        device.WaitForScene("MainMenu");
        Assert.Equal(UserType.Teacher, device.Services.Get<UserTypeManager>().UserType);
    }

    /// <summary>The school uses version 1 of the storage.</summary>
    [Fact]
    public void Pupil_finds_progress_elsewhere_with_old_storage_service()
    {
        using var device = new SchoolTestDevice(fixture.Services, storageVersion: 1);
        device.LogIn(UserType.Student, "Noah");
        device.Tap("octopus");
        device.Tap("this is me");
        device.WaitForScene("OpeningFilm");
        device.Game.RunOnMainThread(() => device.Services.Get<ProfileFiles>().Use(device.Children.Current!, file => file.Progress.Change(status =>
        {
            (status.IsFirstLaunch, status.Save) = (false, new Save());
            status.Save.SetSaveEntityData("a shell", "{}");
        })));
        var synchronizers = device.Services.Get<ProfileSynchronizerManager>();
        device.Game.Wait(2);
        device.Game.WaitForExternal(() => synchronizers.State == SynchronizationState.Synchronized
            && !synchronizers.GetOrCreate(device.Children.Current!).IsSynchronizing);

        using var other = new SchoolTestDevice(fixture.Services, storageVersion: 1);
        other.LogIn(UserType.Student, "Noah");
        other.WaitForScene("BeachChapter");
        var noah = other.Children.Current!;
        Assert.Equal("octopus", noah.Avatar);
        Assert.True(other.Services.Get<ProfileFiles>().Use(noah, file => file.Progress.Status.Save!.ContainsSaveEntity("a shell")));
    }

    [Fact]
    public void TeacherOnly_mode_offers_no_pupil_login()
    {
        using var device = new SchoolTestDevice(fixture.Services, "TeacherOnly");
        device.WaitFor("Teacher");
        Assert.Null(device.Game.Game.Input.Find("Student"));
        device.SavePictures("school-teacher-only");
        // This teacher has no class, but may have local profiles on this computer.
        device.LogIn(UserType.Teacher, "Ben Holm");
        device.WaitForScene("MainMenu");
    }

    /// <summary>The services no longer support this version. An adult is needed for the update, with or without a teacher code.</summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Outdated_game_asks_adult_to_install_update(bool hasCodes)
    {
        var oldest = "0.1.0";
        using var server = new TestServer { Answer = _ => (200, $$"""{"version":"{{oldest}}"}""") };
        using var device = new SchoolTestDevice(fixture.Services, more: game =>
        {
            if (!hasCodes)
            {
                game.Services.Unbind<TeacherMode>();
                game.Services.Bind<TeacherMode>().With(Array.Empty<int>());
            }
            UseReleaseService(game, server);
        });
        device.WaitFor("Student");
        // A computer used only by pupils also learns that its version is outdated.
        oldest = "9.0.0";
        device.Restart();
        device.Game.WaitForExternal(() => device.Services.Get<AppVersionManager>().IsOutdated);
        device.Tap("Student");
        device.WaitFor("Pebblecap.Yes");
        device.SavePictures("school-too-old");
        Assert.Single(device.Game.Game.Scenes.All<VersionTag>());
        device.Tap("Pebblecap.Yes");
        // If the browser does not open, the teacher sees the address of the page.
        device.Game.Game.Browser.Opener = _ => false;
        if (!hasCodes) device.PassGate();
        else
        {
            device.Tap("4");
            device.SavePictures("school-code-hidden");
            device.Tap("show the code");
            device.SavePictures("school-code-shown");
            foreach (var digit in "711") device.Tap($"{digit}");
        }
        device.WaitFor("Pebblecap.Ok");
        device.SavePictures("school-no-page");
        Assert.True(device.Services.Get<TeacherMode>().Active);
    }

    /// <summary>Not even this pupil could log in again. The teacher, whom the others ask, learns the reason.</summary>
    [Fact]
    public void Greeting_of_outdated_game_tells_why_only_one_can_play()
    {
        using var server = new TestServer { Answer = _ => (200, """{"version":"0.1.0"}""") };
        using var device = new SchoolTestDevice(fixture.Services, more: game => UseReleaseService(game, server));
        device.LogIn(UserType.Student, "Ida");
        device.Game.WaitForExternal(() => device.Services.Get<ILoginAccessController>().LoggedIn);
        server.Answer = _ => (200, """{"version":"9.0.0"}""");
        device.Restart();
        device.Game.WaitForExternal(() => device.Services.Get<AppVersionManager>().IsOutdated);
        device.WaitFor("play");
        device.Tap("somebody else");
        device.WaitForText("Pebblecap.OutdatedApp.Title");
    }

    /// <summary>
    /// The class can play on with an outdated version, but after a logout nobody could bring it back. Where only teachers log in,
    /// every version is accepted.
    /// </summary>
    [Theory]
    [InlineData("Full", true)]
    [InlineData("TeacherOnly", false)]
    public void Logout_from_outdated_game_warns_if_login_is_blocked(string loginMode, bool isBlocked)
    {
        using var server = new TestServer { Answer = _ => (200, """{"version":"0.1.0"}""") };
        using var device = new SchoolTestDevice(fixture.Services, loginMode, more: game => UseReleaseService(game, server));
        device.LogIn(UserType.Teacher, "Ada Berg");
        device.WaitForScene("MainMenu");
        server.Answer = _ => (200, """{"version":"9.0.0"}""");
        device.Restart();
        device.WaitForScene("MainMenu");
        device.OpenTeacherTools();
        device.Tap("Pebblecap.Login.LogOut");
        device.WaitFor("Pebblecap.Yes");
        var warning = device.Services.Get<Localisation.Texts>().Get("Login.LogoutOutdated");
        Assert.Equal(isBlocked, device.Game.Game.Scenes.All<Label>().Any(label => label.Text == warning));
        if (isBlocked) device.SavePictures("school-13-too-old");
        device.Tap("Pebblecap.Yes");
        device.LogIn(UserType.Teacher, "Ada Berg");
        if (isBlocked) device.WaitForText("Pebblecap.OutdatedApp.Title");
        else device.WaitForScene("MainMenu");
    }

    [Fact]
    public void Version_check_is_repeated_until_it_succeeds()
    {
        using var server = new TestServer { Answer = _ => (503, "") };
        using var device = new SchoolTestDevice(fixture.Services, more: game => UseReleaseService(game, server));
        device.Tap("Student");
        device.WaitFor("Pebblecap.Login.LoggingIn.Cancel");
        server.Answer = _ => (200, """{"version":"9.0.0"}""");
        device.Tap("Pebblecap.Login.LoggingIn.Cancel");
        device.Tap("Student");
        device.WaitForText("Pebblecap.OutdatedApp.Title");
    }

    /// <summary>The minimum version is checked before the login. If the user does not wait for it, the last known one counts.</summary>
    [Fact]
    public void Slow_version_check_does_not_block_login()
    {
        (fixture.Services.FaultInjection.FaultMode, fixture.Services.FaultInjection.PathFilter) = (FaultMode.Slow, "releases");
        using var device = new SchoolTestDevice(fixture.Services);
        device.Tap("Student");
        device.Game.Wait(5.1);
        device.Game.Press(Key.Escape);
        device.WaitFor("Pebblecap.Login.LoggingIn.Cancel");
    }

    /// <summary>The number of profiles on a computer is limited. Pupils who log in get a place all the same, also the next time.</summary>
    [Fact]
    public void Pupil_can_log_in_on_computer_with_full_profile_list()
    {
        using var device = new SchoolTestDevice(fixture.Services);
        device.WaitFor("Student");
        FillWithProfiles(device);
        device.LogIn(UserType.Student, "Ida");
        device.WaitFor("this is me");
        device.Tap("octopus");
        device.Tap("this is me");
        device.WaitForScene("OpeningFilm");
        device.Restart();
        device.LogOutPupil();
        device.WaitFor("Student");
        FillWithProfiles(device);
        device.LogIn(UserType.Student, "Ida");
        device.WaitForScene("OpeningFilm", "BeachChapter");
        Assert.Equal("octopus", device.Children.Current!.Avatar);
        device.Game.ExpectNoFailures();
    }

    [Fact]
    public void Import_is_limited_to_free_profiles()
    {
        // Use a new pupil: importing assigns an avatar, and other tests need pupils who still choose theirs.
        var size = 0;
        fixture.Services.TestUserStore.Change(all =>
        {
            all.People.Add(new() { Id = "pupil-tom", Role = Role.Pupil, Name = "Tom" });
            all.Classes[0].Pupils.Add("pupil-tom");
            size = all.Classes[0].Pupils.Count;
            return true;
        });
        using var device = new SchoolTestDevice(fixture.Services);
        device.LogIn(UserType.Teacher, "Ada Berg");
        device.WaitForScene("MainMenu");
        FillWithProfiles(device, free: 1);
        device.OpenChildren();
        device.Tap("bring in");
        device.Tap("all of class-1a");
        device.WaitForText("Import.Room", 1, size);
        device.SavePictures("school-11-full");
        device.Game.Tap("pupil pupil-tom");
        device.Game.Wait(0.5);
        device.Tap("all of class-1a");
        device.Tap("pupil pupil-tom");
        device.Tap("import");
        device.Game.WaitForExternal(() => device.Children.Get("pupil-tom") is not null);
        Assert.Null(device.Children.Get("pupil-mia"));
        device.WaitFor("back");
        device.Game.Tap("bring in");
        device.WaitForText("Children.Full");
        device.Game.ExpectNoFailures();
    }

    /// <summary>In August the list is full of pupils who have left the class. None may disappear: perhaps one is playing.</summary>
    [Fact]
    public void Pupils_without_class_do_not_block_new_class()
    {
        fixture.Services.TestUserStore.Change(all =>
        {
            foreach (var name in new[] { "old", "new" }) all.People.Add(new() { Id = $"pupil-{name}", Role = Role.Pupil, Name = name });
            all.Classes.Add(new() { Id = "class-august", Name = "3 C", Code = "SNAI3", Teachers = ["teacher-ben"], Pupils = ["pupil-old"] });
            return true;
        });
        using var device = new SchoolTestDevice(fixture.Services);
        device.LogIn(UserType.Teacher, "Ben Holm");
        device.WaitForScene("MainMenu");
        FillWithProfiles(device, free: 2);
        device.ImportPupils("pupil-old");
        FillWithProfiles(device, free: 0);
        fixture.Services.TestUserStore.Change(all =>
        {
            all.Classes[^1].Pupils.Clear();
            all.Classes[^1].Pupils.Add("pupil-new");
            return true;
        });
        device.Tap("synchronize pupil-old");
        device.Tap("bring in");
        device.Tick("pupil pupil-new");
        device.Tap("import");
        device.Game.WaitForExternal(() => device.Children.Get("pupil-new") is not null);
        Assert.NotNull(device.Children.Get("pupil-old"));
    }

    /// <summary>If the greeting stopped responding after a failure, no pupil could use this computer any more.</summary>
    [Fact]
    public void Greeting_stays_usable_after_failed_scene_load()
    {
        var redirect = new FailingSceneRedirect();
        using var device = new SchoolTestDevice(fixture.Services, more: game =>
        {
            game.Services.Unbind<Scenes.ISceneRedirect>();
            game.Services.Bind(redirect).As<Scenes.ISceneRedirect>();
        });
        device.LogIn(UserType.Student, "Åse");
        device.Tap("this is me");
        device.WaitForScene("OpeningFilm");
        device.Restart();
        device.WaitFor("play");
        redirect.FailsNext = true;
        device.Tap("play");
        device.Game.WaitForExternal(() => !redirect.FailsNext);
        device.Tap("play");
        device.WaitForScene("OpeningFilm");
    }

    /// <summary>Throws an exception at the next scene change if `FailsNext` is set.</summary>
    private sealed class FailingSceneRedirect : Scenes.ISceneRedirect
    {
        public bool FailsNext { get; set; }

        public Task<string> Redirect(string scene)
        {
            if (!FailsNext) return Task.FromResult(scene);
            FailsNext = false;
            throw new InvalidDataException("Something about this scene is broken.");
        }
    }

    private static void UseReleaseService(Game game, TestServer server)
    {
        game.Services.Unbind<IAppReleaseService>();
        game.Services.Bind<IAppReleaseService>(new AppReleaseService(
            new ServiceAddresses { Releases = server.Address + "releases" }, game.Services.Get<AppInfo>(), game.Services.Get<WebRequests>()));
    }

    private static void FillWithProfiles(SchoolTestDevice device, int free = 0) => device.Game.RunOnMainThread(() =>
    {
        while (device.Children.Count < device.Children.Capacity - free)
        {
            var child = new Profile($"here-{device.Children.Count}", "Kim");
            child.AddLocalGroup("Here");
            device.Children.Add(child);
        }
    });
}
