using Pawnhollow.Family;
using Pawnhollow.LocalServices;
using Pawnhollow.Sync;

namespace Pawnhollow.Tests;

/// <summary>A parent and an account, on the real login server, by taps.</summary>
[TakesLong]
public sealed class AccountTests(ServicesFixture fixture) : IClassFixture<ServicesFixture>, IDisposable
{
    private readonly HashSet<string> residents = fixture.Services.Town.Ask(all => all.Children.Select(child => child.Id).ToHashSet());

    public void Dispose()
    {
        fixture.Mend();
        fixture.Services.Town.Change(all => all.Children.RemoveAll(child => !residents.Contains(child.Id)));
    }

    [Theory]
    [InlineData("login", "Eva Lind", new[] { "Nora", "Emil", "Little Star" })]
    [InlineData("new-account", "Anna Home", new[] { "Little Star" })]
    public void AWeekWithoutANameComesAlongIntoARealAccount(string way, string parent, string[] names)
    {
        using var computer = new FamilyComputer(fixture.Services);
        computer.PlayADay(crowns: 7);
        var nameless = computer.Login.CurrentUserId;
        computer.Tap("parents");
        computer.WaitFor("forget");
        computer.Game.Save("family-8-gate");
        computer.PassGate();
        computer.WaitFor(way);
        computer.Game.Wait(1);
        computer.Game.Save("family-17-login");

        // Nothing has changed as long as the new account is not completely there.
        fixture.Services.Switches.Only = "migrate";
        fixture.Services.Switches.Trouble = Trouble.ServerError;
        computer.Visitor.Name = parent;
        computer.Tap(way);
        computer.WaitFor("retry");
        Assert.Equal(nameless, computer.Login.CurrentUserId);
        computer.Game.Save("family-login-failed");
        fixture.Mend();
        computer.Tap("retry");
        computer.Tap(way);
        computer.WaitForScene("WhoPlays");
        computer.Game.Wait(1);
        computer.Game.Save($"family-3-who-plays-{names.Length}");
        // The browser shows the way back to our game.
        Assert.Contains("<svg", computer.Visitor.Page);
        Assert.Equal((false, parent.ToLowerInvariant().Replace(' ', '.')), (computer.Login.CurrentUserIsStubUser, computer.Login.CurrentUser!.UserName));
        Assert.Equal(names.Order(), computer.Children.Select(child => child.Nickname).Order());
        var star = computer.Children.Single(child => child.Nickname == "Little Star");
        computer.LetPlay(star.Id);
        Assert.Equal(7, computer.Progress.Status.Crowns);
        Assert.Null(fixture.Services.Town.Find(nameless));
    }

    /// <summary>A parent has asked for the page in the settings. It does not open once more when he has enough of it.</summary>
    [Fact]
    public void AfterAFailedLoginAParentCanTurnBack()
    {
        using var computer = new FamilyComputer(fixture.Services);
        computer.PlayADay();
        computer.OpenSettings();
        computer.Visitor.Name = "Eva Lind";
        (fixture.Services.Switches.Trouble, fixture.Services.Switches.Only) = (Trouble.ServerError, "migrate");
        computer.Tap("login");
        computer.WaitFor("retry");
        computer.Game.Wait(1);
        computer.Game.Save("family-login-failed-settings");
        computer.Game.Press(Engine.Key.Escape);
        computer.Game.Wait(2);
        Assert.Single(computer.Services.Get<Framework.Screens>().Open);
    }

