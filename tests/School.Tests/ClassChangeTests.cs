using Pawnhollow.Backend;
using Pawnhollow.Core;
using Pawnhollow.Framework;
using Pawnhollow.LocalServices;
using Pawnhollow.School;
using Pawnhollow.Sync;

namespace Pawnhollow.Tests;

/// <summary>Classes that change: pupils leave and come back, get other names, and classes get new codes.</summary>
public sealed class ClassChangeTests(ServicesFixture fixture) : IClassFixture<ServicesFixture>, IDisposable
{
    public void Dispose() => fixture.Services.TestUserStore.Reset();

    /// <summary>A pupil may have deleted a classmate: second-graders can read the number words.</summary>
    [Fact]
    public void Deleted_pupil_has_unsent_progress_when_it_is_back()
    {
        using var device = BringIn("pupil-mia", "pupil-noah");
        fixture.Services.FaultInjection.FaultMode = FaultMode.ConnectionDropped;
        device.Game.RunOnMainThread(() => device.Services.Get<ProfileFiles>().Use(device.Children.Get("pupil-mia")!, file =>
            file.Progress.Change(status => (status.Save = new Save()).SetSaveEntityData("a shell", "{}"))));
        device.Tap("delete pupil-mia");
        device.SavePictures("school-09-delete");
        device.Tap("Pebblecap.Yes");
        device.WaitFor("Pebblecap.Profiles.Delete.Warn.DeleteAnyways");
        device.SavePictures("school-10-unsent");
        device.Tap("Pebblecap.Profiles.Delete.Warn.DeleteAnyways");
        fixture.ResetFaults();
        LogOutAndIn(device);
        Assert.Equal(["pupil-noah"], device.Children.Select(child => child.Id));
        device.ImportPupils("pupil-mia");
        device.Game.RunOnMainThread(() => Assert.NotNull(device.Services.Get<ProfileFiles>().Use(device.Children.Get("pupil-mia")!,
            file => file.Progress.Status.Save)));
        device.Game.ExpectNoFailures();
    }

    /// <summary>The teacher has renamed a pupil on the website of the school.</summary>
    [Fact]
    public void Name_changed_on_website_appears_in_main_menu_after_return()
    {
        using var device = BringIn("pupil-mia", "pupil-noah");
        device.Tap("back");
        device.Game.RunOnMainThread(() => device.Game.Game.SetSuspended(true));
        fixture.Services.TestUserStore.Change(all => all.People.Find(one => one.Id == "pupil-mia")!.Name = "Maja");
        device.TestTimeProvider.Advance(TimeSpan.FromMinutes(5));
        device.Game.RunOnMainThread(() => device.Game.Game.SetSuspended(false));
        device.Game.WaitForExternal(() => device.Game.Game.Scenes.All<Label>().Any(label => label is { IsActive: true, Text: "Maja" }), what: "Maja");
    }

    /// <summary>A pupil has chosen its avatar and language at home while the profile list was open at school.</summary>
    [Theory]
    [InlineData(FaultMode.None)]
    [InlineData(FaultMode.ConnectionDropped)]
    public void Rename_keeps_avatar_and_language_of_pupil(FaultMode faultMode)
    {
        using var device = BringIn("pupil-mia");
        using var home = LogIn("Mia");
        var chosen = Choose(home, "fr");
        fixture.Services.FaultInjection.FaultMode = faultMode;
        device.Tap("edit pupil-mia");
        device.Type("Mia B");
        device.Tap("done");
        if (faultMode != FaultMode.None)
        {
            device.Tap("Pebblecap.Ok");
            device.Tap("close");
            fixture.ResetFaults();
        }
        device.Game.WaitForExternal(() => DetailsOf(device) == chosen);
        Synchronize(home);
        Assert.Equal(chosen, DetailsOf(home));
    }

    [Fact]
    public void New_avatar_from_teacher_keeps_language_of_pupil()
    {
        using var device = BringIn("pupil-noah");
        using var home = LogIn("Noah");
        Choose(home, "fi");
        device.Tap("edit pupil-noah");
        device.Tap("right");
        device.Tap("done");
        device.WaitFor("edit pupil-noah");
        Synchronize(home);
        Assert.Equal((device.Children.Single().Avatar, "fi"), DetailsOf(home));
    }

    /// <summary>The pupil has chosen its avatar and language at home, and the school has had no connection since.</summary>
    [Fact]
    public void Failed_avatar_change_keeps_choice_of_pupil()
    {
        using var device = BringIn("pupil-ase");
        using var home = LogIn("Åse");
        var chosen = Choose(home, "fr");
        fixture.Services.FaultInjection.FaultMode = FaultMode.ConnectionDropped;
        device.Tap("edit pupil-ase");
        device.Tap("right");
        device.Tap("done");
        device.Tap("Pebblecap.Ok");
        device.Tap("close");
        fixture.ResetFaults();
        device.WaitForText("Pebblecap.Profiles.Safe");
        Synchronize(device);
        Synchronize(home);
        Assert.Equal((chosen, chosen), (DetailsOf(device), DetailsOf(home)));
    }

