using Pawnhollow.Backend;
using Pawnhollow.Core;
using Pawnhollow.LocalServices;
using Pawnhollow.Scenes;
using Pawnhollow.School;
using Pawnhollow.Sync;

namespace Pawnhollow.Tests;

/// <summary>A whole day at the teacher's desk, with two classes and a network that comes and goes.</summary>
[TakesLong]
public sealed class DeskTests(ServicesFixture fixture) : IClassFixture<ServicesFixture>, IDisposable
{
    /// <summary>So many pupils sing in a choir.</summary>
    private const int Choir = 30;

    /// <summary>Where no page and no question has anything to touch.</summary>
    private static readonly System.Numerics.Vector2 Beside = new(640, 712);

    public void Dispose()
    {
        fixture.Mend();
        fixture.Services.Town.BeginAnew();
    }

    [Fact]
    public void ATeacherFindsEveryToolInTheMenu()
    {
        // A program that ships has them from its build.
        var licences = Directory.CreateDirectory(Path.Combine(AppContext.BaseDirectory, "licences")).FullName;
        File.WriteAllText(Path.Combine(licences, "The painter of shapes.txt"), string.Concat(Enumerable.Repeat("You may use it, change it and hand it on. ", 90)));
        using var computer = new SchoolComputer(fixture.Services);
        computer.LogIn(UserType.Teacher, "Ada Berg");
        computer.WaitForScene("MainMenu");
        computer.BringIn("pupil-mia");
        computer.Tap("back");
        computer.Tap("new version");
        computer.WaitForWords("Pebblecap.AppUpdateNotifier.UpdateAvailable.Message", "0.2.0");
        computer.Save("school-new");
        computer.Tap("Pebblecap.Accept");
        computer.Save("school-07-new-seen");
        computer.Tap("launch");
        computer.WaitForScene("OpeningFilm");
        computer.Restart();
        computer.Tap("launch");
        computer.WaitForScene("BeachChapter");
        computer.Game.Do(() => ProgressOf(computer, "pupil-mia", file => file.Progress.Change(status => status.AssistMode = true)));

        computer.Tap("who plays menu");
        computer.Save("school-12-menu-teacher-plays");
        computer.Tap("Pebblecap.StatusMenu.ClassCode");
        computer.WaitForWords("Pebblecap.StatusMenu.ClassCodeDisplayMessage", "1 A");
        computer.Save("school-15-class-code");
        computer.Tap("close");
        computer.Tap("Pebblecap.StatusMenu.JoinClass");
        computer.Tap("Pebblecap.Yes");
        computer.Type("shel2");
        computer.Save("school-03-in-game");
        computer.Tap("join");
        computer.Game.UntilOutside(() => computer.Children.Current!.Groups.Count == 2);
        Assert.Contains("pupil-mia", fixture.Services.Town.Ask(all => all.Classes.Find(one => one.Code == "SHEL2")!.Pupils));

        computer.Tap("Pebblecap.StatusMenu.Settings");
        computer.Save("school-16-settings");
        computer.Tap("legal");
        computer.WaitFor("next page");
        computer.Save("school-17-legal-text");
        computer.Tap("next page");
        computer.Tap("close");
        computer.Tap("report");
        computer.Tap("Pebblecap.Yes");
        computer.Tap("Pebblecap.Ok");
        Assert.Contains(fixture.Services.Received.Messages, message => message.Text.Contains("pupil-mia", StringComparison.Ordinal));
        computer.Game.Do(() => computer.Game.Game.Input.Press(computer.Game.Game.Input.Find("start again")!.Value));
        computer.Game.Wait(3.2);
        computer.WaitForScene("OpeningFilm");
        Assert.False(ProgressOf(computer, "pupil-mia", file => file.Progress.Status.AssistMode));
        computer.Game.ExpectNoFailures();
    }