    /// <summary>They count which way leads to an account, and where parents turn back.</summary>
    [Fact]
    public void ThoseWhoMakeTheGameHearOfEachStepOnce()
    {
        using var computer = new FamilyComputer(fixture.Services);
        computer.WaitForBloom();
        computer.Game.Wait(1);
        computer.Game.Save("family-2-online");
        computer.Tap("login");
        computer.PassGate("2020");
        computer.Visitor.Name = "Eva Lind";
        computer.Tap("login");
        computer.PassGate();
        computer.WaitForScene("IslandsOverview");
        Assert.Equal(
        [
            $"Open App: Pawnhollow, {computer.Services.Get<Core.AppInfo>().Version}, 0",
            "Authenticate: Create Account, Create Stub User",
            "Reach Parent Gate Screen", "Parent Gate Failed Age Validation", "Parent Gate Closed Without Verifying Age",
            "Reach Parent Gate Screen", "Parent Gate Passed Age Validation",
            "Reach SharedLogin Screen", "Reach Login Screen",
            "Authenticate Popup Choice: Log In",
            "Authenticate: Log In, Browser",
        ], computer.Told.Events);
        computer.Tap("child child-emil");
        computer.WaitForScene("Launchpad");
        computer.Tap("play");
        computer.WaitForScene("OpeningFilm", "BeachChapter");
        Assert.Equal((1, false), (computer.Told.Events.Count(what => what == "Start Game: 0"), computer.Told.User["is_stub_user"]));
    }

    /// <summary>The account is made on a page, and then a parent logs in with it like anybody else.</summary>
    [Fact]
    public void ANewAccountIsCountedAsALogin()
    {
        using var computer = new FamilyComputer(fixture.Services);
        computer.SignUp("Anna Home");
        Assert.Equal(["Authenticate Popup Choice: Create Account", "Authenticate: Log In, Browser"],
            computer.Told.Events.Where(what => what.StartsWith("Authenticate", StringComparison.Ordinal)).TakeLast(2));
    }

    /// <summary>Whoever has played on another device in the meantime goes on from there, however long this game has been open.</summary>
    [Fact]
    public void AChildPlaysWithWhatItHasFoundElsewhereSinceTheStart()
    {
        using var here = new FamilyComputer(fixture.Services);
        here.LogIn("Eva Lind");
        using var there = new FamilyComputer(fixture.Services);
        there.LogIn("Eva Lind");
        there.LetPlay("child-nora");
        there.Earn(11);
        there.LogOut();
        there.WaitFor("not-now");
        here.LetPlay("child-nora");
        Assert.Equal(11, here.Progress.Status.Crowns);
    }

    /// <summary>
    /// What lies in the cloud was written by a game that knows more than this one, and perhaps notes other things. It is left alone, and
    /// the crowns that are here count until somebody fetches the new version.
    /// </summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void WhoHasANewerGameElsewhereIsToldAndPlaysOnHere(bool isProgressKnown)
    {
        using var computer = new FamilyComputer(fixture.Services);
        computer.PlayADay(crowns: 4);
        byte[] newer = [1];
        computer.Game.Play(async () =>
        {
            string[] known = isProgressKnown ? ["app_version", "data_generation", "progression"] : [];
            var notes = (await Read()).Metadata.Where(note => known.Contains(note.Key)).ToDictionary();
            notes[MetadataField.DataFormatInt] = "2";
            await Cloud().Service.CreateOrUpdate(new CreateRequest { File = newer, Metadata = notes }, Cloud().GetCloudResourcePath("state"));
        });
        computer.Restart();
        computer.WaitFor("Pebblecap.Ok");
        computer.Game.Wait(1);
        computer.Game.Save("family-newer-game");
        computer.Tap("Pebblecap.Ok");
        computer.WaitForScene("Title");
        Assert.Equal(4, computer.Progress.Status.Crowns);
        Assert.Equal(newer, computer.Game.Play(Read).File);

        ProfileStorage Cloud() => computer.Services.Get<IChildrenCloud>().StorageOf(computer.Children.Single());

        Task<ReadResult> Read() => Cloud().Service.Read(Cloud().GetCloudResourcePath("state"));
    }

    /// <summary>An account keeps its id when it gets a name in another game.</summary>
    [Fact]
    public void AnAccountThatHasGotANameElsewhereHasItHereToo()
    {
        using var computer = new FamilyComputer(fixture.Services);
        computer.BeginToPlay();
        var account = computer.Login.CurrentUserId;
        fixture.Services.Town.Change(all =>
        {
            all.People.RemoveAll(person => person.Id == account);
            all.People.Add(new Person { Id = account, Role = Role.Parent, Name = "Ada Home" });
            return true;
        });
        computer.Restart();
        computer.WaitForScene("Title");
        Assert.Equal((account, "ada.home", false), (computer.Login.CurrentUserId, computer.Login.CurrentUser!.UserName, computer.Login.CurrentUserIsStubUser));
    }