    /// <summary>The teacher has given up a rename without a connection. Then a colleague corrects the name on the website.</summary>
    [Fact]
    public async Task Rename_that_failed_offline_does_not_undo_newer_name()
    {
        using var device = BringIn("pupil-mia");
        await fixture.WhileStopped(() =>
        {
            device.Tap("edit pupil-mia");
            device.Type("Milla");
            device.Tap("done");
            device.Tap("Pebblecap.Ok");
            device.Tap("close");
        });
        fixture.Services.TestUserStore.Change(all => all.People.Find(one => one.Id == "pupil-mia")!.Name = "Maja");
        device.Game.WaitForExternal(() => device.Children.Get("pupil-mia")!.Nickname == fixture.Services.TestUserStore.Find("pupil-mia")!.Name);
        Assert.Equal("Maja", device.Children.Get("pupil-mia")!.Nickname);
    }

    /// <summary>
    /// A retry is due after the rename has failed, but before the old name is restored. Meanwhile, a colleague corrects the name on the website.
    /// </summary>
    [Fact]
    public void Retry_after_failed_rename_does_not_undo_newer_name()
    {
        using var device = BringIn("pupil-mia");
        var (faults, first, second) = (fixture.Services.FaultInjection, new TaskCompletionSource(), new TaskCompletionSource());
        device.Tap("edit pupil-mia");
        device.Type("Milla");
        (faults.FaultMode, faults.RequestGate) = (FaultMode.ConnectionDropped, first.Task);
        device.Tap("done");
        faults.RequestGate = second.Task;
        first.SetResult();
        var synchronizer = device.Services.Get<ProfileSynchronizerManager>().GetOrCreate(device.Children.Single());
        device.Game.WaitForExternal(() => !synchronizer.IsSynchronizing);
        device.Game.RunOnMainThread(device.Services.Get<SyncRetrier>().TryAll);
        device.WaitFor("Pebblecap.Ok");
        fixture.Services.TestUserStore.Change(all => all.People.Find(one => one.Id == "pupil-mia")!.Name = "Maja");
        fixture.ResetFaults();
        second.SetResult();
        device.Game.WaitForExternal(() => device.Children.Single().Nickname == fixture.Services.TestUserStore.Find("pupil-mia")!.Name);
        Assert.Equal("Maja", device.Children.Single().Nickname);
    }

    /// <summary>The server has failed only for a moment, and the teacher tries again at once.</summary>
    [Fact]
    public void Rename_can_be_repeated_right_after_server_error()
    {
        using var device = BringIn("pupil-mia");
        fixture.Services.FaultInjection.FaultMode = FaultMode.ServerError;
        device.Tap("edit pupil-mia");
        device.Type("Milla");
        device.Tap("done");
        device.WaitFor("Pebblecap.Ok");
        fixture.ResetFaults();
        device.Tap("Pebblecap.Ok");
        device.Tap("done");
        device.WaitFor("edit pupil-mia");
        Assert.Equal("Milla", fixture.Services.TestUserStore.Find("pupil-mia")!.Name);
    }

    /// <summary>Mia has left the class, and Liv is new. An incomplete list from the school proves nothing about Mia.</summary>
    [Theory]
    [InlineData(FaultMode.None)]
    [InlineData(FaultMode.MissingItems)]
    public void Teacher_can_remove_former_pupils_after_import(FaultMode faultMode)
    {
        using var device = BringIn("pupil-mia", "pupil-noah");
        fixture.Services.TestUserStore.Change(all =>
        {
            all.People.Add(new() { Id = "pupil-liv", Role = Role.Pupil, Name = "Liv" });
            all.Classes[0].Pupils.Remove("pupil-mia");
            all.Classes[1].Pupils.Add("pupil-liv");
            return true;
        });
        (fixture.Services.FaultInjection.FaultMode, fixture.Services.FaultInjection.PathFilter) = (faultMode, "groups");
        device.Tap("back");
        device.ImportPupils("pupil-liv");
        if (faultMode != FaultMode.None)
        {
            device.Game.Wait(2);
            Assert.IsType<ProfileManagement>(device.Services.Get<Screens>().Open[^1]);
            return;
        }
        device.WaitForText("Children.LeftClasses", "Mia");
        device.SavePictures("school-left-class");
        device.Tap("Pebblecap.Yes");
        device.Game.WaitForExternal(() => device.Children.Count == 2);
        LogOutAndIn(device);
        Assert.Equal(["pupil-liv", "pupil-noah"], device.Children.Select(child => child.Id).Order());
        device.Game.ExpectNoFailures();
    }

