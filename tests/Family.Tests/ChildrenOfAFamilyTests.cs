using Pawnhollow.Family;
using Pawnhollow.Framework;
using Pawnhollow.LocalServices;
using Pawnhollow.Sync;

namespace Pawnhollow.Tests;

/// <summary>The same children on two devices, whatever the servers do meanwhile.</summary>
[TakesLong]
public sealed class ChildrenOfAFamilyTests : IClassFixture<ServicesFixture>, IDisposable
{
    private const string Parent = "parent-eva";

    private readonly ServicesFixture fixture;
    private readonly Child[] before;
    private readonly Child mia = Make("Mia", "sheep");
    private readonly Child oskar = Make("Oskar", "robot");
    private readonly Child liv = Make("Liv", "moose");

    public ChildrenOfAFamilyTests(ServicesFixture fixture)
    {
        this.fixture = fixture;
        before = fixture.Services.Town.Ask(all => all.Children.ToArray());
        Move([mia, oskar, liv]);
    }

    private Switches Switches => fixture.Services.Switches;

    public void Dispose()
    {
        fixture.Mend();
        Move(before);
    }

    [Theory]
    [InlineData(Trouble.None)]
    [InlineData(Trouble.Slow)]
    [InlineData(Trouble.Down)]
    public void WhateverHappensBothDevicesShowTheSameChildrenAfterwards(Trouble trouble)
    {
        using var home = new FamilyComputer(fixture.Services);
        using var other = new FamilyComputer(fixture.Services);
        home.LogIn("Eva Lind");
        other.LogIn("Eva Lind");
        home.LetPlay(oskar.Id);
        Switches.Trouble = trouble;
        home.Calendar.CountsFrames = trouble == Trouble.Slow;

        // What can wait holds at once.
        home.Tap("who plays");
        home.Tap("choose face");
        home.Tap("panda");
        home.Tap("settings");
        home.PassGate();
        home.Tap("my-kids");
        home.Tap($"child {mia.Id}");
        home.Tap("name-and-age");
        home.Game.Game.Input.Type("Mila");
        home.Tap("save");
        Assert.Equal(("panda", "Mila"), (home.Children.Get(oskar.Id)!.Family.EmoteId, home.Children.Get(mia.Id)!.Nickname));

        // What can't is told, and nothing has changed.
        home.Tap("back");
        AddTim();
        if (trouble != Trouble.None)
        {
            home.Tap("Pebblecap.Ok");
            Assert.Equal(3, home.Children.Count);
            // Where nobody answers at all, nobody is asked for a name.
            for (var page = 0; trouble == Trouble.Slow && page < 3; page++) home.Tap("back");
        }
        Delete(liv);
        if (trouble != Trouble.None)
        {
            home.Tap("Pebblecap.Ok");
            Assert.Equal(3, home.Children.Count);
            home.Tap("back");
            fixture.Mend();
            home.Calendar.CountsFrames = false;
            AddTim();
            home.Await(() => home.Children.Count == 4, "Tim");
            Delete(liv);
        }
        home.Await(() => home.Children.Get(liv.Id) is null, "farewell");

        home.Restart();
        home.WaitForScene("IslandsOverview");
        other.Restart();
        other.WaitForScene("IslandsOverview");
        Assert.Equal(["Mila sheep 8", "Oskar panda 8", "Tim turkey 7"], Describe(home));
        Assert.Equal(Describe(home), Describe(other));
        Assert.Equal([2018, 4, 9], fixture.Services.Town.Ask(all => all.Children.Single(child => child.Id == mia.Id).Birthday!));

        void AddTim()
        {
            home.Tap("new child");
            if (fixture.Services.Switches.Trouble == Trouble.Down) return;
            home.Introduce("Tim", isSeven: true);
            home.Tap("turkey");
        }

        void Delete(Child child)
        {
            home.Await(() => home.Services.Get<Screens>().Open.Count == 1, "the settings alone");
            home.Tap($"child {child.Id}");
            home.Tap("delete-child");
            home.Tap("delete-profile");
        }
    }