    /// <summary>While the start still waits for an account behind the game, a parent comes with his own.</summary>
    [Fact]
    public void AParentNeedsNotWaitUntilASlowStartHasAnAccount()
    {
        using var computer = new FamilyComputer(fixture.Services) { IsInHurry = true };
        (fixture.Services.Switches.Trouble, fixture.Services.Switches.Only) = (Trouble.Slow, "/users/stub");
        computer.Restart();
        computer.LogIn("Eva Lind");
        Assert.Equal("parent-eva", computer.Login.CurrentUserId);
    }

    /// <summary>All children of the account were deleted elsewhere.</summary>
    [Fact]
    public void WhereAnAccountIsSignedInTheFirstScreenOffersNoLogin()
    {
        using var other = new FamilyComputer(fixture.Services);
        other.SignUp("Anna Home");
        var anna = other.Login.CurrentUserId;
        fixture.Services.Town.Change(all => all.Children.RemoveAll(child => child.Parent == anna));
        using var computer = new FamilyComputer(fixture.Services, other.Accounts);
        computer.Tap("account-found-use");
        computer.WaitFor("privacy");
        Assert.Equal((anna, null), (computer.Login.CurrentUserId, computer.Game.Game.Input.Find("login")));
    }

    /// <summary>The maker can leave out the islands at the start, and the ways out of an account.</summary>
    [Fact]
    public void AGameOffersNoMoreThanItsMakerWants()
    {
        using var computer = new FamilyComputer(fixture.Services);
        computer.LogIn("Eva Lind");
        computer.Settings = new LaunchSettings { ShowAppsHubAtStart = false, LogoutEnabled = false, DeleteAccountEnabled = false };
        computer.Restart();
        computer.WaitForScene("Title");
        computer.Tap("parents");
        computer.PassGate();
        computer.WaitForScene("WhoPlays");
        ExpectNoWayOut();
        computer.Game.Load("Title");
        computer.OpenSettings();
        computer.WaitFor("help");
        ExpectNoWayOut();

        void ExpectNoWayOut() => Assert.DoesNotContain(
            computer.Game.Game.Scenes.All<Button>(), button => button.Thing.Name is "log out" or "delete account" or "delete-account");
    }

    /// <summary>Also when the device speaks another language, or one was chosen that is offered no more.</summary>
    [Fact]
    public void AGameOfTheFamilyOffersOnlyTheLanguagesOfItsMaker()
    {
        using var computer = new FamilyComputer();
        computer.Services.Get<Localisation.IProfileLanguage>().CultureName = "nb";
        computer.Settings = new LaunchSettings { LocaleFilter = new ProjectLocaleFilter("fr-CA", "fi"), MinAge = 7, ProfileCapacity = 3 };
        computer.Restart();
        computer.WaitForBloom();
        var languages = computer.Services.Get<Localisation.LocaleManager>();
        Assert.Equal(["fr", "fi"], languages.AvailableLocales.Select(locale => locale.CultureName));
        Assert.Equal(("fr", 3), (languages.CurrentLocaleUI.CultureName, computer.Children.Capacity));
    }

    /// <summary>Nobody who has closed the page is left alone with a flower.</summary>
    [Fact]
    public void AParentWhoLeavesThePageIsAskedAgain()
    {
        using var computer = new FamilyComputer(fixture.Services);
        computer.PlayADay();
        computer.Tap("parents");
        computer.PassGate();
        computer.Tap("login");
        computer.Game.Wait(2);
        Assert.Null(computer.Game.Game.Input.Find("cancel"));
        computer.Game.Wait(4);
        computer.Game.Save("family-19-browser");
        computer.Tap("cancel");
        computer.Tap("not-now");
        computer.Tap("not-now");
        computer.WaitForScene("WhoPlays");
    }