    /// <summary>Each pupil has a button then, and whoever runs the game can let them play elsewhere.</summary>
    [Fact]
    public void WithUsualSettingsPupilsComeOneByOne()
    {
        var elsewhere = new Elsewhere();
        using var computer = new SchoolComputer(fixture.Services, more: game =>
        {
            game.Services.Unbind<SchoolSettings>();
            game.Services.Bind(new SchoolSettings());
            game.Services.Bind<IProfileLauncher>(elsewhere);
        });
        computer.LogIn(UserType.Teacher, "Ada Berg");
        computer.WaitForScene("MainMenu");
        computer.Tap("children");
        computer.Tap("bring in");
        computer.WaitFor("pupil pupil-mia");
        computer.Save("school-one-by-one");
        computer.Tap("pupil pupil-mia");
        computer.WaitFor("bring in");
        Assert.Equal(["pupil-mia"], computer.Children.Select(child => child.Id));
        computer.Tap("back");
        computer.Tap("launch");
        Assert.Equal(("pupil-mia", "MainMenu"), (elsewhere.Child?.Id, computer.Scene));
    }

    /// <summary>Such as for those who begin right in a chapter, to work on it.</summary>
    [Fact]
    public void WhoPlaysWhereNobodyWasChosenIsInNoCloud()
    {
        using var computer = new SchoolComputer(fixture.Services);
        Assert.False(computer.Services.Get<IChildrenCloud>().Knows(computer.Services.Get<CurrentProfile>().Profile));
    }

    /// <summary>Where there is something that reads aloud, it reads only to those who play with the keyboard.</summary>
    [Fact]
    public void ATeacherSetsHowTheGameIsRead()
    {
        using var computer = new SchoolComputer(fixture.Services, more: game =>
        {
            game.Services.Unbind<AccessibilityManager>();
            new AccessibilityInstaller(new AccessibilitySettings { UseStub = false }).Install(game.Services);
        });
        var reader = computer.Services.Get<AccessibilityManager>();
        computer.LogIn(UserType.Teacher, "Ada Berg");
        computer.WaitForScene("MainMenu");
        computer.Tap("menu");
        computer.Tap("Pebblecap.StatusMenu.Settings");
        computer.Tap("keyboard");
        computer.Tap("read aloud");
        computer.Save("school-16-settings-reader");
        Assert.Equal((true, true), (reader.IsEnabled, reader.IsReaderEnabled));
        computer.Game.Do(() => Assert.Single(computer.Game.Game.Scenes.All<Slider>()).Value = 72.5f);
        computer.Tap("keyboard");
        Assert.Equal((false, false, 72), (reader.IsEnabled, reader.IsReaderEnabled, reader.SpeechRate));
        computer.Game.Tap("read aloud");
        computer.Game.Wait(0.5);
        Assert.False(reader.IsReaderEnabled);
    }

    [Fact]
    public void AllClassesOfAChildCanBeFound()
    {
        using var computer = new SchoolComputer(fixture.Services);
        computer.LogIn(UserType.Teacher, "Ada Berg");
        computer.WaitForScene("MainMenu");
        computer.BringIn("pupil-mia", "pupil-noah");
        var mia = computer.Children.Get("pupil-mia")!;
        computer.Game.Do(() =>
        {
            mia.Groups = [.. new[] { "1 A", "Choir", "Chess club", "Garden", "Theatre" }.Select(name => new GroupInfo { Id = name, Name = name })];
            computer.Children.Update(mia);
        });
        computer.Game.Wait(0.5);
        computer.Save("school-08-many-classes");
        Assert.True(Classes().Range > 0);
        computer.Tap("back");
        computer.Tap("child pupil-mia");
        computer.Tap("menu");
        computer.Save("school-12-many-classes");
        Assert.True(Classes().Range > 0);
        computer.Game.ExpectNoFailures();

        ScrollArea Classes() => computer.Game.Game.Scenes.All<ScrollArea>().Single(area => area is { Sideways: true, IsActive: true });
    }

