using Pawnhollow.Backend;
using Pawnhollow.Core;
using Pawnhollow.LocalServices;
using Pawnhollow.School;
using Pawnhollow.Sync;

namespace Pawnhollow.Tests;

/// <summary>Who can come in, and who has to ask somebody first.</summary>
public sealed class AccessTests(ServicesFixture fixture) : IClassFixture<ServicesFixture>
{
    [Fact]
    public void WhoseLoginIsRefusedSignsInAnewAndHasEverythingStill()
    {
        using var computer = new SchoolComputer(fixture.Services);
        computer.LogIn(UserType.Student, "Mia");
        computer.Tap("octopus");
        computer.Tap("this is me");
        computer.WaitForScene("OpeningFilm");
        computer.EndToken(isRefused: true);
        computer.Restart();
        computer.WaitFor("Student");
        computer.LogIn(UserType.Student, "Mia");
        computer.WaitForScene("BeachChapter");
        Assert.Equal("octopus", computer.Children.Current!.Avatar);
    }

    /// <summary>Her window was open all night, or her school has ended the login before its hour was over. No other try would ever work.</summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void ATeacherWhoCanDoNothingMoreComesToTheLogin(bool hasRunOut)
    {
        using var computer = new SchoolComputer(fixture.Services);
        computer.LogIn(UserType.Teacher, "Ada Berg");
        computer.WaitForScene("MainMenu");
        computer.LetTokenRunOut(isRefused: true);
        if (!hasRunOut) computer.Game.Do(() => computer.Services.Get<IAuthorizationTokenProvider>().AuthorizationToken!.ExpiresIn = 3600);
        computer.Tap("children");
        computer.Tap("bring in");
        computer.WaitForScene("Login");
        computer.WaitFor("Teacher");
    }

    /// <summary>Its login lies elsewhere, and says that it is no teacher.</summary>
    [Fact]
    public void APupilWhoseComputerHasLostItsStorageIsGreetedAllTheSame()
    {
        fixture.Services.Town.Change(all =>
        {
            all.People.Add(new() { Id = "pupil-ulf", Role = Role.Pupil, Name = "Ulf" });
            all.Classes[1].Pupils.Add("pupil-ulf");
            return true;
        });
        using var computer = new SchoolComputer(fixture.Services);
        computer.LogIn(UserType.Student, "Ulf");
        computer.Tap("this is me");
        computer.WaitForScene("OpeningFilm");
        var folder = Path.Combine(computer.Game.Folder, "data");
        computer.Restart(() => Directory.Delete(folder, true));
        computer.Tap("play");
        computer.WaitForScene("OpeningFilm", "BeachChapter");
        Assert.Equal("Ulf", computer.Children.Current!.Nickname);
    }

    /// <summary>Its storage is one of the first kind.</summary>
    [Fact]
    public void APupilOfAnOlderSchoolIsKnownOnAllItsComputers()
    {
        using var computer = new SchoolComputer(fixture.Services, storageVersion: 1);
        computer.LogIn(UserType.Student, "Noah");
        computer.Tap("octopus");
        computer.Tap("this is me");
        computer.WaitForScene("OpeningFilm");
        computer.Game.Do(() => computer.Services.Get<ProfileFiles>().Use(computer.Children.Current!, file => file.Progress.Change(status =>
        {
            (status.IsFirstLaunch, status.Save) = (false, new Save());
            status.Save.SetSaveEntityData("a shell", "{}");
        })));
        var synchronizers = computer.Services.Get<ProfileSynchronizerManager>();
        computer.Game.Wait(2);
        computer.Game.UntilOutside(() => synchronizers.State == SynchronizationState.Synchronized
            && !synchronizers.GetOrCreate(computer.Children.Current!).IsSynchronizing);

        using var other = new SchoolComputer(fixture.Services, storageVersion: 1);
        other.LogIn(UserType.Student, "Noah");
        other.WaitForScene("BeachChapter");
        var noah = other.Children.Current!;
        Assert.Equal("octopus", noah.Avatar);
        Assert.True(other.Services.Get<ProfileFiles>().Use(noah, file => file.Progress.Status.Save!.ContainsSaveEntity("a shell")));
    }

    [Fact]
    public void WhereOnlyTeachersSignInNobodyIsAskedWhoHeIs()
    {
        using var computer = new SchoolComputer(fixture.Services, "TeacherOnly");
        computer.WaitFor("Teacher");
        Assert.Null(computer.Game.Game.Input.Find("Student"));
        computer.Save("school-teacher-only");
        // He has no class, but perhaps children of this computer.
        computer.LogIn(UserType.Teacher, "Ben Holm");
        computer.WaitForScene("MainMenu");
    }

    /// <summary>Its services would not understand it.</summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void AGameThatIsTooOldAsksForATeacherAndANewerOne(bool hasCodes)
    {
        var oldest = "0.1.0";
        using var server = new TestServer { Answer = _ => (200, $$"""{"version":"{{oldest}}"}""") };
        using var computer = new SchoolComputer(fixture.Services, more: game =>
        {
            if (!hasCodes)
            {
                game.Services.Unbind<TeacherMode>();
                game.Services.Bind<TeacherMode>().With(Array.Empty<int>());
            }
            AskForReleases(game, server);
        });
        computer.WaitFor("Student");
        // A computer on which only pupils play hears of that, too.
        oldest = "9.0.0";
        computer.Restart();
        computer.Game.UntilOutside(() => computer.Services.Get<AppVersionManager>().IsOutdated);
        computer.Tap("Student");
        computer.WaitFor("Pebblecap.Yes");
        computer.Save("school-too-old");
        computer.Tap("Pebblecap.Yes");
        // Where no page comes up, the teacher reads where it would be.
        computer.Game.Game.Browser.Opener = _ => false;
        if (!hasCodes) computer.PassGate();
        else foreach (var digit in "4711") computer.Tap($"{digit}");
        computer.WaitFor("Pebblecap.Ok");
        computer.Save("school-no-page");
        Assert.True(computer.Services.Get<TeacherMode>().Active);
    }

