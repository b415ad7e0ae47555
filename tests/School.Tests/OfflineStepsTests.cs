using Pawnhollow.Backend;
using Pawnhollow.LocalServices;
using Pawnhollow.School;
using Pawnhollow.Sync;

namespace Pawnhollow.Tests;

/// <summary>The network of a school goes away at the worst moments. The children play on, and nothing that they have is lost.</summary>
public sealed class OfflineStepsTests(ServicesFixture fixture) : IClassFixture<ServicesFixture>, IDisposable
{
    public void Dispose() => fixture.Mend();

    [Fact]
    public async Task APupilGetsThroughWhereverTheConnectionBreaksAndKeepsItsFace()
    {
        using var computer = new SchoolComputer(fixture.Services);
        await fixture.Without(() =>
        {
            computer.Tap("Student");
            computer.Tap("Pebblecap.Ok");
        });
        computer.LogIn(UserType.Student, "Leo");
        computer.WaitFor("code");
        await fixture.Without(() =>
        {
            computer.Type("crab1");
            computer.Tap("join");
            computer.Tap("Pebblecap.Ok");
        });
        computer.Type("crab1");
        computer.Tap("join");
        computer.WaitFor("this is me");
        await fixture.Without(() =>
        {
            computer.Tap("crab");
            computer.Tap("this is me");
            computer.WaitForScene("OpeningFilm");
        });

        computer.Restart();
        computer.WaitFor("play");
        using var other = new SchoolComputer(fixture.Services);
        other.LogIn(UserType.Student, "Leo");
        other.WaitForScene("OpeningFilm");
        Assert.Equal("crab", other.Children.Current!.Avatar);
    }

    /// <summary>It comes to this computer for the first time, and nobody can tell that it has a face and speaks French.</summary>
    [Fact]
    public void WhatAPupilHasElsewhereOutlastsAFirstDayWithoutIt()
    {
        AddPupils("Luc");
        using var home = new SchoolComputer(fixture.Services);
        home.Tap("language");
        home.Tap("fr");
        ComeIn(home, "octopus");
        Synchronize(home);
        using var other = new SchoolComputer(fixture.Services);
        (fixture.Services.Switches.Trouble, fixture.Services.Switches.Only) = (Trouble.ServerError, "storage");
        ComeIn(other, "crab");
        other.Restart(fixture.Mend);
        other.WaitFor("play");
        other.Game.UntilOutside(() => (other.Children.Current!.Avatar, other.Children.Current!.CultureName) == ("octopus", "fr"));

        static void ComeIn(SchoolComputer computer, string face)
        {
            computer.LogIn(UserType.Student, "Luc");
            computer.Tap(face);
            computer.Tap("this is me");
            computer.WaitForScene("OpeningFilm");
        }
    }

    [Fact]
    public void WhoeverHasSignedInSeesThatASlowServerIsAsked()
    {
        using var computer = new SchoolComputer(fixture.Services);
        computer.WaitFor("Student");
        computer.Calendar.CountsFrames = true;
        (fixture.Services.Switches.Trouble, fixture.Services.Switches.Only) = (Trouble.Slow, "pupil-noah");
        computer.LogIn(UserType.Student, "Noah");
        // The sign may be there before, for a look at the version.
        computer.Game.UntilOutside(() => computer.Services.Get<Backend.ILoginAccessController>().LoggedIn
            && computer.Services.Get<Scenes.SpinnerView>().Sources.Count > 0);
        // It need not wait for that.
        computer.Game.Wait(5.1);
        computer.Game.Press(Key.Escape);
        computer.Tap("this is me");
        computer.WaitForScene("OpeningFilm");
    }