    [Fact]
    public void TwoClassesComeAndGoAndNobodyLosesAnything()
    {
        var services = fixture.Services;
        services.Town.Change(all =>
        {
            for (var i = 0; i < 28; i++)
            {
                all.People.Add(new() { Id = $"pupil-{i:00}", Role = Role.Pupil, Name = $"Child {i:00}" });
                all.Classes[i % 2].Pupils.Add($"pupil-{i:00}");
            }
            return true;
        });
        using var computer = new SchoolComputer(services);
        computer.LogIn(UserType.Teacher, "Ada Berg");
        computer.WaitForScene("MainMenu");
        computer.BringIn("pupil-noah");

        // The network goes in the middle. That is told once, and the others come afterwards.
        computer.Tap("bring in");
        TickAll(computer);
        (services.Switches.Trouble, services.Switches.Only) = (Trouble.Down, "pupil-1");
        computer.Tap("import");
        computer.WaitForWords("Pebblecap.Dialog.NoConnection.Message");
        computer.Tap("Pebblecap.Ok");
        computer.WaitFor("bring in");
        Assert.InRange(computer.Children.Count, 8, 29);
        fixture.Mend();
        computer.Tap("bring in");
        TickAll(computer);
        computer.Tap("import");
        computer.WaitFor("bring in");
        Assert.Equal(31, computer.Children.Count);
        computer.Save("school-08-two-classes");

        // The list stays where it is, or each of the last ones would have to be looked for anew.
        computer.Game.Do(() => List().Offset = 900);
        computer.Tap("edit pupil-mia");
        computer.Tap("right");
        computer.Tap("done");
        computer.WaitFor("edit pupil-mia");
        Assert.Equal(900, List().Offset);
        computer.Game.Do(() => List().Offset = 0);

        // Whoever is called something else on another computer is so on this one, and the other way round.
        using var other = new SchoolComputer(services);
        other.LogIn(UserType.Teacher, "Ada Berg");
        other.WaitForScene("MainMenu");
        other.BringIn("pupil-00");
        Rename(other, "Adam");
        Synchronize(computer);
        Assert.Equal("Adam", computer.Children.Get("pupil-00")!.Nickname);
        Rename(computer, "Anna");
        Synchronize(other);
        Assert.Equal("Anna", other.Children.Get("pupil-00")!.Nickname);
        computer.Tap("edit pupil-00");
        Rename(other, "Alma");
        computer.Game.Play(() => computer.Services.Get<ISyncProfileManager>().Synchronize(computer.Children.Get("pupil-00")!));
        computer.Tap("right");
        computer.Tap("done");
        computer.WaitFor("edit pupil-00");
        Assert.Equal("Alma", services.Town.Find("pupil-00")!.Name);

        // The new face arrives, and the name does not. Then both are as before, everywhere.
        var face = computer.Children.Get("pupil-00")!.Avatar;
        (services.Switches.Trouble, services.Switches.Only) = (Trouble.ServerError, "profiles/pupil-00");
        computer.Tap("edit pupil-00");
        computer.Type("An");
        computer.Tap("right");
        computer.Type("ton");
        computer.Game.Tap(Beside);
        computer.Tap("done");
        computer.Tap("Pebblecap.Ok");
        // The teacher need not write it again.
        computer.WaitFor("done");
        Assert.Equal("Anton", computer.Game.Game.Scenes.All<TextField>().Single().Value);
        computer.Tap("close");
        fixture.Mend();
        Synchronize(computer);
        Synchronize(other);
        Assert.Equal(("Alma", face), (other.Children.Get("pupil-00")!.Nickname, other.Children.Get("pupil-00")!.Avatar));

        // Who is not safe goes only when the teacher says so twice.
        services.Switches.Trouble = Trouble.Down;
        computer.Game.Do(() => ProgressOf(computer, "pupil-00", file => file.Progress.Change(status => (status.Save = new Save()).SetSaveEntityData("a shell", "{}"))));
        computer.Tap("delete pupil-00");
        computer.Tap("Pebblecap.Yes");
        computer.WaitFor("Pebblecap.Profiles.Delete.Warn.DeleteAnyways");
        computer.Save("school-10-warning");
        computer.Tap("Pebblecap.No");
        Assert.NotNull(computer.Children.Get("pupil-00"));
        computer.Tap("delete pupil-00");
        computer.Tap("Pebblecap.Yes");
        computer.Tap("Pebblecap.Profiles.Delete.Warn.DeleteAnyways");
        Assert.Equal(30, computer.Children.Count);
        fixture.Mend();

        // One can't be sent: the teacher hears why, and finds everybody again the next time.
        computer.Game.Do(() => ProgressOf(computer, "pupil-02", file => file.Progress.Change(status => status.AssistMode = true)));
        (services.Switches.Trouble, services.Switches.Only) = (Trouble.ServerError, "pupil-02");
        computer.Tap("back");
        computer.Tap("menu");
        computer.Tap("Pebblecap.Login.LogOut");
        computer.Tap("Pebblecap.Yes");
        computer.WaitFor("Pebblecap.TryAgain");
        computer.WaitForWords("Pebblecap.Dialog.SomethingWrong.Message");
        computer.Save("school-13-one-fails");
        computer.Tap("Pebblecap.TryAgain");
        computer.Tap("Pebblecap.Login.LogoutAnyways");
        computer.WaitForScene("Login");
        Assert.Empty(computer.Children);
        fixture.Mend();
        computer.LogIn(UserType.Teacher, "Ada Berg");
        computer.WaitForScene("MainMenu");
        Assert.Equal(30, computer.Children.Count);
        Assert.True(ProgressOf(computer, "pupil-02", file => file.Progress.Status.AssistMode));
        computer.Game.ExpectNoFailures();

        ScrollArea List() => computer.Game.Game.Scenes.All<ProfileManagement>().Single().Thing.AllBelow<ScrollArea>().Single();
    }

