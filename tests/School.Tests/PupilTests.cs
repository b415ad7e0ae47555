using Pawnhollow.Backend;
using Pawnhollow.LocalServices;
using Pawnhollow.School;
using Pawnhollow.Sync;

namespace Pawnhollow.Tests;

/// <summary>A child of six sits down at a computer that many share.</summary>
public sealed class PupilTests(ServicesFixture fixture) : IClassFixture<ServicesFixture>
{
    private const string Chapter = "BeachChapter";

    [Fact]
    public async Task APupilComesInAndIsGreetedTheNextDay()
    {
        using var computer = new SchoolComputer(fixture.Services);
        computer.WaitFor("Student");
        computer.Save("school-01-who");
        // The page opens, and nobody does anything there.
        computer.Tap("Student");
        computer.WaitFor("Pebblecap.Login.LoggingIn.Cancel");
        computer.Save("school-02-logging-in");
        computer.Tap("Pebblecap.Login.LoggingIn.Cancel");
        computer.LogIn(UserType.Student, "Leo");
        computer.WaitFor("code");
        // Whoever has taken the wrong name does not know the code, and comes anew.
        computer.Tap("back");
        computer.Tap("not me");
        computer.LogIn(UserType.Student, "Leo");
        computer.WaitFor("code");
        computer.Game.Wait(1.5);
        computer.Type("nop");
        computer.Save("school-03-code");
        computer.Type("e9");
        computer.Tap("join");
        computer.WaitFor("Pebblecap.TryAgain");
        computer.Save("school-04-wrong");
        computer.Tap("Pebblecap.TryAgain");
        computer.Type("crab1");
        computer.Tap("join");
        computer.WaitFor("this is me");
        computer.Game.Wait(1.5);
        computer.Tap("rabbit");
        computer.Save("school-05-face");
        computer.Tap("this is me");
        computer.WaitForScene("OpeningFilm");
        var leo = Assert.Single(computer.Children);
        Assert.Equal(("pupil-leo", "Leo", "rabbit", "1 A"), (leo.Id, leo.Nickname, leo.Avatar, Assert.Single(leo.Groups).Name));

        computer.Restart();
        computer.WaitFor("play");
        computer.Save("school-06-welcome");
        computer.Tap("play");
        computer.WaitForScene(Chapter);
        computer.Save("school-play");

        // Its teacher calls it otherwise now, and its login is good for long. What comes late is said the next time.
        fixture.Services.Town.Change(all => all.People.Find(one => one.Id == "pupil-leo")!.Name = "Leopold Andersson-Wu");
        for (var days = 0; days < 5 && Assert.Single(computer.Children).Nickname != "Leopold Andersson-Wu"; days++)
        {
            computer.Restart();
            computer.WaitFor("play");
        }
        computer.WaitForWords("Pebblecap.WelcomeBackMenu.WelcomeBackMessage", "Leopold Andersson-Wu");
        computer.Save("school-06-long-name");
        // It can also begin with a match.
        computer.Tap("match");
        computer.WaitForScene("Versus");
        computer.Tap("home");
        computer.WaitForScene("Login");
        computer.Tap("play");
        computer.WaitForScene(Chapter);

        // Without a connection it is all the same, also with a token that has run out overnight.
        computer.EndToken();
        await fixture.Without(() =>
        {
            computer.Restart();
            computer.Tap("play");
            computer.WaitForScene(Chapter);
            Assert.Equal("rabbit", Assert.Single(computer.Children).Avatar);
        });

        // Another child's turn: the browser has kept nothing.
        OpenMenu(computer);
        computer.Save("school-12-menu-pupil");
        computer.Tap("Pebblecap.StatusMenu.OtherChild");
        computer.Tap("not me");
        computer.LogIn(UserType.Student, "Mia");
        computer.WaitFor("this is me");
        Assert.Equal("Mia", computer.Children.Current!.Nickname);
        computer.Tap("this is me");
        computer.WaitForScene("OpeningFilm");
        Assert.Equal("Mia", Assert.Single(computer.Children).Nickname);
    }

