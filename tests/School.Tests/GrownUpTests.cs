using Pawnhollow.Backend;
using Pawnhollow.Localisation;
using Pawnhollow.LocalServices;
using Pawnhollow.School;
using Pawnhollow.Sync;

namespace Pawnhollow.Tests;

/// <summary>Teachers and parents, who look after many children on one computer.</summary>
public sealed class GrownUpTests(ServicesFixture fixture) : IClassFixture<ServicesFixture>
{
    [Fact]
    public void ATeacherBringsInAClassAndAPupilOfItPlays()
    {
        using var computer = new SchoolComputer(fixture.Services);
        computer.LogIn(UserType.Teacher, "Ada Berg");
        computer.WaitForScene("MainMenu");
        computer.Save("school-07-nobody");
        computer.Tap("children");
        computer.Tap("bring in");
        computer.Tap("pupil pupil-mia");
        computer.Tap("row pupil-noah");
        computer.Save("school-11-bring-in");
        computer.Tap("import");
        computer.Game.UntilOutside(() => computer.Children.Count == 2);
        computer.WaitFor("delete pupil-mia");
        computer.Save("school-08-children");
        computer.Tap("edit pupil-mia");
        computer.WaitFor("done");
        computer.Save("school-09-editor");
        computer.Type("Mia-Sofie Andersson Berg");
        computer.Tap("done");
        computer.Game.UntilOutside(() => fixture.Services.Town.Find("pupil-mia")!.Name == "Mia-Sofie Andersson Berg");
        computer.Tap("back");
        computer.Tap("child pupil-mia");
        computer.Save("school-07-main-menu");
        computer.Tap("launch");
        computer.WaitForScene("OpeningFilm");
        Assert.Equal("Mia-Sofie Andersson Berg", computer.Children.Current!.Nickname);

        computer.Restart();
        computer.WaitForScene("MainMenu");
        computer.Tap("menu");
        computer.WaitFor("Pebblecap.Login.LogOut");
        computer.Save("school-12-menu-teacher");
        // With the padlock closed there is less in it, and it is smaller.
        computer.Tap("Pebblecap.StatusMenu.TeacherTools");
        computer.Tap("Pebblecap.Yes");
        computer.Save("school-12-menu-closed");
        computer.Tap("Pebblecap.Login.LogOut");
        computer.PassGate();
        computer.WaitFor("Pebblecap.Yes");
        computer.Save("school-13-log-out");
        computer.Tap("Pebblecap.Yes");
        computer.WaitForScene("Login");
        computer.WaitFor("Teacher");
        Assert.Empty(computer.Children);
        computer.Game.ExpectNoFailures();
    }

    /// <summary>The first day, the morning after with a token that has run out, one without a connection, and the last one.</summary>
    [Theory]
    [InlineData(UserType.Teacher, "Ada Berg", true)]
    [InlineData(UserType.Teacher, "Ben Holm", false)]
    [InlineData(UserType.Parent, "Eva Lind", true)]
    public async Task GrownUpsAreKnownUntilTheyLogOut(UserType type, string name, bool hasClass)
    {
        using var computer = new SchoolComputer(fixture.Services);
        computer.LogIn(type, name);
        if (!hasClass) MakeClass(computer, "teacher-ben");
        computer.WaitForScene("MainMenu");
        var login = () => computer.Services.Get<ILoginAccessController>();
        computer.EndToken();
        await fixture.Without(() =>
        {
            computer.Restart();
            computer.WaitForScene("MainMenu");
            computer.Game.Wait(3);
            Assert.Equal((name, true), (login().CurrentUser!.UserName, login().TokenExpired));
        });
        computer.Restart();
        computer.WaitForScene("MainMenu");
        computer.Game.UntilOutside(() => !login().TokenExpired);

        computer.Tap("menu");
        computer.Tap("Pebblecap.Login.LogOut");
        computer.WaitForWords("Pebblecap.StatusMenu.LogoutDialogMessage", name);
        computer.Tap("Pebblecap.Yes");
        computer.WaitForScene("Login");
        // The browser has kept its cookies, and asks all the same who comes.
        computer.LogIn(UserType.Student, "Noah");
        computer.Game.UntilOutside(() => computer.Children.Any());
        Assert.Equal("Noah", Assert.Single(computer.Children).Nickname);
        computer.Game.ExpectNoFailures();
    }

