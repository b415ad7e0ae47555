using Pawnhollow.LocalServices;
using Pawnhollow.School;
using Pawnhollow.Sync;

namespace Pawnhollow.Tests;

/// <summary>The school's network fails at the worst moments. Children can play on, and no progress is lost.</summary>
public sealed class ConnectionLossTests(ServicesFixture fixture) : IClassFixture<ServicesFixture>
{
    [Fact]
    public async Task Pupil_login_survives_connection_loss_at_every_step()
    {
        using var device = new SchoolTestDevice(fixture.Services);
        await fixture.WhileStopped(() =>
        {
            device.Tap("Student");
            device.Tap("Pebblecap.Ok");
        });
        device.LogIn(UserType.Student, "Leo");
        device.WaitFor("code");
        await fixture.WhileStopped(() =>
        {
            device.Type("crab1");
            device.Tap("join");
            device.Tap("Pebblecap.Ok");
        });
        device.Type("crab1");
        device.Tap("join");
        device.WaitFor("this is me");
        await fixture.WhileStopped(() =>
        {
            device.Tap("crab");
            device.Tap("this is me");
            device.WaitForScene("OpeningFilm");
        });

        device.Restart();
        device.WaitFor("play");
        using var other = new SchoolTestDevice(fixture.Services);
        other.LogIn(UserType.Student, "Leo");
        other.WaitForScene("OpeningFilm");
        Assert.Equal("crab", other.Children.Current!.Avatar);
    }

    /// <summary>First login on this computer, while the services can't tell that the pupil has an avatar and plays in French.</summary>
    [Fact]
    public void Cloud_avatar_and_language_replace_offline_choice()
    {
        AddPupils("Luc");
        using var home = new SchoolTestDevice(fixture.Services);
        LogIn(home, "octopus");
        home.Game.RunOnMainThread(() => home.Services.Get<Localisation.LocaleManager>().SetLocaleUI("fr"));
        Synchronize(home);
        using var other = new SchoolTestDevice(fixture.Services);
        (fixture.Services.FaultInjection.FaultMode, fixture.Services.FaultInjection.PathFilter) = (FaultMode.ServerError, "storage");
        LogIn(other, "crab");
        other.Restart(fixture.ResetFaults);
        other.WaitFor("play");
        other.Game.WaitForExternal(() => (other.Children.Current!.Avatar, other.Children.Current!.CultureName) == ("octopus", "fr"));

        static void LogIn(SchoolTestDevice device, string face)
        {
            device.LogIn(UserType.Student, "Luc");
            device.Tap(face);
            device.Tap("this is me");
            device.WaitForScene("OpeningFilm");
        }
    }

    [Fact]
    public void Slow_response_after_login_shows_spinner()
    {
        using var device = new SchoolTestDevice(fixture.Services);
        device.WaitFor("Student");
        device.TestTimeProvider.FollowsGameTime = true;
        (fixture.Services.FaultInjection.FaultMode, fixture.Services.FaultInjection.PathFilter) = (FaultMode.Slow, "pupil-noah");
        device.LogIn(UserType.Student, "Noah");
        // The waiting indicator may appear earlier, for the version check.
        device.Game.WaitForExternal(() => device.Services.Get<Backend.ILoginAccessController>().LoggedIn
            && device.Services.Get<Scenes.SpinnerView>().Sources.Count > 0);
        // After 5 s, the pupil can stop waiting and play without the response.
        device.Game.Wait(5.1);
        device.Game.Press(Key.Escape);
        device.Tap("this is me");
        device.WaitForScene("OpeningFilm");
    }