    /// <summary>
    /// The school does not answer, though it may have heard. A teacher who has waited for long enough finds everything as it was, here and there.
    /// </summary>
    [Fact]
    public void WhatIsGivenUpLeavesTheChildAsItWas()
    {
        using var computer = new SchoolComputer(fixture.Services);
        computer.LogIn(UserType.Parent, "Eva Lind");
        computer.WaitForScene("MainMenu");
        computer.BringIn("pupil-ida");
        var face = computer.Children.Single().Avatar;
        var silence = new TaskCompletionSource();
        fixture.Services.Switches.Silence = silence.Task;
        computer.Tap("edit pupil-ida");
        computer.Type("Idun");
        computer.Tap("right");
        computer.Tap("done");
        computer.Game.UntilOutside(() => fixture.Services.Town.Find("pupil-ida")!.Name == "Idun");
        GiveUp();
        // A slow service would leave what is sent again in the background without an answer, long after all is well.
        fixture.Services.Switches.Gate = silence.Task;
        computer.Tap("delete pupil-ida");
        computer.Tap("Pebblecap.Yes");
        GiveUp();
        fixture.Mend();
        silence.SetResult();
        computer.Game.UntilOutside(() => fixture.Services.Town.Find("pupil-ida")!.Name == "Ida");
        computer.WaitForWords("Pebblecap.Profiles.Safe");
        var ida = Assert.Single(computer.Children);
        Assert.Equal(("Ida", face), (ida.Nickname, ida.Avatar));
        computer.Game.ExpectNoFailures();

        void GiveUp()
        {
            computer.Game.Wait(5.1);
            computer.Game.Press(Key.Escape);
            computer.WaitFor("edit pupil-ida");
        }
    }