    [Fact]
    public async Task ATeacherGetsThroughWhereverTheConnectionBreaks()
    {
        const string NoConnection = "Pebblecap.Dialog.NoConnection.Message";
        using var computer = new SchoolComputer(fixture.Services);
        await fixture.Without(() =>
        {
            computer.Tap("Teacher");
            computer.WaitForWords(NoConnection);
            computer.Tap("Pebblecap.Ok");
        });
        computer.LogIn(UserType.Teacher, "Ada Berg");
        computer.WaitForScene("MainMenu");
        computer.Tap("children");
        await fixture.Without(() =>
        {
            computer.Tap("bring in");
            computer.WaitForWords(NoConnection);
            computer.Tap("Pebblecap.Ok");
        });
        computer.Tap("bring in");
        computer.Tick("pupil pupil-noah");
        computer.Tap("import");
        computer.WaitFor("edit pupil-noah");
        await fixture.Without(() =>
        {
            computer.Tap("edit pupil-noah");
            computer.Type("Somebody else");
            computer.Tap("done");
            computer.WaitForWords(NoConnection);
            computer.Tap("Pebblecap.Ok");
            computer.Tap("close");
            computer.WaitForWords("Pebblecap.Profiles.Offline");
            computer.Save("school-08-offline");
            Assert.Equal("Noah", Assert.Single(computer.Children).Nickname);
            computer.Tap("back");
            computer.Tap("launch");
            computer.WaitForScene("OpeningFilm");
        });
        computer.Game.ExpectNoFailures();
    }

    /// <summary>When it came for the first time, the school could not say in which class it is. In August many are in none.</summary>
    [Fact]
    public void WhoHasPlayedIsHeldUpByNoClassCodeAndFindsTheWayToItsClass()
    {
        AddPupils("Tom");
        (fixture.Services.Switches.Trouble, fixture.Services.Switches.Only) = (Trouble.ServerError, "groups");
        using var computer = new SchoolComputer(fixture.Services);
        computer.LogIn(UserType.Student, "Tom");
        computer.Tap("this is me");
        computer.WaitForScene("OpeningFilm");
        fixture.Mend();
        computer.Restart();
        computer.Tap("play");
        computer.WaitForScene("BeachChapter");
        computer.Tap("who plays menu");
        computer.Tap("Pebblecap.StatusMenu.JoinClass");
        computer.Tap("Pebblecap.Yes");
        computer.Type("crab1");
        computer.Tap("join");
        computer.Game.UntilOutside(() => computer.Children.Current!.Groups.Count == 1);
        computer.WaitFor("Pebblecap.StatusMenu.Quit");
        computer.Game.Until(() => computer.Game.Game.Input.Find("Pebblecap.StatusMenu.JoinClass") is null);
        computer.Game.ExpectNoFailures();
    }

    /// <summary>A teacher gives a new name, and does not wait until the school has heard of it.</summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void ANewNameArrivesThoughItsTeacherHasGone(bool leavesThePage)
    {
        var name = leavesThePage ? "Ebba" : "Nils";
        AddPupils(name);
        using var computer = new SchoolComputer(fixture.Services);
        computer.LogIn(UserType.Teacher, "Ada Berg");
        computer.WaitForScene("MainMenu");
        computer.BringIn("pupil-" + name);
        fixture.Services.Switches.Trouble = Trouble.Slow;
        computer.Tap($"edit pupil-{name}");
        computer.Type(name + " B");
        computer.Tap("done");
        if (leavesThePage) computer.Game.Press(Key.Escape);
        computer.Game.Wait(1);
        computer.Restart(fixture.Mend);
        computer.Game.UntilOutside(() => fixture.Services.Town.Find($"pupil-{name}")!.Name == name + " B");
        Assert.Equal(name + " B", computer.Children.Get($"pupil-{name}")!.Nickname);
        computer.Game.ExpectNoFailures();
    }

    /// <summary>One child is here when its teacher has waited long enough and closes the window. The other one comes by itself, if he has not taken leave.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void AClassIsWholeThoughItsTeacherDoesNotWaitForAll(bool logsOut)
    {
        var (first, last) = (logsOut ? "Ada" : "Abe", logsOut ? "Aki" : "Aya");
        AddPupils(first, last);
        using var computer = new SchoolComputer(fixture.Services);
        computer.LogIn(UserType.Teacher, "Ada Berg");
        computer.WaitForScene("MainMenu");
        computer.Tap("children");
        computer.Tap("bring in");
        computer.Tick("pupil pupil-" + first);
        computer.Tick("pupil pupil-" + last);
        var silence = new TaskCompletionSource();
        (fixture.Services.Switches.Gate, fixture.Services.Switches.Only) = (silence.Task, "pupil-" + last);
        computer.Tap("import");
        computer.Game.UntilOutside(() => computer.Children.Count == 1 && fixture.Services.Switches.Waiting > 0);
        computer.Game.Wait(5.6);
        computer.Game.Press(Key.Escape);
        computer.Game.Wait(1);
        computer.Restart(() =>
        {
            fixture.Services.Switches.Trouble = Trouble.ServerError;
            silence.SetResult();
        });
        computer.WaitForScene("MainMenu");
        fixture.Mend();
        if (logsOut)
        {
            computer.Game.Play(() => computer.Services.Get<ILoginAccessController>().Logout());
            computer.LogIn(UserType.Teacher, "Ada Berg");
            computer.WaitForScene("MainMenu");
            computer.Game.Wait(3);
            Assert.Empty(computer.Children);
            return;
        }
        computer.Tap("children");
        computer.Game.UntilOutside(() => computer.Children.Count == 2);
        computer.Game.ExpectNoFailures();
    }