    /// <summary>The parent has said yes, and does not wait for the service.</summary>
    [Fact]
    public void AChildIsDeletedThoughTheWindowCloses()
    {
        using var computer = new FamilyComputer(fixture.Services);
        computer.LogIn("Eva Lind");
        var child = computer.Game.Play(() => computer.Services.Get<ExpectedChildren>().Add(new ChildWish("Tom", 6, "panda")));
        computer.Earn(child, 5);
        computer.Game.Do(() => _ = computer.Services.Get<ChildQuestions>().Delete(child));
        computer.WaitFor("delete-profile");
        computer.Game.Wait(0.7);
        computer.Game.Tap("delete-profile");
        computer.Restart();
        Assert.Null(computer.Children.Get(child.Id));
        Assert.Empty(Directory.GetFiles(computer.Game.Folder, $"*{child.Id}*", SearchOption.AllDirectories));
    }

    [Fact]
    public void WhoeverIsDeletedOrBeginsAnewTakesNobodyAlong()
    {
        using var home = new FamilyComputer(fixture.Services);
        using var other = new FamilyComputer(fixture.Services);
        home.LogIn("Eva Lind");
        home.LetPlay(oskar.Id);
        home.Earn(5);
        home.Tap("who plays");
        home.Tap($"child {mia.Id}");
        home.Await(() => home.Children.Current!.Id == mia.Id && home.Game.Game.Display.Cover is null, "Mia");
        home.Earn(3);
        home.Restart();
        home.WaitForScene("IslandsOverview");
        other.LogIn("Eva Lind");
        Assert.Equal((3, 5), (CrownsOf(other, mia), CrownsOf(other, oskar)));

        home.Tap("settings");
        home.PassGate();
        home.Tap("my-kids");
        home.Tap($"child {oskar.Id}");
        home.Tap("reset-game");
        home.WaitFor("reset-progress");
        home.Game.Wait(1);
        home.Game.Save("family-11-begin-anew");
        Assert.Contains("Oskar", home.Game.Game.Scenes.All<Engine.Label>().Single(label => label.Text.Contains("gone for good")).Text);
        home.Tap("cancel");
        Assert.Equal(5, CrownsOf(home, oskar));
        home.Tap("reset-game");
        home.Tap("reset-progress");
        home.Tap("Pebblecap.Ok");
        home.Tap("back");
        home.Tap($"child {liv.Id}");
        home.Tap("delete-child");
        home.WaitFor("delete-profile");
        home.Game.Wait(1);
        home.Game.Save("family-11-delete");
        home.Tap("delete-profile");
        home.Await(() => home.Children.Count == 2, "farewell");
        home.Restart();
        home.WaitForScene("IslandsOverview");
        other.Restart();
        other.WaitForScene("IslandsOverview");
        foreach (var computer in new[] { home, other })
        {
            Assert.Equal([mia.Id, oskar.Id], computer.Children.Select(child => child.Id));
            Assert.Equal((3, 0), (CrownsOf(computer, mia), CrownsOf(computer, oskar)));
        }
    }

    /// <summary>Only the list of children can't be asked for a while. What was changed meanwhile is known all the same.</summary>
    [Fact]
    public void ACopyInTheCloudHelpsOutWhenTheServerKeepsSilent()
    {
        using var home = new FamilyComputer(fixture.Services);
        using var other = new FamilyComputer(fixture.Services);
        home.LogIn("Eva Lind");
        other.LogIn("Eva Lind");
        home.LetPlay(oskar.Id);
        (Switches.Trouble, Switches.Only) = (Trouble.Down, $"/family/{oskar.Id}");
        home.Tap("who plays");
        home.Tap("choose face");
        home.Tap("panda");
        home.Await(() => !home.Services.Get<ProfileSynchronizerManager>().GetOrCreate(home.Children.Get(oskar.Id)!).IsSynchronizing, "the copy");
        other.Restart();
        other.WaitForScene("IslandsOverview");
        Assert.Equal("panda", other.Children.Get(oskar.Id)!.Family.EmoteId);
        Assert.Equal("robot", fixture.Services.Town.Ask(all => all.Children.Single(child => child.Id == oskar.Id).Face));

        fixture.Mend();
        home.Restart();
        home.WaitForScene("IslandsOverview");
        Assert.Equal("panda", fixture.Services.Town.Ask(all => all.Children.Single(child => child.Id == oskar.Id).Face));
    }