    /// <summary>One touch closes the padlock. Children read what is said then, and most grown-ups have never heard of its code.</summary>
    [Fact]
    public void WhoeverClosesTheToolsReadsNoCodeAndGetsOutWithoutIt()
    {
        using var computer = new SchoolComputer(fixture.Services);
        computer.LogIn(UserType.Parent, "Eva Lind");
        computer.WaitForScene("MainMenu");
        computer.Tap("menu");
        computer.Tap("Pebblecap.StatusMenu.TeacherTools");
        var code = $"{computer.Services.Get<ServiceAddresses>().School.TeacherCodes[0]}";
        computer.WaitForWords("Pebblecap.StatusMenu.CloseToolsDialogMessage");
        computer.Save("school-12-close-tools");
        computer.Tap("Pebblecap.No");
        Assert.True(computer.Services.Get<TeacherMode>().Active);
        computer.Tap("Pebblecap.StatusMenu.TeacherTools");
        computer.Tap("Pebblecap.Yes");
        computer.Game.UntilOutside(() => !computer.Services.Get<TeacherMode>().Active);
        computer.Tap("Pebblecap.StatusMenu.TeacherTools");
        computer.Game.Press(Key.Digit0 + 9);
        computer.Game.Press(Key.Backspace);
        foreach (var digit in code) computer.Tap($"{digit}");
        computer.Game.UntilOutside(() => computer.Services.Get<TeacherMode>().Active);

        computer.Tap("Pebblecap.StatusMenu.TeacherTools");
        computer.Tap("Pebblecap.Yes");
        computer.Tap("Pebblecap.Login.LogOut");
        computer.PassGate();
        computer.Tap("Pebblecap.Yes");
        computer.LogIn(UserType.Parent, "Eva Lind");
        computer.WaitForScene("MainMenu");
        Assert.True(computer.Services.Get<TeacherMode>().Active);
    }

    /// <summary>Each answer takes 0.2 s, and a pupil needs several of them.</summary>
    [Fact]
    public void AClassOfThirtyComesInTenSecondsAndLeavesInFive()
    {
        using var computer = ChooseChoir();
        computer.Calendar.CountsFrames = true;
        (fixture.Services.Switches.Trouble, fixture.Services.Switches.Delay, fixture.Services.Switches.Clock) =
            (Trouble.Slow, TimeSpan.FromSeconds(0.2), computer.Calendar);
        Assert.InRange(TimeUntil("import", count: Choir), 1, 10);
        computer.Tap("back");
        computer.Tap("menu");
        computer.Tap("Pebblecap.Login.LogOut");
        Assert.InRange(TimeUntil("Pebblecap.Yes", count: 0), 1, 5);

        double TimeUntil(string touched, int count)
        {
            var start = computer.Game.Game.Clock.RealTime;
            computer.Tap(touched);
            computer.Game.UntilOutside(() => computer.Children.Count == count);
            return computer.Game.Game.Clock.RealTime - start;
        }
    }

    /// <summary>One of them keeps nobody else waiting, and its teacher can go on without it.</summary>
    [Fact]
    public void AClassComesTogetherAndItsTeacherSeesHowManyAreHere()
    {
        const int Count = Choir;
        using var computer = ChooseChoir();
        (fixture.Services.Switches.Trouble, fixture.Services.Switches.Only) = (Trouble.Slow, "singer-05");
        computer.Tap("import");
        computer.WaitForWords("Pebblecap.Profiles.Import.Arrived", Count - 1, Count);
        computer.Game.Wait(5);
        computer.Save("school-11-arriving");
        computer.Game.Tap("give up");
        fixture.Mend();
        // The others are here. This one is still on its way, and comes at once when it is asked for again.
        computer.WaitFor("edit singer-00");
        Assert.Equal(Count - 1, computer.Children.Count);
        computer.Tap("bring in");
        computer.Tick("pupil singer-05");
        computer.Tap("import");
        computer.Game.UntilOutside(() => computer.Children.Count == Count);
        computer.Game.ExpectNoFailures();
    }

    /// <summary>Their teacher has not waited for them. Then the line breaks, and nobody touches anything.</summary>
    [Fact]
    public void WhoeverIsStillOnTheWayIsSeenAndComesByItself()
    {
        using var computer = ChooseChoir();
        computer.Calendar.CountsFrames = true;
        (fixture.Services.Switches.Trouble, fixture.Services.Switches.Only) = (Trouble.Slow, "singer-1");
        computer.Tap("import");
        computer.Game.UntilOutside(() => computer.Children.Count == Choir - 10);
        computer.Game.Wait(5);
        computer.Game.Tap("give up");
        computer.WaitFor("forget singer-10");
        computer.Save("school-08-on-the-way");
        // This one is not needed any more.
        computer.Tap("forget singer-10");
        (fixture.Services.Switches.Trouble, fixture.Services.Switches.Only) = (Trouble.Down, "");
        computer.Game.Wait(15);
        fixture.Mend();
        computer.Game.UntilOutside(() => computer.Children.Count == Choir - 1);
        computer.Game.Wait(1);
        Assert.Null(computer.Game.Game.Input.Find("forget singer-11"));
        computer.Game.ExpectNoFailures();
    }