    /// <summary>The teacher shows the class code, and a new pupil joins by it on another computer.</summary>
    [Fact]
    public void Pupil_who_joins_by_shown_code_can_be_imported_at_once()
    {
        using var device = BringIn("pupil-mia");
        device.Tap("bring in");
        device.Tap("code of class-1a");
        device.WaitForText("Pebblecap.StatusMenu.ClassCodeDisplayMessage", "1 A");
        fixture.Services.TestUserStore.Change(all =>
        {
            all.Classes[0].Pupils.Add("pupil-leo");
            return true;
        });
        device.Tap("close");
        device.Tap("pupil pupil-leo");
        device.Tap("import");
        device.Game.WaitForExternal(() => device.Children.Get("pupil-leo") is not null);
    }

    [Fact]
    public void Teacher_reads_who_has_left_class_during_import()
    {
        using var device = new SchoolTestDevice(fixture.Services);
        device.LogIn(UserType.Teacher, "Ada Berg");
        device.WaitForScene("MainMenu");
        device.OpenChildren();
        device.Tap("bring in");
        device.Tick("pupil pupil-mia");
        device.Tick("pupil pupil-noah");
        fixture.Services.TestUserStore.Change(all => all.Classes[0].Pupils.Remove("pupil-mia"));
        device.Tap("import");
        device.WaitForText("Import.HaveLeft", "Mia");
        device.WaitForText("Pebblecap.Profiles.Import.Arrived", 1, 2);
        device.SavePictures("school-left-during-import");
    }

    [Fact]
    public void Main_menu_shows_class_of_pupils_with_same_name()
    {
        fixture.Services.TestUserStore.Change(all => all.People.Where(one => one.Id is "pupil-mia" or "pupil-ase").Select(one => one.Name = "Emma L.").Count());
        using var device = BringIn("pupil-mia", "pupil-noah", "pupil-ase");
        device.Tap("back");
        foreach (var (pupil, words) in new[] { ("pupil-noah", ""), ("pupil-mia", "1 A"), ("pupil-ase", "2 B") })
        {
            device.Tap("child " + pupil);
            Assert.Equal(words, device.Game.Game.Scenes.All<Label>().Single(label => label.GameObject.Name == "classes").Text);
        }
        device.SavePictures("school-same-name");
    }

    /// <summary>The teacher has changed the code on the website, and the connection fails after it was shown here.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Last_received_class_code_is_shown_without_connection(bool restarts)
    {
        using var device = BringIn("pupil-mia");
        device.Tap("back");
        fixture.Services.TestUserStore.Change(all =>
            all.Classes[0] = new() { Id = "class-1a", Name = "1 A", Code = "STAR9", Teachers = ["teacher-ada"], Pupils = ["pupil-mia"] });
        device.OpenTeacherTools();
        device.Tap("Pebblecap.StatusMenu.ClassCode");
        ExpectCode();
        device.Tap("close");
        fixture.Services.FaultInjection.FaultMode = FaultMode.ConnectionDropped;
        if (restarts)
        {
            device.Restart();
            device.WaitForScene("MainMenu");
            device.OpenTeacherTools();
        }
        device.Tap("Pebblecap.StatusMenu.ClassCode");
        ExpectCode();

        void ExpectCode()
        {
            device.WaitForText("Pebblecap.StatusMenu.ClassCodeDisplayMessage", "1 A");
            Assert.Equal("STAR9", device.Game.Game.Scenes.All<CodeTiles>().Single(tiles => tiles.IsActive).Text);
        }
    }

    /// <summary>All pupils that are in the list come back, because a forced logout archives them.</summary>
    private static void LogOutAndIn(SchoolTestDevice device)
    {
        device.Game.RunToEnd(() => device.Services.Get<ILoginAccessController>().Logout(forceLogout: true));
        device.LogIn(UserType.Teacher, "Ada Berg");
        device.WaitForScene("MainMenu");
    }

    private SchoolTestDevice LogIn(string pupil)
    {
        var device = new SchoolTestDevice(fixture.Services);
        device.LogIn(UserType.Student, pupil);
        device.WaitForScene("OpeningFilm", "BeachChapter");
        return device;
    }

    /// <summary>Changes avatar and language of the signed-in pupil, and returns them.</summary>
    private static (string Avatar, string Language) Choose(SchoolTestDevice device, string language)
    {
        var pupil = device.Children.Single();
        (pupil.Avatar, pupil.CultureName) = (Avatars.OfPupils.First(face => face != pupil.Avatar), language);
        device.Game.RunToEnd(() => device.Services.Get<ISyncProfileManager>().SynchronizedUpdate(pupil));
        return DetailsOf(device);
    }

    private static (string Avatar, string Language) DetailsOf(SchoolTestDevice device) =>
        (device.Children.Single().Avatar, device.Children.Single().CultureName);

    private static void Synchronize(SchoolTestDevice device) =>
        device.Game.RunToEnd(() => device.Services.Get<ISyncProfileManager>().Synchronize(device.Children.Single()));

    private SchoolTestDevice BringIn(params string[] pupils)
    {
        var device = new SchoolTestDevice(fixture.Services);
        device.LogIn(UserType.Teacher, "Ada Berg");
        device.WaitForScene("MainMenu");
        device.ImportPupils(pupils);
        return device;
    }
}