    /// <summary>Whoever logs in just then plays at once, and leaves nobody behind in the account.</summary>
    [Fact]
    public void WhoeverStandsInForTheChildrenOfAnAccountGoesWhenTheyCome()
    {
        using var home = new FamilyComputer(fixture.Services);
        home.WaitForBloom();
        home.Visitor.Name = "Eva Lind";
        (Switches.Trouble, Switches.Only) = (Trouble.Down, "/family");
        home.Tap("login");
        home.PassGate();
        home.Tap("not-now");
        home.WaitForScene("OpeningFilm");
        Assert.Equal("Little Star", home.Children.Single().Nickname);
        fixture.Mend();
        // Whoever is called so in another language is no other child.
        home.Services.Get<Localisation.IProfileLanguage>().CultureName = "fr";
        home.Restart();
        home.WaitForScene("IslandsOverview");
        Assert.Equal(["Liv", "Mia", "Oskar"], home.Children.Select(child => child.Nickname).Order());
        Assert.Equal(3, fixture.Services.Town.Ask(all => all.Children.Count));
        Switches.Trouble = Trouble.Down;
        home.Restart();
        home.WaitForScene("IslandsOverview");
        Assert.Equal(3, home.Children.Count);
    }

    /// <summary>The copy in the cloud is older than that, whoever has asked for it before.</summary>
    [Fact]
    public void WhatWasChangedSinceAStartWithoutServersIsNotForgotten()
    {
        using var home = new FamilyComputer(fixture.Services);
        home.LogIn("Eva Lind");
        Switches.Trouble = Trouble.Down;
        home.Restart();
        home.WaitForScene("IslandsOverview");
        home.Game.Do(() => home.Services.Get<ProfileCare>().SetAvatar(home.Children.Get(mia.Id)!, "panda"));
        home.Game.Wait(1);
        fixture.Mend();
        home.Restart();
        home.WaitForScene("IslandsOverview");
        Assert.Equal("panda", home.Children.Get(mia.Id)!.Family.EmoteId);
        Assert.Equal("panda", fixture.Services.Town.Ask(all => all.Children.Single(child => child.Id == mia.Id).Face));
    }

    /// <summary>The child chose it where there was no server, and a parent has given the name since.</summary>
    [Fact]
    public void AFaceThatIsSentLateLeavesNewNameAndAgeAlone()
    {
        using var home = new FamilyComputer(fixture.Services);
        using var other = new FamilyComputer(fixture.Services);
        home.LogIn("Eva Lind");
        other.LogIn("Eva Lind");
        Switches.Trouble = Trouble.Down;
        other.Game.Do(() => other.Services.Get<ProfileCare>().SetAvatar(other.Children.Get(mia.Id)!, "panda"));
        other.Await(() => other.Game.Lines.Any(line => line.Message.Contains("is brought in line later")), "a face that can't be sent");
        fixture.Mend();
        home.Game.Play(() => home.Services.Get<ProfileCare>().Change(home.Children.Get(mia.Id)!, new ChildWish("Mila", 5, "sheep")));
        other.Restart();
        other.WaitForScene("IslandsOverview");
        Assert.Equal(("Mila", "panda"), fixture.Services.Town.Ask(all => all.Children.Where(child => child.Id == mia.Id).Select(child => (child.Nickname, child.Face)).Single()));
        Assert.Contains("Mila panda 5", Describe(other));
    }

    /// <summary>Each child that began without a connection has the same name.</summary>
    [Theory]
    [InlineData(3)]
    [InlineData(30)]
    public void WhoIsCalledTheSameIsNotTheSameThoughTheStorageFails(int crowns)
    {
        using var home = new FamilyComputer(fixture.Services);
        home.PlayADay(crowns: 20);
        LogInFromTitle(home);
        home.WaitForScene("WhoPlays");
        Switches.Trouble = Trouble.Down;
        using var other = new FamilyComputer(fixture.Services);
        other.PlayADay(crowns);
        (Switches.Trouble, Switches.Only) = (Trouble.ServerError, "/family/v2/storage");
        LogInFromTitle(other);
        other.Tap("retry");
        other.WaitFor("not-now");
        Assert.True(Says(other, "cloudstorage_mandatory_synchronization_failed"));
        other.Tap("not-now");
        other.WaitForScene("WhoPlays");
        fixture.Mend();
        foreach (var computer in new[] { other, home })
        {
            computer.Restart();
            computer.WaitForScene("IslandsOverview");
            Assert.Equal(new[] { crowns, 20 }.Order(), computer.Children.Where(child => child.Nickname == "Little Star")
                .Select(child => computer.Services.Get<ProfileFiles>().Use(child, file => file.Progress.Status.Crowns)).Order());
        }
    }