    [Fact]
    public void WithoutAConnectionAParentIsToldAndTheChildPlaysOn()
    {
        using var computer = new FamilyComputer(fixture.Services) { HasNoNetwork = true };
        computer.Restart();
        computer.WaitForBloom();
        computer.Tap("privacy");
        computer.PassGate();
        computer.Game.UntilOutside(() => computer.Visitor.Page.Contains("Privacy"));
        computer.Tap("login");
        computer.PassGate();
        computer.WaitFor("retry");
        computer.Game.Wait(1);
        computer.Game.Save("family-21-no-internet");
        computer.Services.Get<InternetGate>().IsInternetReachable = () => true;
        computer.Tap("retry");
        computer.Tap("cancel");
        computer.BeginToPlay();
    }

    [Fact]
    public void AParentWhoWantsNoAccountAddsAChildAllTheSame()
    {
        using var computer = new FamilyComputer(fixture.Services);
        computer.PlayADay();
        computer.Tap("parents");
        computer.PassGate();
        computer.WaitFor("not-now");
        computer.Game.Wait(0.7);
        // Touched twice, it opens no page, though another answer lies there by then.
        var no = computer.Game.Game.Input.Find("not-now")!.Value;
        for (var i = 0; i < 2; i++)
        {
            computer.Game.Tap(no);
            computer.Game.Wait(0.36);
        }
        computer.Game.Wait(1);
        computer.Game.Save("family-18-why");
        Assert.Equal("", computer.Visitor.Address);
        computer.Tap("not-now");
        computer.WaitForScene("WhoPlays");
        computer.Tap("new child");
        computer.WaitFor("next");
        fixture.Services.Switches.Trouble = Trouble.Down;
        computer.Introduce("Liv");
        computer.Tap("robot");
        computer.Tap("Pebblecap.Ok");
        Assert.Single(computer.Children);

        // What was written is still there.
        fixture.Mend();
        computer.Tap("robot");
        computer.Await(() => computer.Children.Count == 2, "Liv");
        Assert.All(computer.Children, child => Assert.Equal(computer.Login.CurrentUserId, child.Account));
        // Nobody asks a child that has just come who plays.
        computer.WaitForScene("OpeningFilm");
        Assert.Equal("Liv", computer.Services.Get<CurrentProfile>().Profile.Nickname);
    }

    /// <summary>The children have gone to the account, but nobody has heard of it.</summary>
    [Fact]
    public void ALostAnswerOnTheWayIntoAnAccountCostsNothing()
    {
        using var computer = new FamilyComputer(fixture.Services);
        computer.PlayADay(crowns: 7);
        var (star, token) = (computer.Children.Single().Id, computer.Login.AuthorizationToken!.AccessToken);
        computer.Game.Play(() => computer.Services.Get<IFamilyService>().MigrateStubUser(computer.Login.CurrentUserId, token, "parent-eva"));
        computer.Visitor.Name = "Eva Lind";
        computer.Tap("parents");
        computer.PassGate();
        computer.Tap("login");
        computer.WaitForScene("WhoPlays");
        computer.LetPlay(star);
        Assert.Equal(7, computer.Progress.Status.Crowns);
    }

    /// <summary>The children have gone to the account, but the window was closed before anybody heard of it.</summary>
    [Fact]
    public void AChildOnItsWayIntoAnAccountIsThereOnceThoughTheGameEnds()
    {
        using var computer = new FamilyComputer(fixture.Services);
        computer.PlayADay(crowns: 7);
        var switches = fixture.Services.Switches;
        var silence = new TaskCompletionSource(TaskCreationOptions.RunContinuationsAsynchronously);
        (switches.Only, switches.Silence) = ("/migrate", silence.Task);
        LogIn();
        computer.Await(() => switches.Waiting > 0, "an answer that does not come");
        computer.Restart(() =>
        {
            silence.SetResult();
            fixture.Mend();
        });
        computer.WaitForScene("Title");
        LogIn(isToldOfTheLast: true);
        computer.WaitForScene("WhoPlays");
        var star = Assert.Single(computer.Children, child => child.Nickname == "Little Star");
        Assert.Equal(("parent-eva", 7), (star.Account, computer.Services.Get<ProfileFiles>().Use(star, file => file.Progress.Status.Crowns)));

        void LogIn(bool isToldOfTheLast = false)
        {
            computer.Visitor.Name = "Eva Lind";
            computer.Tap("parents");
            computer.PassGate();
            if (isToldOfTheLast) computer.Tap("Pebblecap.Ok");
            computer.Tap("login");
        }
    }