    [Fact]
    public async Task Teacher_tools_survive_connection_loss_at_every_step()
    {
        const string NoConnection = "Pebblecap.Dialog.NoConnection.Message";
        using var device = new SchoolTestDevice(fixture.Services);
        await fixture.WhileStopped(() =>
        {
            device.Tap("Teacher");
            device.WaitForText(NoConnection);
            device.Tap("Pebblecap.Ok");
        });
        device.LogIn(UserType.Teacher, "Ada Berg");
        device.WaitForScene("MainMenu");
        device.OpenChildren();
        await fixture.WhileStopped(() =>
        {
            device.Tap("bring in");
            device.WaitForText(NoConnection);
            device.Tap("Pebblecap.Ok");
        });
        device.Tap("bring in");
        device.Tick("pupil pupil-noah");
        device.Tap("import");
        device.WaitFor("edit pupil-noah");
        await fixture.WhileStopped(() =>
        {
            device.Tap("edit pupil-noah");
            device.Type("Somebody else");
            device.Tap("done");
            device.WaitForText(NoConnection);
            device.Tap("Pebblecap.Ok");
            device.Tap("close");
            device.WaitForText("Pebblecap.Profiles.Offline");
            device.SavePictures("school-08-offline");
            Assert.Equal("Noah", Assert.Single(device.Children).Nickname);
            device.Tap("back");
            device.Tap("launch");
            device.WaitForScene("OpeningFilm");
        });
        device.Game.ExpectNoFailures();
    }

    /// <summary>The school could not tell at the first login that this pupil has no class, so no class code was required.</summary>
    [Fact]
    public void Pupil_without_class_can_join_later_from_menu()
    {
        AddPupils("Tom");
        (fixture.Services.FaultInjection.FaultMode, fixture.Services.FaultInjection.PathFilter) = (FaultMode.ServerError, "groups");
        using var device = new SchoolTestDevice(fixture.Services);
        device.LogIn(UserType.Student, "Tom");
        device.Tap("this is me");
        device.WaitForScene("OpeningFilm");
        fixture.ResetFaults();
        device.Game.Load("BeachChapter");
        device.Restart();
        device.Tap("play");
        device.WaitForScene("BeachChapter");
        device.Tap("who plays menu");
        device.Tap("Pebblecap.StatusMenu.JoinClass");
        device.Tap("Pebblecap.Yes");
        device.Type("crab1");
        device.Tap("join");
        device.Game.WaitForExternal(() => device.Children.Current!.Groups.Count == 1);
        // The menu still offers to join a class: in August, the pupil's only one may be that of last year.
        device.WaitFor("Pebblecap.StatusMenu.JoinClass");
        device.Game.ExpectNoFailures();
    }

    /// <summary>The teacher renames a pupil and leaves before the school has received the name.</summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Rename_is_sent_after_restart(bool leavesThePage)
    {
        var name = leavesThePage ? "Ebba" : "Nils";
        AddPupils(name);
        using var device = new SchoolTestDevice(fixture.Services);
        device.LogIn(UserType.Teacher, "Ada Berg");
        device.WaitForScene("MainMenu");
        device.ImportPupils("pupil-" + name);
        fixture.Services.FaultInjection.FaultMode = FaultMode.Slow;
        device.Tap($"edit pupil-{name}");
        device.Type(name + " B");
        device.Tap("done");
        if (leavesThePage) device.Game.Press(Key.Escape);
        device.Game.Wait(1);
        device.Restart(fixture.ResetFaults);
        device.Game.WaitForExternal(() => fixture.Services.TestUserStore.Find($"pupil-{name}")!.Name == name + " B");
        Assert.Equal(name + " B", device.Children.Get($"pupil-{name}")!.Nickname);
        device.Game.ExpectNoFailures();
    }

    /// <summary>A colleague wants to log in. The storage responds, so all progress could be sent.</summary>
    [Fact]
    public void Logout_warns_if_only_login_server_is_down()
    {
        AddPupils("Alva");
        using var device = new SchoolTestDevice(fixture.Services);
        device.LogIn(UserType.Teacher, "Ada Berg");
        device.WaitForScene("MainMenu");
        device.ImportPupils("pupil-Alva");
        device.Tap("back");
        (fixture.Services.FaultInjection.FaultMode, fixture.Services.FaultInjection.PathFilter) = (FaultMode.ServerError, "/token");
        device.OpenTeacherTools();
        device.Tap("Pebblecap.Login.LogOut");
        device.Tap("Pebblecap.Yes");
        device.WaitForText("Pebblecap.Login.LogoutNoAnswer");
        Assert.Single(device.Children);
        fixture.ResetFaults();
        device.Tap("Pebblecap.TryAgain");
        device.WaitForScene("Login");
    }