    /// <summary>Their login was refused before all was sent. Another parent sees nothing of them, even of one who plays just then, and takes nothing away.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void ChildrenWaitForTheirOwnParentWithAllThatTheyHave(bool isPlaying)
    {
        using var home = new FamilyComputer(fixture.Services);
        home.LogIn("Eva Lind");
        home.LetPlay(mia.Id);
        Switches.Trouble = Trouble.Down;
        home.Earn(7);
        home.Services.Get<KeptLogin>().Data.Token.RefreshToken = "of an older password";
        home.EndToken();
        home.Restart(fixture.Mend);
        home.WaitForScene("IslandsOverview");
        Assert.Equal((3, 7), (home.Children.Count, CrownsOf(home, mia)));

        if (isPlaying)
        {
            home.Game.Load("WhoPlays");
            home.LetPlay(mia.Id);
        }
        home.Tap(isPlaying ? "parents" : "settings");
        home.PassGate();
        home.Visitor.Name = "Anna Home";
        home.Tap("new-account");
        home.WaitFor("log out");
        Assert.DoesNotContain(home.Children, child => child.Account == Parent);
        home.Tap("log out");
        home.Visitor.Name = "Eva Lind";
        home.Tap("logout");
        if (isPlaying)
        {
            home.Tap("login");
            home.Await(() => home.Children.Count == 3, "the children");
        }
        else
        {
            home.WaitForScene("FamilyIntro");
            home.LogIn("Eva Lind");
        }
        Assert.Equal((3, 7), (home.Children.Count, CrownsOf(home, mia)));
    }

    [Fact]
    public void WhoIsAddedOnAnotherComputerCanBeChosenHereWithoutANewStart()
    {
        using var home = new FamilyComputer(fixture.Services);
        home.LogIn("Eva Lind");
        home.Game.Load("Title");
        fixture.Services.Town.Change(all =>
        {
            all.Children.Add(new Child { Id = "kai", Parent = Parent, Nickname = "Kai" });
            return true;
        });
        home.Tap("parents");
        home.PassGate();
        home.WaitFor("child kai");
    }

    [Fact]
    public void TheSettingsCallSafeOnlyWhatTheAccountHas()
    {
        using var home = new FamilyComputer(fixture.Services);
        home.LogIn("Eva Lind");
        home.LetPlay(mia.Id);
        Switches.Trouble = Trouble.Down;
        home.Earn(9);
        home.OpenSettings();
        home.Await(() => Says(home, "account-unsent"), "the truth");
        home.Game.Wait(1);
        home.Game.Save("settings-13-unsent");
        Assert.False(Says(home, "account-safe"));
        fixture.Mend();
        // The parent touches nothing.
        home.Await(() => Says(home, "account-safe"), "good news");
        Assert.False(Says(home, "account-unsent"));
    }

    /// <summary>The account does not tell who its children are, so nobody has asked for them since the start.</summary>
    [Fact]
    public void TheSettingsSayHowSafeItIsAfterAStartWithoutAnswers()
    {
        using var home = new FamilyComputer(fixture.Services);
        home.LogIn("Eva Lind");
        home.LetPlay(mia.Id);
        home.Restart(() => Switches.Trouble = Trouble.Down);
        home.WaitForScene("IslandsOverview");
        home.Game.Load("Title");
        home.OpenSettings();
        home.Await(() => Says(home, "account-safe"), "what the storage has had before");
    }

    /// <summary>The account names nobody for a while. Nothing is known of crowns then, and a child who is made meanwhile stands in for the one who played.</summary>
    [Fact]
    public void WhoPlayedPlaysOnWhenTheAccountHasForgottenItsChildrenForAMinute()
    {
        using var home = OpenSettingsWithoutAnybody();
        home.Game.Wait(0.5);
        Assert.False(Says(home, "account-safe"));
        home.Game.Save("settings-13-nobody");
        home.Tap("back");
        home.WaitForScene("Title");
        Assert.Equal("Little Star", home.Children.Single().Nickname);
        fixture.Mend();
        home.OpenSettings();
        home.Await(() => home.Children.Count > 3, "all");
        home.Tap("back");
        home.WaitForScene("Title");
        Assert.Equal((3, oskar.Id), (home.Children.Count, home.Children.Current!.Id));
    }

    /// <summary>Nobody can say then that all their crowns wait in the account.</summary>
    [Fact]
    public void WhoLogsOutWhenTheAccountHasForgottenItsChildrenIsToldAndCanTryAgain()
    {
        using var home = OpenSettingsWithoutAnybody();
        foreach (var answer in new[] { "log out", "logout" }) home.Tap(answer);
        home.WaitFor("Pebblecap.TryAgain");
        fixture.Mend();
        home.Tap("Pebblecap.TryAgain");
        home.Await(() => !home.Login.LoggedIn, "a farewell");
        Assert.Empty(home.Services.Get<LeftChildren>().All);
    }