    /// <summary>The server has given the account without a name up, and with it all that it knew of the child.</summary>
    [Fact]
    public void AChildWhoseAccountIsGoneComesAlongIntoThatOfItsParent()
    {
        using var computer = new FamilyComputer(fixture.Services);
        computer.PlayADay(crowns: 7);
        var nameless = computer.Login.CurrentUserId;
        computer.Visitor.Name = "Eva Lind";
        computer.Tap("parents");
        computer.PassGate();
        computer.WaitFor("login");
        fixture.Services.Town.Change(all => all.Children.RemoveAll(child => child.Parent == nameless) + all.People.RemoveAll(person => person.Id == nameless));
        computer.EndToken();
        computer.Tap("login");
        computer.WaitForScene("WhoPlays");

        // It was playing just now, so it joins with the next start.
        computer.Restart();
        computer.WaitForScene("IslandsOverview");
        Assert.Equal("parent-eva", computer.Children.Single(child => child.Nickname == "Little Star").Account);
    }

    /// <summary>The server itself says that it is worth nothing any more. Only this one goes, and no child does.</summary>
    [Theory]
    [InlineData(false, Trouble.None)]
    [InlineData(true, Trouble.None)]
    // That comes from a gateway, which knows nothing of accounts.
    [InlineData(false, Trouble.NotFound)]
    public void AnAccountThatIsRefusedLeavesItsChildrenAndAllOthersAlone(bool isDeleted, Trouble answer)
    {
        using var computer = new FamilyComputer(fixture.Services);
        new SharedLoginStorage(new SharedLoginSettings(computer.Accounts), computer.Game.Calendar, new Engine.Log()).Change(list => list.Add(new SharedLoginUser
        {
            Uuid = "somebody",
            UserName = "somebody",
            Environment = "production",
            Oauth = new() { IdToken = "id", DeviceSecret = "secret" },
        }));
        computer.SignUp("Anna Home");
        computer.Earn(5);
        var (anna, child) = (computer.Login.CurrentUserId, computer.Children.Current!.Id);
        if (isDeleted) fixture.Services.Town.Change(all => all.People.RemoveAll(person => person.Id == anna));
        else computer.Services.Get<KeptLogin>().Data.Token.RefreshToken = "of an older password";
        computer.EndToken();
        (fixture.Services.Switches.Trouble, fixture.Services.Switches.Only) = (answer, "/data");
        computer.Restart();
        computer.WaitForScene("Title");
        fixture.Mend();
        // Where its own account is gone, the child joins the next one.
        Assert.Equal((!isDeleted, 5), (computer.Children.Single().Id == child, computer.Progress.Status.Crowns));
        Assert.Equal(isDeleted ? computer.Login.CurrentUserId : anna, computer.Children.Single().Account);
        Assert.NotEqual(anna, computer.Login.CurrentUserId);
        var shared = File.ReadAllText(Path.Combine(computer.Accounts, "accounts.json"));
        Assert.Equal((false, true), (shared.Contains(anna), shared.Contains("somebody")));

        // Another parent sees only a child that has no account of its own any more.
        computer.OpenSettings();
        computer.Visitor.Name = "Eva Lind";
        computer.Tap("login");
        computer.WaitFor("log out");
        Assert.All(computer.Children, one => Assert.Equal("parent-eva", one.Account));
        Assert.Equal(isDeleted, computer.Children.Any(one => computer.Services.Get<ProfileFiles>().Use(one, file => file.Progress.Status.Crowns) == 5));
        fixture.Services.Town.Change(all => all.Children.RemoveAll(one => one.Nickname == "Little Star"));
    }