    /// <summary>As soon as one child is safe again, all are, and the page says so. The teacher touches nothing.</summary>
    [Fact]
    public async Task AfterAnOutageAllChildrenAreSafeAgainByThemselves()
    {
        AddPupils("Pia", "Per");
        using var computer = new SchoolComputer(fixture.Services);
        computer.LogIn(UserType.Teacher, "Ada Berg");
        computer.WaitForScene("MainMenu");
        computer.BringIn("pupil-Pia", "pupil-Per");
        var synchronizers = computer.Services.Get<ProfileSynchronizerManager>();
        await fixture.Without(() =>
        {
            foreach (var name in new[] { "Pia", "Per" }) computer.Tap($"synchronize pupil-{name}");
            computer.Game.UntilOutside(() => computer.Children.All(child => synchronizers.GetOrCreate(child).State == SynchronizationState.Faulted));
        });
        computer.Game.UntilOutside(() => synchronizers.State == SynchronizationState.Synchronized);
    }

    [Fact]
    public async Task WhoLogsOutWithoutAConnectionFindsEverythingAgain()
    {
        using var computer = new SchoolComputer(fixture.Services);
        computer.LogIn(UserType.Student, "Mia");
        computer.Tap("octopus");
        computer.Tap("this is me");
        computer.WaitForScene("OpeningFilm");
        computer.Restart();
        computer.Tap("play");
        computer.WaitForScene("BeachChapter");
        await fixture.Without(() =>
        {
            computer.GetHelp();
            computer.Tap("who plays menu");
            computer.Tap("Pebblecap.Login.LogOut");
            computer.WaitFor("delete");
            foreach (var digit in "1234") computer.Tap($"{digit}");
            computer.Save("school-14-code");
            computer.Tap("delete");
            foreach (var digit in "4711") computer.Tap($"{digit}");
            computer.Tap("Pebblecap.Yes");
            computer.WaitFor("Pebblecap.TryAgain");
            computer.Save("school-13-try-again");
            computer.Tap("Pebblecap.TryAgain");
            computer.WaitFor("Pebblecap.Login.LogoutAnyways");
            computer.Save("school-13-anyway");
            computer.Tap("Pebblecap.Login.LogoutAnyways");
            computer.WaitForScene("Login");
            computer.WaitFor("Student");
        });
        Assert.Empty(computer.Children);

        computer.LogIn(UserType.Student, "Mia");
        computer.WaitForScene("BeachChapter");
        Assert.Equal(("octopus", true), (computer.Children.Current!.Avatar, computer.HasHelp));

        // With a connection all of it goes along, and nothing stays behind.
        computer.Tap("who plays menu");
        LogOut(computer);
        Assert.Empty(computer.Children);
        Assert.DoesNotContain(Directory.GetFiles(Path.Combine(computer.Game.Folder, "data")), file => file.Contains("mia"));
        using var other = new SchoolComputer(fixture.Services);
        other.LogIn(UserType.Student, "Mia");
        other.WaitForScene("BeachChapter");
        Assert.Equal(("octopus", true), (other.Children.Current!.Avatar, other.HasHelp));
    }