    /// <summary>As soon as one profile can be synchronised again, all others are too, without any input.</summary>
    [Fact]
    public async Task All_profiles_synchronize_automatically_after_outage()
    {
        AddPupils("Pia", "Per");
        using var device = new SchoolTestDevice(fixture.Services);
        device.LogIn(UserType.Teacher, "Ada Berg");
        device.WaitForScene("MainMenu");
        device.ImportPupils("pupil-Pia", "pupil-Per");
        var synchronizers = device.Services.Get<ProfileSynchronizerManager>();
        await fixture.WhileStopped(() =>
        {
            foreach (var name in new[] { "Pia", "Per" }) device.Tap($"synchronize pupil-{name}");
            device.Game.WaitForExternal(() => device.Children.All(child => synchronizers.GetOrCreate(child).State == SynchronizationState.Faulted));
        });
        device.Game.WaitForExternal(() => synchronizers.State == SynchronizationState.Synchronized);
    }

    [Fact]
    public async Task Offline_logout_keeps_pupils_progress()
    {
        using var device = new SchoolTestDevice(fixture.Services);
        device.LogIn(UserType.Student, "Mia");
        device.Tap("octopus");
        device.Tap("this is me");
        device.WaitForScene("OpeningFilm");
        device.Game.Load("BeachChapter");
        await fixture.WhileStopped(() =>
        {
            device.EnableAssistMode();
            device.Tap("who plays menu");
            device.Tap("Pebblecap.Login.LogOut");
            device.WaitFor("delete");
            foreach (var digit in "1234") device.Tap($"{digit}");
            device.SavePictures("school-14-code");
            device.Tap("delete");
            foreach (var digit in "4711") device.Tap($"{digit}");
            device.Tap("Pebblecap.Yes");
            device.WaitFor("Pebblecap.TryAgain");
            device.SavePictures("school-13-try-again");
            device.Tap("Pebblecap.TryAgain");
            device.WaitFor("Pebblecap.Login.LogoutAnyways");
            device.SavePictures("school-13-anyway");
            device.Tap("Pebblecap.Login.LogoutAnyways");
            device.WaitForScene("Login");
            device.WaitFor("Student");
        });
        Assert.Empty(device.Children);

        device.LogIn(UserType.Student, "Mia");
        device.WaitForScene("BeachChapter");
        Assert.Equal(("octopus", true), (device.Children.Current!.Avatar, device.HasAssistMode));

        // With a connection the logout uploads everything and deletes the local files.
        device.Tap("who plays menu");
        LogOut(device);
        Assert.Empty(device.Children);
        Assert.DoesNotContain(Directory.GetFiles(Path.Combine(device.Game.Folder, "data")), file => file.Contains("mia"));
        using var other = new SchoolTestDevice(fixture.Services);
        other.LogIn(UserType.Student, "Mia");
        other.WaitForScene("BeachChapter");
        Assert.Equal(("octopus", true), (other.Children.Current!.Avatar, other.HasAssistMode));
    }

    /// <summary>Many schools don't allow writing to disk. The pupil's progress is in the cloud all the same.</summary>
    [Fact]
    public void Progress_is_uploaded_when_disk_is_read_only()
    {
        using var device = new SchoolTestDevice(fixture.Services, canWrite: false);
        device.WaitForText("NotSaved.Message");
        device.Tap("go on");
        device.LogIn(UserType.Student, "Noah");
        device.WaitFor("this is me");
        device.Game.Wait(5);
        device.Tap("octopus");
        device.Tap("this is me");
        device.WaitForScene("OpeningFilm");
        device.Game.Load("BeachChapter");
        device.EnableAssistMode();
        device.Tap("who plays menu");
        LogOut(device);
        using var other = new SchoolTestDevice(fixture.Services);
        other.LogIn(UserType.Student, "Noah");
        other.WaitForScene("BeachChapter");
        Assert.Equal(("octopus", true), (other.Children.Current!.Avatar, other.HasAssistMode));
        device.Game.ExpectNoFailures();
    }