    /// <summary>Nobody sees what another child has left, and nobody loses it either.</summary>
    [Fact]
    public void PupilsWhoTakeTurnsEachFindWhatIsTheirs()
    {
        using var computer = new SchoolComputer(fixture.Services);
        computer.LogIn(UserType.Student, "Ida");
        computer.Tap("octopus");
        computer.Tap("this is me");
        computer.WaitForScene("OpeningFilm");
        computer.Game.Load(Chapter);
        computer.GetHelp();
        MakeRoom();
        computer.LogIn(UserType.Student, "Noah");
        computer.Tap("rabbit");
        computer.Tap("this is me");
        computer.WaitForScene("OpeningFilm");
        Assert.False(computer.HasHelp);
        computer.Game.Load(Chapter);
        MakeRoom();
        computer.LogIn(UserType.Student, "Ida");
        computer.WaitForScene(Chapter);
        Assert.Equal(("Ida", "octopus", true), (Assert.Single(computer.Children).Nickname, computer.Children.Current!.Avatar, computer.HasHelp));
        computer.Game.ExpectNoFailures();

        void MakeRoom()
        {
            OpenMenu(computer);
            computer.Tap("Pebblecap.StatusMenu.OtherChild");
            computer.Tap("not me");
        }
    }

    /// <summary>Its login is the only one, and the browser can't be told that it leaves.</summary>
    [Fact]
    public void WithoutANetworkNoPupilLeavesItsGameToTheNextOne()
    {
        fixture.Services.Town.Change(all =>
        {
            foreach (var name in new[] { "Per", "Pia" })
            {
                all.People.Add(new() { Id = "pupil-" + name, Role = Role.Pupil, Name = name });
                all.Classes[0].Pupils.Add("pupil-" + name);
            }
            return true;
        });
        using var computer = new SchoolComputer(fixture.Services);
        computer.LogIn(UserType.Student, "Per");
        computer.Tap("this is me");
        computer.WaitForScene("OpeningFilm");
        computer.Restart();
        computer.WaitFor("not me");
        computer.Game.Wait(0.7);
        fixture.Services.Switches.Trouble = Trouble.Down;
        computer.Game.Tap("not me");
        computer.Tap("Pebblecap.Ok");
        computer.Game.UntilOutside(() => computer.Game.Game.Input.Find("not me") is null);
        Assert.True(computer.Services.Get<ILoginAccessController>().LoggedIn);

        // The network may go while it leaves.
        computer.Game.Play(() => computer.Services.Get<ILoginAccessController>().ForceLogout());
        computer.Game.UntilOutside(() => computer.Visitor.Visit.IsCompleted);
        computer.Restart(fixture.Mend);
        computer.LogIn(UserType.Student, "Pia");
        computer.WaitFor("this is me");
        Assert.Equal("Pia", Assert.Single(computer.Children).Nickname);
        // It sees at once that it has come in as another one.
        computer.Tap("back");
        computer.Tap("not me");
        computer.LogIn(UserType.Student, "Per");
        computer.WaitForScene(Chapter);
        Assert.Equal("Per", Assert.Single(computer.Children).Nickname);
    }

    /// <summary>The window is closed again and again. Whatever the pupil has done by then counts, and it is asked for the rest.</summary>
    [Fact]
    public void APupilWhoseGameEndsWhileItComesInGoesOnFromThere()
    {
        var (switches, town) = (fixture.Services.Switches, fixture.Services.Town);
        town.Change(all =>
        {
            all.People.Add(new() { Id = "pupil-tom", Role = Role.Pupil, Name = "Tom" });
            return true;
        });
        using var computer = new SchoolComputer(fixture.Services);
        computer.WaitFor("Student");
        (switches.Trouble, switches.Only) = (Trouble.Slow, "pupil-tom");
        computer.LogIn(UserType.Student, "Tom");
        computer.Game.UntilOutside(() => switches.Waiting > 0);
        computer.Restart(fixture.Mend);
        computer.Tap("play");
        computer.WaitFor("code");
        // The school takes it in, and the game never hears of that.
        (switches.Silence, switches.Only) = (new TaskCompletionSource().Task, "groups/join");
        computer.Type("crab1");
        computer.Tap("join");
        computer.Game.UntilOutside(() => town.Ask(all => all.Classes[0].Pupils.Contains("pupil-tom")));
        computer.Restart(fixture.Mend);
        computer.Tap("play");
        computer.WaitFor("this is me");
        computer.Restart();
        computer.Tap("play");
        computer.Tap("octopus");
        computer.Tap("this is me");
        computer.WaitForScene("OpeningFilm");
        var tom = Assert.Single(computer.Children);
        Assert.Equal(("pupil-tom", "octopus", "1 A"), (tom.Id, tom.Avatar, Assert.Single(tom.Groups).Name));
        computer.Game.ExpectNoFailures();
    }