    /// <summary>A class waits. Whether the teacher may still be here is found out behind the open menu.</summary>
    [Fact]
    public void ASlowLoginServerKeepsNoClassWaiting()
    {
        using var computer = new SchoolComputer(fixture.Services);
        computer.LogIn(UserType.Teacher, "Ada Berg");
        computer.WaitForScene("MainMenu");
        computer.EndToken();
        fixture.Services.Switches.Trouble = Trouble.Slow;
        computer.Restart();
        var sign = computer.Services.Get<Scenes.WaitingSign>().View;
        computer.Game.UntilOutside(() => sign.Visible);
        computer.Game.Until(() => !sign.Visible, within: 5.1);
        Assert.True(computer.Services.Get<ILoginAccessController>().TokenExpired);
        fixture.Mend();
    }

    [Theory]
    [InlineData(UserType.Teacher, "Ada Berg", "teacher-ada", "pupil-ase")]
    [InlineData(UserType.Parent, "Eva Lind", "parent-eva", "pupil-ida")]
    public void AnotherChildsTurnLeadsBackToAllOfThem(UserType type, string name, string id, string pupil)
    {
        fixture.Services.Town.Change(all =>
        {
            all.Classes.Add(new() { Id = "class-chess-" + id, Name = "Chess", Code = "CHES5", Teachers = [id], Pupils = [pupil] });
            return 1;
        });
        using var computer = new SchoolComputer(fixture.Services);
        computer.LogIn(type, name);
        computer.WaitForScene("MainMenu");
        computer.Tap("children");
        computer.Tap("bring in");
        computer.Tap("Chess");
        computer.Tap("pupil " + pupil);
        computer.Tap("import");
        computer.Tap("back");
        computer.Tap("launch");
        computer.WaitForScene("OpeningFilm");
        computer.Restart();
        computer.Tap("launch");
        computer.WaitForScene("BeachChapter");
        computer.Tap("who plays menu");
        computer.Tap("Pebblecap.StatusMenu.OtherChild");
        computer.WaitForScene("MainMenu");
        computer.WaitFor("launch");
        computer.Game.ExpectNoFailures();
    }

    [Fact]
    public void AParentWithoutAClassMakesOneOnTheWebsite()
    {
        fixture.Services.Town.Change(all => all.Classes.RemoveAll(one => one.Teachers.Contains("parent-eva")));
        using var computer = new SchoolComputer(fixture.Services);
        computer.LogIn(UserType.Parent, "Eva Lind");
        computer.WaitFor("open website");
        computer.Save("school-no-class");
        // Another time, perhaps.
        computer.Tap("back");
        computer.LogIn(UserType.Parent, "Eva Lind");
        computer.WaitFor("open website");
        MakeClass(computer, "parent-eva");
        computer.WaitForScene("MainMenu");
    }

    [Fact]
    public void WithoutServicesTheChildrenAreThoseOfThisComputer()
    {
        using var computer = new SchoolComputer(null);
        computer.WaitForScene("MainMenu");
        PlayAs(computer, "Toni");
        computer.Restart();
        computer.WaitForScene("MainMenu");
        Assert.Equal("Toni", Assert.Single(computer.Children).Nickname);
        computer.Game.ExpectNoFailures();
    }

    /// <summary>Many share the computer, so a school may want to hear as whom somebody is signed in.</summary>
    [Fact]
    public void WhereItIsWantedALoginIsConfirmed()
    {
        using var computer = new SchoolComputer(fixture.Services, more: game => game.Services.Bind(new LoginQuestionsSettings { ConfirmsLogin = true }));
        computer.LogIn(UserType.Teacher, "Ada Berg");
        computer.WaitForWords("Pebblecap.Login.LogIn.SuccessDialog.Message", "Ada Berg");
        computer.Save("school-confirmed");
        computer.Tap("Pebblecap.Ok");
        computer.WaitForScene("MainMenu");
    }