    /// <summary>Another computer has uploaded a better save while the pupil played here. The running board keeps the old one.</summary>
    [Theory]
    [InlineData("Ida", FaultMode.None)]
    [InlineData("Åse", FaultMode.ConnectionDropped)]
    public void Better_cloud_save_is_loaded_at_next_scene_change(string name, FaultMode faultMode)
    {
        using var device = new SchoolTestDevice(fixture.Services);
        device.LogIn(UserType.Student, name);
        device.Tap("this is me");
        device.WaitForScene("OpeningFilm");
        device.Game.Load("BeachChapter");
        Synchronize(device);
        using var other = new SchoolTestDevice(fixture.Services);
        other.LogIn(UserType.Student, name);
        other.WaitForScene("BeachChapter");
        other.Restart();
        other.WaitFor("play");
        other.Game.RunOnMainThread(() => other.Services.Get<ProfileFiles>().Use(other.Children.Current!, file => file.Progress.Change(status =>
        {
            status.AssistMode = true;
            status.Crowns = 5;
        })));
        Synchronize(other);

        // There is new progress here too, so only one of the two saves can win.
        var synchronizer = device.Services.Get<ProfileSynchronizerManager>().GetOrCreate(device.Children.Current!);
        device.Game.RunOnMainThread(() => device.Services.Get<ProfileFiles>()
            .Use(device.Children.Current!, file => file.Progress.Change(status => status.PlayTime++)));
        device.Game.WaitForExternal(() => SynchronizationException.CauseOf<ProfileStateSynchronizationException>(synchronizer.Fault) is not null);
        Assert.False(device.HasAssistMode);
        fixture.Services.FaultInjection.FaultMode = faultMode;
        var worlds = device.Game.Game.Scenes.Find(nameof(ProfileContext))!.Services.Get<WorldSystem>();
        var next = worlds.CurrentWorldChunkIndex + 1;
        device.Game.RunOnMainThread(() => _ = worlds.LoadWorld(worlds.CurrentWorld!, next));
        // The pupil continues with the save from the cloud, which was downloaded before the connection failed.
        device.Game.WaitForExternal(() => device.Game.Game.Scenes.Active is null);
        device.WaitForScene("BeachChapter");
        fixture.ResetFaults();
        Assert.True(device.HasAssistMode);
        Assert.True(device.Services.Get<IProfileSessionManager>().IsPlaying(device.Children.Current!));
        device.Game.ExpectNoFailures();
    }

    /// <summary>Adds pupils that no other test uses. All but Tom are in the first class.</summary>
    private void AddPupils(params string[] names) => fixture.Services.TestUserStore.Change(all =>
    {
        foreach (var name in names)
        {
            all.People.Add(new() { Id = $"pupil-{name}", Role = Role.Pupil, Name = name });
            if (name != "Tom") all.Classes[0].Pupils.Add($"pupil-{name}");
        }
        return true;
    });

    /// <summary>Logs out with the teacher code.</summary>
    private static void LogOut(SchoolTestDevice device)
    {
        device.Tap("Pebblecap.Login.LogOut");
        device.WaitFor("delete");
        device.Game.Press(Key.Digit0 + 9);
        device.Game.Press(Key.Backspace);
        foreach (var digit in "4711") device.Tap($"{digit}");
        device.Tap("Pebblecap.Yes");
        device.WaitForScene("Login");
    }

    private static void Synchronize(SchoolTestDevice device) =>
        device.Game.RunToEnd(() => device.Services.Get<ISyncProfileManager>().Synchronize(device.Children.Current!));
}