    /// <summary>The plug was pulled while it came in, and a child of this computer has played last.</summary>
    [Fact]
    public void WhoeverHasSignedInIsGreetedByItsOwnName()
    {
        using var computer = new SchoolComputer(fixture.Services);
        computer.LogIn(UserType.Student, "Åse");
        computer.Tap("this is me");
        computer.WaitForScene("OpeningFilm");
        computer.Game.Do(() =>
        {
            var child = new Profile("here", "Kim");
            child.AddLocalGroup("Here");
            computer.Children.AddAndSelect(child);
        });
        computer.Restart();
        computer.WaitFor("play");
        computer.WaitForWords("Pebblecap.WelcomeBackMenu.WelcomeBackMessage", "Åse");
        computer.Tap("play");
        computer.WaitForScene(Chapter);
        Assert.Equal("Åse", computer.Children.Current!.Nickname);
    }

    /// <summary>In August many are in no class, and nobody can tell on another computer that this one has played before.</summary>
    [Fact]
    public void WhoMayHavePlayedElsewhereIsNotHeldUpByACode()
    {
        fixture.Services.Town.Change(all =>
        {
            all.People.Add(new() { Id = "pupil-siv", Role = Role.Pupil, Name = "Siv" });
            return true;
        });
        using var computer = new SchoolComputer(fixture.Services);
        computer.WaitFor("Student");
        (fixture.Services.Switches.Trouble, fixture.Services.Switches.Only) = (Trouble.ServerError, "pupil-siv/token");
        computer.LogIn(UserType.Student, "Siv");
        computer.Tap("this is me");
        computer.WaitForScene("OpeningFilm");
        fixture.Mend();
    }

    /// <summary>Codes are a wish of single schools. Where there are none, a grown-up who reads can do what a code would open.</summary>
    [Fact]
    public void WithoutAnyCodeAGrownUpOpensTheToolsAndSignsAPupilOut()
    {
        fixture.Services.Town.Change(all =>
        {
            all.People.Add(new() { Id = "pupil-ole", Role = Role.Pupil, Name = "Ole" });
            all.Classes[0].Pupils.Add("pupil-ole");
            return true;
        });
        using var computer = new SchoolComputer(fixture.Services, more: game =>
        {
            game.Services.Unbind<TeacherMode>();
            game.Services.Bind<TeacherMode>().With(Array.Empty<int>());
        });
        computer.LogIn(UserType.Student, "Ole");
        computer.Tap("this is me");
        computer.WaitForScene("OpeningFilm");
        computer.Game.Load(Chapter);
        OpenMenu(computer);
        computer.Tap("Pebblecap.StatusMenu.TeacherTools");
        computer.PassGate();
        Assert.True(computer.Services.Get<TeacherMode>().Active);
        // He has forgotten to close them.
        computer.Tap("Pebblecap.StatusMenu.OtherChild");
        computer.Tap("play");
        computer.WaitForScene(Chapter);
        Assert.False(computer.Services.Get<TeacherMode>().Active);
        OpenMenu(computer);
        computer.Tap("Pebblecap.StatusMenu.TeacherTools");
        computer.PassGate();
        computer.Tap("Pebblecap.StatusMenu.TeacherTools");
        computer.WaitForWords("Pebblecap.StatusMenu.CloseToolsDialogMessageWithoutCode");
        computer.Tap("Pebblecap.Yes");
        computer.Tap("Pebblecap.Login.LogOut");
        computer.Save("school-gate");
        computer.PassGate();
        computer.Tap("Pebblecap.Yes");
        computer.WaitForScene("Login");
        computer.WaitFor("Student");
    }

    private static void OpenMenu(SchoolComputer computer)
    {
        computer.Tap("who plays menu");
        computer.WaitFor("Pebblecap.StatusMenu.Quit");
        computer.Game.Wait(0.5);
    }
}