    /// <summary>In the morning the school tells something about each of them, mostly what it has told before.</summary>
    [Fact]
    public void WhoeverLooksForAChildIsNotBroughtBackToAnother()
    {
        using var computer = new SchoolComputer(null);
        computer.WaitForScene("MainMenu");
        computer.Game.Do(() =>
        {
            for (var i = 10; i < 60; i++) computer.Children.Add(new Profile($"{i}", $"Kim {i}"));
        });
        computer.Game.Wait(0.5);
        computer.Game.Do(() => computer.Game.Game.Scenes.All<ScrollArea>().Single().Offset = 200);
        computer.Game.Do(() => computer.Children.Update(computer.Children.First()));
        computer.Game.Wait(0.5);
        Assert.Equal(200, computer.Game.Game.Scenes.All<ScrollArea>().Single().Offset);
    }

    /// <summary>A child touches a flag, and its teacher can still read the menu.</summary>
    [Fact]
    public void EverybodyIsSpokenToInHisOwnLanguage()
    {
        using var computer = new SchoolComputer(null);
        var locales = computer.Services.Get<LocaleManager>();
        computer.WaitForScene("MainMenu");
        var own = locales.CurrentLocaleUI.CultureName;
        PlayAs(computer, "Toni");
        computer.Game.Load("BeachChapter");
        computer.Game.Do(() => locales.SetLocaleUI("fi"));
        computer.Tap("who plays menu");
        computer.Tap("Pebblecap.StatusMenu.OtherChild");
        computer.WaitForScene("MainMenu");
        Assert.Equal(own, locales.CurrentLocaleUI.CultureName);
        computer.Tap("launch");
        computer.WaitForScene("BeachChapter");
        Assert.Equal("fi", locales.CurrentLocaleUI.CultureName);
    }

    /// <summary>Whoever touches the sign changes what he hears: the language of the computer, or that of the child in whose game he is.</summary>
    [Fact]
    public void ASchoolSpeaksTheLanguageThatWasChosenForWhomItSpeaksTo()
    {
        using var computer = new SchoolComputer(fixture.Services);
        computer.WaitFor("Student");
        Choose("fr");
        computer.LogIn(UserType.Teacher, "Ada Berg");
        computer.WaitForScene("MainMenu");
        computer.BringIn("pupil-noah");
        computer.Tap("back");
        computer.Tap("launch");
        computer.WaitForScene("OpeningFilm");
        computer.Restart();
        computer.Tap("launch");
        computer.WaitForScene("BeachChapter");
        // Nobody has chosen anything for the child yet.
        Assert.Equal(("fr", ""), (Spoken(), computer.Children.Single().CultureName));
        computer.Tap("who plays menu");
        Choose("fi");
        computer.Save("school-12-menu-language");
        Assert.Equal(("fi", "fi"), (Spoken(), computer.Children.Single().CultureName));
        computer.Tap("Pebblecap.StatusMenu.OtherChild");
        computer.WaitForScene("MainMenu");
        Assert.Equal("fr", Spoken());
        computer.Tap("menu");
        computer.Save("school-12-menu-teacher-language");
        computer.Tap("Pebblecap.Login.LogOut");
        computer.Tap("Pebblecap.Yes");
        computer.WaitFor("Student");
        computer.Save("school-01-language");

        // It finds its own language elsewhere, and can choose another one where it is greeted.
        using var other = new SchoolComputer(fixture.Services);
        other.LogIn(UserType.Student, "Noah");
        other.WaitForScene("OpeningFilm", "BeachChapter");
        other.Restart();
        other.WaitFor("play");
        Assert.Equal("fi", other.Services.Get<LocaleManager>().CurrentLocaleUI.CultureName);
        other.Tap("language");
        other.Tap("nb");
        other.Save("school-06-language");
        Assert.Equal("nb", other.Children.Single().CultureName);
        other.Tap("not me");
        other.WaitFor("Student");
        Assert.Equal("en", other.Services.Get<LocaleManager>().CurrentLocaleUI.CultureName);

        void Choose(string language)
        {
            computer.Tap("language");
            computer.Tap(language);
        }

        string Spoken() => computer.Services.Get<LocaleManager>().CurrentLocaleUI.CultureName;
    }