    /// <summary>Once the account has the child, nobody waits for what is kept of it elsewhere.</summary>
    [Fact]
    public void AChildIsAddedThoughTheStorageIsSlow()
    {
        using var home = new FamilyComputer(fixture.Services);
        home.LogIn("Eva Lind");
        home.Tap("new child");
        home.Introduce("Tim");
        (Switches.Trouble, Switches.Only) = (Trouble.Slow, "/family/v2/storage");
        home.Tap("turkey");
        home.Await(() => home.Services.Get<Screens>().Open.Count == 0, "the lawn");
        Assert.Equal(Safety.OnItsWay, home.Services.Get<ChildrenSafety>().Of(home.Children.Single(child => child.Nickname == "Tim")));
    }

    /// <summary>The account has the child already, of whom it was told only the name, but nobody has heard of it.</summary>
    [Fact]
    public void AfterALostAnswerNobodyIsAddedTwice()
    {
        using var home = new FamilyComputer(fixture.Services);
        home.LogIn("Eva Lind");
        home.Tap("new child");
        home.Introduce("Tim");
        Switches.Trouble = Trouble.Down;
        home.Tap("turkey");
        home.WaitFor("Pebblecap.Ok");
        Move([mia, oskar, liv, new() { Id = "child-tim", Parent = Parent, Nickname = "Tim" }]);
        fixture.Mend();
        home.Tap("Pebblecap.Ok");
        home.Tap("turkey");
        home.Await(() => home.Services.Get<Screens>().Open.Count == 0, "the lawn");
        Assert.Equal("Tim turkey 6", Assert.Single(Describe(home), child => child.StartsWith("Tim", StringComparison.Ordinal)));
        Assert.Equal(4, fixture.Services.Town.Ask(all => all.Children.Count));
    }

    /// <summary>The service takes in whoever had an account without a name. Whoever had none goes on alone until there is room.</summary>
    [Theory]
    [InlineData(Trouble.None, 11)]
    [InlineData(Trouble.Down, 10)]
    public void AFullAccountComesToAComputerWhereSomebodyHasPlayed(Trouble trouble, int count)
    {
        using var home = BringFullAccountToWhoeverPlayed(trouble);
        Assert.Equal(11, home.Children.Count);
        Assert.Equal(count, fixture.Services.Town.Ask(all => all.Children.Count(child => child.Parent == Parent)));
    }

    /// <summary>The server says on the way out that the login is worth nothing any more. Whoever has no account stays, with all crowns.</summary>
    [Fact]
    public void WhoeverLivesHereAloneStaysWhenAFamilyLeavesWhoseLoginHasEnded()
    {
        using var home = BringFullAccountToWhoeverPlayed(Trouble.Down);
        home.Services.Get<KeptLogin>().Data.Token.RefreshToken = "refused";
        home.EndToken();
        home.Tap("log out");
        home.Tap("logout");
        home.Tap("Pebblecap.TryAgain");
        home.Tap("Pebblecap.Login.LogoutAnyways");
        home.WaitForScene("Title");
        Assert.Equal("Little Star", Assert.Single(home.Children).Nickname);
        Assert.Equal(2, home.Progress.Status.Crowns);
    }

    [Fact]
    public void WhereNoPageOpensAParentHearsWhereItIs()
    {
        using var home = new FamilyComputer(fixture.Services);
        home.LogIn("Eva Lind");
        home.Game.Game.Browser.Opener = _ => false;
        home.Tap("delete account");
        home.WaitFor("Pebblecap.Ok");
        Assert.Contains(home.Game.Game.Scenes.All<Label>(), label => label.Text == home.Services.Get<BackendSettings>().Addresses.Pages.DeleteAccount);
        home.Game.Save("family-no-page");
        home.Tap("Pebblecap.Ok");
        home.Tap("log out");
        home.WaitFor("cancel");
        home.Game.Save("family-log-out");
    }