    [Fact]
    public void WhenTheNetworkGoesOnTheWayToAnAccountAParentCanGiveUp()
    {
        using var computer = new FamilyComputer(fixture.Services);
        computer.PlayADay();
        computer.OpenSettings();
        computer.WaitFor("login");
        var isFirst = true;
        computer.Services.Get<InternetGate>().IsInternetReachable = () =>
        {
            var wasFirst = isFirst;
            isFirst = false;
            return wasFirst;
        };
        computer.Tap("login");
        computer.Tap("close");
        computer.Game.Wait(1);
        Assert.Equal("Settings", Assert.Single(computer.Services.Get<Framework.Screens>().Open).Thing.Name);
    }

    /// <summary>Whoever asks for the same child anew goes first, such as a look for news behind the settings. The parent gets out after him.</summary>
    [Fact]
    public void WhoeverIsInterruptedOnTheWayOutGetsThereAllTheSame()
    {
        using var computer = new FamilyComputer(fixture.Services);
        computer.LogIn("Eva Lind");
        computer.Calendar.CountsFrames = true;
        (fixture.Services.Switches.Trouble, fixture.Services.Switches.Delay, fixture.Services.Switches.Clock) = (Trouble.Slow, TimeSpan.FromSeconds(1), computer.Calendar);
        computer.Tap("log out");
        computer.Tap("logout");
        var child = computer.Children.First();
        computer.Await(() => computer.Services.Get<ProfileSynchronizerManager>().GetOrCreate(child).IsSynchronizing, "a question about the child");
        computer.Game.Do(() => computer.Services.Get<ProfileCare>().SetAvatar(child, "panda"));
        computer.Await(() => computer.Children.Count == 0, "an empty lawn");
        Assert.Equal("panda", fixture.Services.Town.Ask(all => all.Children.Find(one => one.Id == child.Id)!.Face));
    }

    /// <summary>The family is still there, whole, when a parent does not want to wait for a slow server any longer.</summary>
    [Fact]
    public void WhoWaitsForLongOnTheWayOutCanStay()
    {
        using var computer = new FamilyComputer(fixture.Services);
        computer.LogIn("Eva Lind");
        var children = computer.Children.Select(child => child.Id).ToArray();
        fixture.Services.Switches.Trouble = Trouble.Slow;
        computer.Tap("log out");
        computer.Tap("logout");
        Assert.Null(computer.Game.Game.Input.Find("Pebblecap.Cancel"));
        computer.Game.Press(Engine.Key.Escape);
        computer.Tap("Pebblecap.Cancel");
        computer.Game.Wait(1.5);
        Assert.Empty(computer.Services.Get<Framework.Screens>().Open);
        fixture.Mend();
        Assert.True(computer.Login.LoggedIn);
        Assert.Equal(children, computer.Children.Select(child => child.Id));
        computer.Tap("log out");
        computer.Tap("logout");
        computer.Await(() => computer.Children.Count == 0, "an empty lawn");
    }

    /// <summary>The cloud takes nothing any more of a child who was deleted on another computer while it played here.</summary>
    [Fact]
    public void AChildThatWasDeletedElsewhereHoldsNoFamilyBack()
    {
        using var computer = new FamilyComputer(fixture.Services);
        computer.LogIn("Eva Lind");
        var child = computer.Game.Play(() => computer.Services.Get<ExpectedChildren>().Add(new ChildWish("Tom", 6, "panda")));
        computer.LetPlay(child.Id);
        fixture.Services.Town.Change(all => all.Children.RemoveAll(one => one.Id == child.Id));
        computer.Earn(5);
        computer.LogOut();
        computer.Await(() => computer.Children.Count == 0, "an empty lawn");
        Assert.Equal(child.Id, Assert.Single(computer.Services.Get<LeftChildren>().All).Id);
    }