    /// <summary>Many schools let nobody write on their computers. What a pupil has lies in the cloud all the same.</summary>
    [Fact]
    public void WhereNothingCanBeWrittenAPupilTakesEverythingAlong()
    {
        using var computer = new SchoolComputer(fixture.Services, canWrite: false);
        computer.LogIn(UserType.Student, "Noah");
        computer.WaitFor("this is me");
        computer.Game.Wait(5);
        computer.Tap("octopus");
        computer.Tap("this is me");
        computer.WaitForScene("OpeningFilm");
        computer.Game.Load("BeachChapter");
        computer.GetHelp();
        computer.Tap("go on");
        computer.Tap("who plays menu");
        LogOut(computer);
        using var other = new SchoolComputer(fixture.Services);
        other.LogIn(UserType.Student, "Noah");
        other.WaitForScene("BeachChapter");
        Assert.Equal(("octopus", true), (other.Children.Current!.Avatar, other.HasHelp));
        computer.Game.ExpectNoFailures();
    }

    /// <summary>The teacher has let it play on another computer meanwhile, where it found more.</summary>
    [Theory]
    [InlineData("Ida", Trouble.None)]
    [InlineData("Åse", Trouble.Down)]
    public void WhoGoesToTheNextPartOfTheWorldFindsWhatItHasElsewhere(string name, Trouble trouble)
    {
        using var computer = new SchoolComputer(fixture.Services);
        computer.LogIn(UserType.Student, name);
        computer.Tap("this is me");
        computer.WaitForScene("OpeningFilm");
        computer.Restart();
        computer.Tap("play");
        computer.WaitForScene("BeachChapter");
        Synchronize(computer);
        using var other = new SchoolComputer(fixture.Services);
        other.LogIn(UserType.Student, name);
        other.WaitForScene("BeachChapter");
        other.Restart();
        other.WaitFor("play");
        other.Game.Do(() => other.Services.Get<ProfileFiles>().Use(other.Children.Current!, file => file.Progress.Change(status =>
        {
            status.AssistMode = true;
            status.Crowns = 5;
        })));
        Synchronize(other);

        // It has gone on here, too, so only one of the two can stay.
        var synchronizer = computer.Services.Get<ProfileSynchronizerManager>().GetOrCreate(computer.Children.Current!);
        computer.Game.Do(() => computer.Services.Get<ProfileFiles>().Use(computer.Children.Current!, file => file.Progress.Change(status => status.PlayTime++)));
        computer.Game.UntilOutside(() => SynchronizationException.CauseOf<ProfileStateSynchronizationException>(synchronizer.Fault) is not null);
        Assert.False(computer.HasHelp);
        fixture.Services.Switches.Trouble = trouble;
        var worlds = computer.Game.Game.Scenes.Find(nameof(ProfileContext))!.Services.Get<WorldSystem>();
        var next = worlds.CurrentWorldChunkIndex + 1;
        computer.Game.Do(() => _ = worlds.LoadWorld(worlds.CurrentWorld!, next));
        // It goes on where it was with that, which is here already when the network goes.
        computer.Game.UntilOutside(() => computer.Game.Game.Scenes.Active is null);
        computer.WaitForScene("BeachChapter");
        fixture.Mend();
        Assert.True(computer.HasHelp);
        Assert.True(computer.Services.Get<IProfileSessionManager>().IsPlaying(computer.Children.Current!));
        computer.Game.ExpectNoFailures();
    }

    /// <summary>Pupils of whom no other test knows. The first class has them, if they are not called Tom.</summary>
    private void AddPupils(params string[] names) => fixture.Services.Town.Change(all =>
    {
        foreach (var name in names)
        {
            all.People.Add(new() { Id = $"pupil-{name}", Role = Role.Pupil, Name = name });
            if (name != "Tom") all.Classes[0].Pupils.Add($"pupil-{name}");
        }
        return true;
    });

    /// <summary>With the code of a teacher.</summary>
    private static void LogOut(SchoolComputer computer)
    {
        computer.Tap("Pebblecap.Login.LogOut");
        computer.WaitFor("delete");
        foreach (var digit in "4711") computer.Tap($"{digit}");
        computer.Tap("Pebblecap.Yes");
        computer.WaitForScene("Login");
    }

    private static void Synchronize(SchoolComputer computer) =>
        computer.Game.Play(() => computer.Services.Get<ISyncProfileManager>().Synchronize(computer.Children.Current!));
}