    [Fact]
    public void AGameThatIsTooOldIsFoundOutOnceThereIsAConnection()
    {
        using var server = new TestServer { Answer = _ => (503, "") };
        using var computer = new SchoolComputer(fixture.Services, more: game => AskForReleases(game, server));
        computer.Tap("Student");
        computer.WaitFor("Pebblecap.Login.LoggingIn.Cancel");
        server.Answer = _ => (200, """{"version":"9.0.0"}""");
        computer.Tap("Pebblecap.Login.LoggingIn.Cancel");
        computer.Tap("Student");
        computer.WaitForWords("Pebblecap.OutdatedApp.Title");
    }

    /// <summary>Whether this game may come in is asked before. Who gives that up goes by what was last heard.</summary>
    [Fact]
    public void ASlowAnswerAboutReleasesKeepsNobodyOut()
    {
        (fixture.Services.Switches.Trouble, fixture.Services.Switches.Only) = (Trouble.Slow, "releases");
        using var computer = new SchoolComputer(fixture.Services);
        computer.Tap("Student");
        computer.Game.Wait(5.1);
        computer.Game.Press(Key.Escape);
        computer.WaitFor("Pebblecap.Login.LoggingIn.Cancel");
        fixture.Mend();
    }

    /// <summary>A desk has as many children of its own as there is room for. Whoever signs in comes in all the same, and comes back too.</summary>
    [Fact]
    public void WhoeverSignsInFindsRoomOnAFullComputer()
    {
        using var computer = new SchoolComputer(fixture.Services);
        computer.WaitFor("Student");
        Fill(computer);
        computer.LogIn(UserType.Student, "Ida");
        computer.WaitFor("this is me");
        computer.Tap("octopus");
        computer.Tap("this is me");
        computer.WaitForScene("OpeningFilm");
        computer.Restart();
        computer.Tap("not me");
        computer.WaitFor("Student");
        Fill(computer);
        computer.LogIn(UserType.Student, "Ida");
        computer.WaitForScene("OpeningFilm", "BeachChapter");
        Assert.Equal("octopus", computer.Children.Current!.Avatar);
        computer.Game.ExpectNoFailures();
    }

    [Fact]
    public void ATeacherTicksNoMoreChildrenThanThereIsRoomFor()
    {
        // Whoever has been brought in has a face, and the other pupils here still choose theirs.
        fixture.Services.Town.Change(all =>
        {
            all.People.Add(new() { Id = "pupil-tom", Role = Role.Pupil, Name = "Tom" });
            all.Classes[0].Pupils.Add("pupil-tom");
            return true;
        });
        using var computer = new SchoolComputer(fixture.Services);
        computer.LogIn(UserType.Teacher, "Ada Berg");
        computer.WaitForScene("MainMenu");
        Fill(computer, free: 1);
        computer.Tap("children");
        computer.Tap("bring in");
        computer.Tap("pupil pupil-mia");
        computer.Save("school-11-full");
        computer.Game.Tap("pupil pupil-tom");
        computer.Game.Wait(0.5);
        computer.Tap("pupil pupil-mia");
        computer.Tap("pupil pupil-tom");
        computer.Tap("import");
        computer.Game.UntilOutside(() => computer.Children.Get("pupil-tom") is not null);
        Assert.Null(computer.Children.Get("pupil-mia"));
        computer.Game.ExpectNoFailures();
    }

    /// <summary>A greeting that hears nobody any more would keep the whole class from this computer.</summary>
    [Fact]
    public void WhoeverDoesNotGetThroughTheFirstTimeCanTryAgain()
    {
        var gate = new Gate();
        using var computer = new SchoolComputer(fixture.Services, more: game =>
        {
            game.Services.Unbind<Scenes.ISceneGate>();
            game.Services.Bind(gate).As<Scenes.ISceneGate>();
        });
        computer.LogIn(UserType.Student, "Åse");
        computer.Tap("this is me");
        computer.WaitForScene("OpeningFilm");
        computer.Restart();
        computer.WaitFor("play");
        gate.IsClosed = true;
        computer.Tap("play");
        computer.Game.UntilOutside(() => !gate.IsClosed);
        computer.Tap("play");
        computer.WaitForScene("BeachChapter");
    }

    /// <summary>Lets somebody stand before it once.</summary>
    private sealed class Gate : Scenes.ISceneGate
    {
        public bool IsClosed { get; set; }

        public Task<string> Pass(string scene)
        {
            if (!IsClosed) return Task.FromResult(scene);
            IsClosed = false;
            throw new InvalidDataException("Something about this scene is broken.");
        }
    }

    private static void AskForReleases(Game game, TestServer server)
    {
        game.Services.Unbind<IAppReleaseService>();
        game.Services.Bind<IAppReleaseService>(new AppReleaseService(
            new ServiceAddresses { Releases = server.Address + "releases" }, game.Services.Get<AppInfo>(), game.Services.Get<WebRequests>()));
    }

    private static void Fill(SchoolComputer computer, int free = 0) => computer.Game.Do(() =>
    {
        while (computer.Children.Count < computer.Children.Capacity - free)
        {
            var child = new Profile($"here-{computer.Children.Count}", "Kim");
            child.AddLocalGroup("Here");
            computer.Children.Add(child);
        }
    });
}