    /// <summary>Each answer takes three seconds. All children ask at the same time, so four take no longer than one.</summary>
    [Fact]
    public void AFamilyOfFourLeavesTogether()
    {
        using var computer = new FamilyComputer(fixture.Services);
        computer.LogIn("Eva Lind");
        foreach (var name in new[] { "Ada", "Bo" }) computer.Game.Play(() => computer.Services.Get<ExpectedChildren>().Add(new ChildWish(name, 6, "panda")));
        Assert.Equal(4, computer.Children.Count);
        foreach (var child in computer.Children) computer.Services.Get<ProfileFiles>().Use(child, file => file.Progress.Change(status => status.PlayTime += 60));
        computer.Calendar.CountsFrames = true;
        var usual = fixture.Services.Switches.Delay;
        (fixture.Services.Switches.Trouble, fixture.Services.Switches.Delay, fixture.Services.Switches.Clock) =
            (Trouble.Slow, TimeSpan.FromSeconds(3), computer.Calendar);
        computer.Tap("log out");
        var start = computer.Game.Game.Clock.RealTime;
        computer.Tap("logout");
        computer.Await(() => !computer.Login.LoggedIn, "nobody signed in");
        Assert.InRange(computer.Game.Game.Clock.RealTime - start, 3, 20);
        Assert.Empty(computer.Children);
        Assert.Empty(computer.Services.Get<LeftChildren>().All);
        (fixture.Services.Switches.Delay, fixture.Services.Switches.Clock) = (usual, TimeProvider.System);
        fixture.Services.Town.Change(all => all.Children.RemoveAll(one => one.Nickname is "Ada" or "Bo"));
    }

    /// <summary>The storage begins to refuse as soon as the first child leaves. By then all that they have is safe.</summary>
    [Fact]
    public void AFamilyLeavesWholeThoughTheStorageFailsOnTheWay()
    {
        using var computer = new FamilyComputer(fixture.Services);
        computer.LogIn("Eva Lind");
        computer.Children.Removed += _ => fixture.Services.Switches.Trouble = Trouble.ServerError;
        computer.Tap("log out");
        computer.Tap("logout");
        computer.Await(() => !computer.Login.LoggedIn, "nobody signed in");
        Assert.Empty(computer.Children);
        Assert.Empty(computer.Services.Get<LeftChildren>().All);
    }

    /// <summary>The address is short enough to be typed, and leads to the same page.</summary>
    [Fact]
    public async Task WhereNoBrowserOpensAParentReadsWhereThePageIs()
    {
        using var computer = new FamilyComputer(fixture.Services);
        computer.WaitForBloom();
        computer.Game.Game.Browser.Opener = _ => false;
        computer.Tap("login");
        computer.PassGate();
        computer.Tap("login");
        var words = "";
        computer.Await(() => (words = computer.Game.Game.Scenes.All<Label>().FirstOrDefault(label => label.Text.Contains("127.0.0.1:"))?.Text ?? "").Length > 0, "an address");
        computer.Game.Wait(5);
        computer.Game.Save("family-login-no-browser");
        using var browser = new HttpClient(new HttpClientHandler { AllowAutoRedirect = false });
        using var answer = await browser.GetAsync($"http://{words[words.IndexOf("127.", StringComparison.Ordinal)..]}");
        computer.Visitor.Name = "Eva Lind";
        computer.Visitor.Open(answer.Headers.Location!.AbsoluteUri);
        computer.WaitForScene("IslandsOverview");
    }