    /// <summary>These files are as 0.1.0 writes them. A name that is spelt otherwise one day would take the children of all schools away.</summary>
    [Fact]
    public void WhatTheFirstReleaseHasStoredIsReadForEver()
    {
        using var computer = new SchoolComputer(null);
        computer.Restart(() =>
        {
            var data = Path.Combine(computer.Game.Folder, "data");
            if (Directory.Exists(data)) Directory.Delete(data, true);
            Directory.CreateDirectory(data);
            File.WriteAllText(Path.Combine(data, "app.json"), """
                {"dataKeys":["profileManagerState","TeacherMode","AppVersion"],"dataValues":[{"$type":"ProfileManagerState","profiles":[
                {"data":[{"$type":"ProfileSettings","cultureName":"en","avatar":"pawn","version":""},
                {"$type":"SchoolName","name":"Toni"},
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
        computer.WaitForScene("MainMenu");
        Assert.Equal([("1", "Toni", "pawn", "local"), ("2", "Mia", "octopus", "local")],
            computer.Children.Select(child => (child.Id, child.Nickname, child.Avatar, child.Groups.Single().Id)));
        Assert.Equal(("2", true), (computer.Children.Current?.Id, computer.HasHelp));
        Assert.Equal("Toni", computer.Children.Get("1")!.Find<SchoolName>()?.Name);
        Reports.ExpectNoNames(computer.Services);
        // It had left them open for everybody.
        Assert.False(computer.Services.Get<TeacherMode>().Active);
        computer.Tap("launch");
        computer.WaitForScene("BeachChapter");
        computer.Game.ExpectNoFailures();
    }

    /// <summary>Whoever has never played comes to the title first, where it is asked. After that the way is short.</summary>
    [Fact]
    public void AChildPlaysWholeMatchesAtSchoolToo()
    {
        using var computer = new SchoolComputer(null);
        computer.WaitForScene("MainMenu");
        computer.Game.Wait(1);
        // Without a child it rests.
        computer.Game.Tap("match");
        computer.Game.Wait(1);
        Assert.Equal("MainMenu", computer.Scene);
        computer.Tap("children");
        computer.PassGate();
        computer.Tap("new child");
        computer.Type("Toni");
        computer.Tap("done");
        computer.Tap("back");
        computer.Save("school-07-match");
        computer.Tap("match");
        computer.WaitForScene("Title");
        computer.WaitFor("play a match");
        computer.Tap("play");
        computer.WaitForScene("OpeningFilm");

        computer.Restart();
        computer.Tap("match");
        computer.WaitForScene("Versus");
        computer.Tap("start");
        computer.Game.Until(() => computer.Game.Game.Scenes.All<MultiplayerController>().Single() is { IsPlaying: true, IsMoving: false });
        computer.Tap("menu");
        computer.Tap("home");
        computer.Tap("home");
        computer.WaitForScene("MainMenu");
        computer.Tap("launch");
        computer.WaitForScene("BeachChapter");
        computer.Game.ExpectNoFailures();
    }

    /// <summary>A teacher adds a child, who begins at once.</summary>
    private static void PlayAs(SchoolComputer computer, string name)
    {
        computer.Tap("children");
        computer.PassGate();
        computer.Tap("new child");
        computer.Type(name);
        computer.Tap("done");
        computer.Tap("back");
        computer.Tap("launch");
        computer.WaitForScene("OpeningFilm");
    }

    /// <summary>On the page that the game opens, while it waits.</summary>
    private void MakeClass(SchoolComputer computer, string grownUp)
    {
        computer.Tap("open website");
        computer.WaitFor("Pebblecap.Cancel");
        computer.Save("school-no-class-waiting");
        // It may take longer than a login lives.
        computer.LetTokenRunOut();
        fixture.Services.Town.Change(all =>
        {
            all.Classes.Add(new() { Id = "class-of-" + grownUp, Name = "Home", Code = "HOME9", Teachers = [grownUp] });
            return 1;
        });
    }
}