    /// <summary>The school has been asked for it, and answers later.</summary>
    [Fact]
    public void WhoeverIsNotWantedAnyMoreTurnsBackOnItsWay()
    {
        using var computer = ChooseChoir();
        var silence = new TaskCompletionSource();
        (fixture.Services.Switches.Gate, fixture.Services.Switches.Only) = (silence.Task, "singer-05");
        computer.Tap("import");
        computer.Game.UntilOutside(() => computer.Children.Count == Choir - 1);
        computer.Game.Wait(5);
        computer.Game.Tap("give up");
        computer.Tap("forget singer-05");
        silence.SetResult();
        computer.Game.UntilOutside(() => computer.Services.Get<WebRequests>().UnderWay == 0);
        computer.Game.Wait(2);
        Assert.Equal(Choir - 1, computer.Children.Count);
        computer.Game.ExpectNoFailures();
    }

    /// <summary>The school has not answered yet, and the teacher has not said that nobody shall come.</summary>
    [Fact]
    public void WhoClosesTheWindowFindsTheClassTheNextDay()
    {
        using var computer = ChooseChoir();
        fixture.Services.Switches.Trouble = Trouble.Slow;
        computer.Tap("import");
        computer.Restart(fixture.Mend);
        computer.Game.UntilOutside(() => computer.Children.Count == Choir, what: "a class");
    }

    /// <summary>The school does not answer. The ticks are where they were, and the teacher sees them.</summary>
    [Fact]
    public void WhoTurnsBackSeesTheClassThatWasOpen()
    {
        using var computer = ChooseChoir();
        fixture.Services.Switches.Trouble = Trouble.Slow;
        computer.Tap("import");
        computer.Game.Wait(5.1);
        computer.Game.Tap("give up");
        computer.WaitFor("import");
        Assert.True(computer.Game.Game.Scenes.All<Toggle>().Single(tab => tab.Thing.Name == "Choir").Value);
    }

    /// <summary>Nobody leaves the game in between, so nobody looks after the login. It lives for an hour.</summary>
    [Fact]
    public void ALessonMayLastLongerThanALogin()
    {
        using var computer = new SchoolComputer(fixture.Services);
        computer.LogIn(UserType.Teacher, "Ada Berg");
        computer.WaitForScene("MainMenu");
        computer.LetTokenRunOut();
        computer.BringIn("pupil-noah");
        computer.Tap("back");
        computer.Tap("menu");
        computer.Tap("Pebblecap.StatusMenu.JoinClass");
        computer.Tap("Pebblecap.Yes");
        computer.LetTokenRunOut();
        // A colleague may have a class with this code.
        computer.Type("nope9");
        computer.Tap("join");
        computer.WaitForWords("Pebblecap.ErrorMessage.NoOwnClassCode", "NOPE9");
        computer.Tap("Pebblecap.TryAgain");
        computer.Type("shel2");
        computer.Tap("join");
        computer.Game.UntilOutside(() => computer.Children.Single().Groups.Count == 2);
        computer.LetTokenRunOut();
        computer.Tap("Pebblecap.Login.LogOut");
        computer.Tap("Pebblecap.Yes");
        computer.WaitForScene("Login");
        computer.Game.ExpectNoFailures();
    }