    /// <summary>What could not be sent stays on the disk, and is there again when the family comes back.</summary>
    [Fact]
    public void WhoeverLogsOutWithoutAConnectionLosesNothing()
    {
        using var computer = new FamilyComputer(fixture.Services);
        computer.LogIn("Eva Lind");
        computer.LetPlay("child-emil");
        fixture.Services.Switches.Trouble = Trouble.Down;
        computer.Earn(9);
        computer.LogOut();
        computer.WaitFor("Pebblecap.TryAgain");
        Assert.True(computer.Login.LoggedIn);
        // A no stays one, also for who touches everything twice.
        computer.Game.Wait(0.7);
        var no = computer.Game.Game.Input.Find("close")!.Value;
        computer.Game.Tap(no);
        computer.Game.Wait(0.4);
        computer.Game.Tap(no);
        computer.Game.Wait(1.5);
        Assert.Empty(computer.Services.Get<Framework.Screens>().Open);
        Assert.True(computer.Login.LoggedIn);
        // Who knows that there is no connection does not have to try it again.
        computer.Tap("log out");
        computer.Tap("logout");
        computer.WaitFor("Pebblecap.Login.LogoutAnyways");
        computer.Game.Wait(1);
        computer.Game.Save("family-log-out-anyway");
        computer.Tap("Pebblecap.Login.LogoutAnyways");
        computer.WaitForScene("FamilyIntro");
        computer.WaitForBloom();
        Assert.Empty(computer.Children);
        Assert.Equal("", computer.Told.User["id"]);

        fixture.Mend();
        computer.Restart();
        computer.LogIn("Eva Lind");
        computer.LetPlay("child-emil");
        Assert.Equal(9, computer.Progress.Status.Crowns);
    }

    /// <summary>There all that children have waits on the disk for the next login. And a new child waits until somebody chooses it.</summary>
    [Fact]
    public void NothingIsLostWhereTheMakerWantsNoCloud()
    {
        using var computer = new FamilyComputer(fixture.Services) { Settings = new LaunchSettings { IsLocal = true, LetsNewChildPlay = false } };
        computer.Restart();
        computer.LogIn("Eva Lind");
        computer.Tap("new child");
        computer.Introduce("Ida");
        computer.Tap("panda");
        computer.Await(() => computer.Children.Any(child => child.Nickname == "Ida"), "Ida");
        computer.LetPlay("child-emil");
        computer.Earn(7);
        computer.LogOut("family-log-out-local");
        computer.Await(() => computer.Children.Count == 0, "an empty lawn");
        computer.Restart();
        computer.LogIn("Eva Lind");
        computer.LetPlay("child-emil");
        Assert.Equal(7, computer.Progress.Status.Crowns);
        fixture.Services.Town.Change(all => all.Children.RemoveAll(child => child.Nickname == "Ida"));
    }

    [Fact]
    public void TwoGamesOfOneComputerShareAnAccountAndEachIsLeftAlone()
    {
        using var one = new FamilyComputer(fixture.Services);
        one.LogIn("Eva Lind");
        using var other = new FamilyComputer(fixture.Services, one.Accounts);
        other.WaitFor("account-found-use");
        other.Game.Wait(1);
        other.Game.Save("family-20-account-found");
        other.Tap("account-found-use");
        other.WaitForScene("IslandsOverview");
        Assert.Equal("parent-eva", other.Login.CurrentUserId);

        one.Tap("new child");
        one.WaitFor("name");
        one.Game.Wait(0.7);
        one.Game.Game.Input.Type("Ella");
        one.Game.Wait(0.7);
        one.Game.Save("family-4-new-name");
        one.Tap("next");
        one.Tap("plus");
        one.Game.Wait(1.5);
        one.Game.Save("family-5-new-age");
        one.Tap("next");
        one.WaitFor("pumpkin");
        one.Game.Wait(1.5);
        one.Game.Save("family-6-new-face");
        one.Tap("pumpkin");
        one.Await(() => fixture.Services.Town.Ask(all => all.Children.Exists(child => child is { Nickname: "Ella", Face: "pumpkin", Birthday.Length: 3 })), "Ella");
        // She plays at once.
        one.WaitForScene("OpeningFilm");
        Assert.Equal("Ella", one.Services.Get<CurrentProfile>().Profile.Nickname);
        one.Game.Load("Title");
        one.LogOut("family-11-log-out");
        one.Tap("not-now");
        one.Tap("not-now");
        one.WaitForScene("FamilyIntro");
        one.WaitForBloom();
        Assert.Empty(one.Children);
        Assert.True(one.Login.CurrentUserIsStubUser);
        other.Restart();
        other.WaitForScene("IslandsOverview");
        Assert.Equal("parent-eva", other.Login.CurrentUserId);
        Assert.Contains(other.Children, child => child.Nickname == "Nora");
    }
}