    /// <summary>Nobody must ever play in the world of somebody else, least of all when that is broken.</summary>
    [Fact]
    public void WhoeverDoesNotGetIntoTheGameMakesRoomForTheNext()
    {
        using var home = new FamilyComputer(fixture.Services);
        home.LogIn("Eva Lind");
        var gate = new Gate();
        home.Game.Do(() => home.Services.Bind(gate).As<Scenes.ISceneGate>());
        home.Tap($"child {mia.Id}");
        home.Await(() => gate.IsOpen, "the gate");
        home.LetPlay(oskar.Id);
        Assert.Equal("Oskar", home.Services.Get<CurrentProfile>().Profile.Nickname);

        // Also at a start, where nobody has touched anything yet.
        home.Arguments = ["pawnhollow://play?referrerApp=com.letterbrook.game"];
        home.Restart();
        home.Game.Do(() => home.Services.Bind(gate = new Gate()).As<Scenes.ISceneGate>());
        home.Await(() => gate.IsOpen, "the gate");
        home.WaitForBloom();
        home.Tap("play");
        home.WaitForScene("OpeningFilm", "BeachChapter");
    }

    [Theory]
    [InlineData(1280, 720)]
    [InlineData(960, 720)]
    [InlineData(720, 1280)]
    public void AParentLogsInAndOutInTheSettings(int width, int height)
    {
        using var home = new FamilyComputer(fixture.Services, shape: new SkiaSharp.SKSizeI(width, height));
        home.PlayADay(crowns: 2);
        home.OpenSettings();
        home.WaitFor("new-account");
        home.Game.Wait(1.5);
        home.Game.Save($"settings-13-nameless-{width}");
        home.Visitor.Name = "Eva Lind";
        home.Tap("login");
        home.WaitFor("log out");
        home.Game.Wait(1.5);
        home.Game.Save($"settings-13-real-{width}");
        Assert.Equal(4, home.Children.Count);
        home.Tap("help");
        home.Game.UntilOutside(() => home.Visitor.Page.Contains("Help"));
        home.Tap("my-kids");
        home.Tap($"child {mia.Id}");
        home.Game.Wait(1.5);
        home.Game.Save($"settings-15-real-{width}");
        home.Tap("account");
        home.Tap("log out");
        home.Tap("logout");
        home.WaitForScene("FamilyIntro");
        home.WaitForBloom();
        Assert.Empty(home.Children);
        Assert.Equal(4, fixture.Services.Town.Ask(all => all.Children.Count));
    }

    /// <summary>Somebody has played a day in that trouble, before a parent of ten children signs in.</summary>
    private FamilyComputer BringFullAccountToWhoeverPlayed(Trouble trouble)
    {
        Switches.Trouble = trouble;
        Move(Enumerable.Range(0, 10).Select(number => Make($"Child {number}", "sheep")));
        var home = new FamilyComputer(fixture.Services);
        home.PlayADay(crowns: 2);
        home.OpenSettings();
        fixture.Mend();
        home.Visitor.Name = "Eva Lind";
        home.Tap("login");
        home.WaitFor("log out");
        return home;
    }

    private static void LogInFromTitle(FamilyComputer computer)
    {
        computer.Tap("parents");
        computer.PassGate();
        computer.Visitor.Name = "Eva Lind";
        computer.Tap("login");
    }

    /// <summary>Oskar has played, and then his account names none of its children.</summary>
    private FamilyComputer OpenSettingsWithoutAnybody()
    {
        var home = new FamilyComputer(fixture.Services);
        home.LogIn("Eva Lind");
        home.LetPlay(oskar.Id);
        Switches.ForgetsChildren = true;
        home.OpenSettings();
        home.Await(() => home.Children.Count == 0, "nobody");
        return home;
    }

    private static bool Says(FamilyComputer computer, string key)
    {
        var text = computer.Services.Get<Localisation.Texts>().Get(key);
        return computer.Game.Game.Scenes.All<Label>().Any(label => label.Text == text);
    }

    private static int CrownsOf(FamilyComputer computer, Child child) =>
        computer.Services.Get<ProfileFiles>().Use(computer.Children.Get(child.Id)!, file => file.Progress.Status.Crowns);

    private void Move(IEnumerable<Child> children) => fixture.Services.Town.Change(all =>
    {
        all.Children.Clear();
        all.Children.AddRange(children);
        return true;
    });

    private static Child Make(string name, string face) =>
        new() { Id = $"child-{Guid.NewGuid():N}", Parent = Parent, Nickname = name, Face = face, Birthday = [2018, 4, 9] };

    private static string[] Describe(FamilyComputer computer) =>
        [.. computer.Children.Select(child => $"{child.Nickname} {child.Family.EmoteId} {child.AgeOn(computer.Game.Calendar.Today)}").Order()];
}