    /// <summary>She had to leave them here. Her colleague teaches one of them too, and takes leave of it.</summary>
    [Fact]
    public void ATeacherFindsAllHerChildrenThoughAColleagueHasHadOneOfThemSince()
    {
        fixture.Services.Town.Change(all =>
        {
            all.Classes[0].Teachers.Add("teacher-ben");
            return true;
        });
        using var computer = new SchoolComputer(fixture.Services);
        computer.LogIn(UserType.Teacher, "Ada Berg");
        computer.WaitForScene("MainMenu");
        computer.BringIn("pupil-mia", "pupil-noah");
        computer.Game.Play(() => computer.Services.Get<ILoginAccessController>().Logout(forceLogout: true));
        computer.LogIn(UserType.Teacher, "Ben Holm");
        computer.WaitForScene("MainMenu");
        Assert.Empty(computer.Children);
        computer.BringIn("pupil-mia");
        // The other one does not come, and is still with her.
        computer.Tap("bring in");
        computer.Tick("pupil pupil-noah");
        (fixture.Services.Switches.Trouble, fixture.Services.Switches.Only) = (Trouble.Forbidden, "pupil-noah");
        computer.Tap("import");
        computer.Tap("Pebblecap.Ok");
        fixture.Mend();
        Assert.Equal("teacher-ada", computer.Services.Get<LeftChildren>().Find("pupil-noah")!.Account);
        computer.Game.Play(() => computer.Services.Get<ILoginAccessController>().Logout());
        computer.LogIn(UserType.Teacher, "Ada Berg");
        computer.WaitForScene("MainMenu");
        Assert.Equal(["Mia", "Noah"], computer.Children.Select(child => child.Nickname).Order());
        computer.Game.ExpectNoFailures();
    }

    /// <summary>They make a class on the page that the game has opened, and come back.</summary>
    [Fact]
    public void WhoComesBackFromTheWebsiteFindsWhatWasMadeThere()
    {
        using var computer = new SchoolComputer(fixture.Services);
        computer.LogIn(UserType.Teacher, "Ben Holm");
        computer.WaitFor("open website");
        fixture.Services.Town.Change(all =>
        {
            all.Classes.Add(new() { Id = "class-3c", Name = "3 C", Code = "STAR3", Teachers = ["teacher-ben"] });
            return 1;
        });
        computer.Tap("open website");
        computer.WaitForScene("MainMenu");
        // The sign leads there too, and so does that on the next page.
        computer.Tap("invitation");
        computer.Tap("invitation");
        computer.WaitFor("3 C");
        computer.Game.Game.SetFocused(false);
        fixture.Services.Town.Change(all =>
        {
            all.Classes.Find(one => one.Name == "3 C")!.Pupils.Add("pupil-leo");
            return 1;
        });
        computer.Game.Wait(1);
        computer.Game.Game.SetFocused(true);
        computer.Tap("pupil pupil-leo");
        computer.Game.Tap(Beside);
        // The next look fails, and the tick is still there.
        computer.Game.Game.SetFocused(false);
        fixture.Services.Switches.Trouble = Trouble.ServerError;
        computer.Game.Wait(1);
        computer.Game.Game.SetFocused(true);
        computer.Game.Wait(1);
        fixture.Mend();
        computer.Tap("import");
        computer.Game.UntilOutside(() => computer.Children.Get("pupil-leo") is not null);
        computer.Game.ExpectNoFailures();
    }

    [Fact]
    public void TenQuickTouchesTryWhetherErrorsArrive()
    {
        using var computer = new SchoolComputer(null);
        computer.WaitForScene("MainMenu");
        computer.OpenTools();
        computer.Tap("menu");
        computer.Tap("Pebblecap.StatusMenu.Settings");
        computer.WaitFor("version");
        for (var i = 0; i < 19; i++)
        {
            if (i == 9) computer.Game.Wait(0.3);
            Assert.Empty(computer.Game.Failures);
            computer.Game.Tap("version");
        }
        computer.Game.Wait(0.1);
        Assert.Equal(2, computer.Game.Failures.Count());
    }

    /// <summary>A child is safe when the cloud has all of it, and only here when nobody answers.</summary>
    [Fact]
    public void TheDeskSaysOfEachChildHowSafeItIsNow()
    {
        using var computer = new SchoolComputer(fixture.Services);
        computer.LogIn(UserType.Teacher, "Ada Berg");
        computer.WaitForScene("MainMenu");
        computer.BringIn("pupil-mia");
        computer.WaitForWords("Pebblecap.Profiles.Safe");
        ExpectLamp("ok");
        fixture.Services.Switches.Trouble = Trouble.Down;
        // All that it has is there, whether anybody can be asked now or not.
        computer.Tap("synchronize pupil-mia");
        computer.Game.UntilOutside(() => computer.Services.Get<ProfileSynchronizerManager>().State == SynchronizationState.Faulted);
        computer.Game.Wait(1);
        computer.WaitForWords("Pebblecap.Profiles.Safe");
        ExpectLamp("ok");
        computer.Game.Do(() => ProgressOf(computer, "pupil-mia", file => file.Progress.Change(status =>
            (status.Save = new Save()).SetSaveEntityData("a shell", "{}"))));
        computer.Tap("synchronize pupil-mia");
        computer.WaitForWords("Pebblecap.Profiles.OnlyHere");
        ExpectLamp("error");
        var safe = computer.Services.Get<Localisation.Texts>().Get("Pebblecap.Profiles.Safe");
        Assert.DoesNotContain(computer.Game.Game.Scenes.All<Label>(), label => label.Text == safe);
        computer.Tap("back");
        computer.Tap("menu");
        computer.WaitForWords("Pebblecap.Profiles.Offline");
        computer.Save("school-12-menu-offline");
        // It notices by itself that the network is back.
        fixture.Mend();
        ExpectLamp("ok");

        // It hangs in the menu behind the list.
        void ExpectLamp(string look)
        {
            var picture = computer.Game.Game.Content.Get<Picture>("interface/school#lamp-" + look);
            var lamp = computer.Game.Game.Scenes.All<StatusLamp>(asleepToo: true).First().Thing.AllBelow<Image>().Single();
            computer.Game.UntilOutside(() => lamp.Picture == picture, what: look);
        }
    }

    private static T ProgressOf<T>(SchoolComputer computer, string child, Func<ProfileFile, T> use) =>
        computer.Services.Get<ProfileFiles>().Use(computer.Children.Get(child)!, use);

    private static void ProgressOf(SchoolComputer computer, string child, Action<ProfileFile> use) =>
        computer.Services.Get<ProfileFiles>().Use(computer.Children.Get(child)!, use);

    private static void TickAll(SchoolComputer computer)
    {
        foreach (var tab in new[] { "1 A", "2 B" })
        {
            computer.Tap(tab);
            computer.Tick("pupil ");
        }
    }

    private static void Rename(SchoolComputer computer, string name)
    {
        computer.Tap("edit pupil-00");
        computer.Type(name);
        computer.Tap("done");
        computer.WaitFor("edit pupil-00");
    }

    private static void Synchronize(SchoolComputer computer, string child = "pupil-00")
    {
        computer.Tap("synchronize " + child);
        var synchronizer = computer.Services.Get<ProfileSynchronizerManager>().GetOrCreate(computer.Children.Get(child)!);
        computer.Game.UntilOutside(() => !synchronizer.IsSynchronizing);
    }

    /// <summary>A grown-up has ticked a whole choir.</summary>
    private SchoolComputer ChooseChoir()
    {
        fixture.Services.Town.Change(all =>
        {
            all.Classes.Add(new() { Id = "class-choir", Name = "Choir", Code = "SONG7", Teachers = ["parent-eva"] });
            for (var i = 0; i < Choir; i++)
            {
                all.People.Add(new() { Id = $"singer-{i:00}", Role = Role.Pupil, Name = $"Singer {i:00}" });
                all.Classes[^1].Pupils.Add($"singer-{i:00}");
            }
            return true;
        });
        var computer = new SchoolComputer(fixture.Services);
        computer.LogIn(UserType.Parent, "Eva Lind");
        computer.WaitForScene("MainMenu");
        computer.Tap("children");
        computer.Tap("bring in");
        computer.Tap("Choir");
        computer.Tick("pupil singer-");
        return computer;
    }

    private sealed class Elsewhere : IProfileLauncher
    {
        public IProfile? Child { get; private set; }

        public Task LaunchProfile(IProfile profile)
        {
            Child = profile;
            return Task.CompletedTask;
        }
    }
}
