using Pawnhollow.Backend;
using Pawnhollow.Engine;
using Pawnhollow.Family;
using Pawnhollow.Framework;
using Pawnhollow.LocalServices;
using Pawnhollow.Sync;

namespace Pawnhollow.Tests;

/// <summary>What a parent has asked for is kept until it is done, or told, whether he waits for it or not.</summary>
public sealed class WishTests(ServicesFixture fixture) : IClassFixture<ServicesFixture>, IDisposable
{
    private readonly FamilyComputer home = new(fixture.Services);
    private TaskCompletionSource silence = new();

    private Switches Switches => fixture.Services.Switches;

    public void Dispose()
    {
        home.Dispose();
        fixture.Mend();
        fixture.Services.Town.BeginAnew();
    }

    /// <summary>The service keeps silent, and the parent closes the window: at once, or after a while.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void WhoWasDeletedDoesNotComeBack(bool isInHurry)
    {
        home.LogIn("Eva Lind");
        var child = home.Children.Last();
        home.Earn(child, 5);
        Leave("/families", () => home.Game.Do(() => _ = home.Services.Get<ChildQuestions>().Delete(child)), "delete-profile", isInHurry);
        home.Restart(() => Break(Trouble.Down));
        Start();
        Assert.Null(home.Children.Get(child.Id));
        home.Restart(Mend);
        Start();
        home.Await(() => !NamesOf("parent-eva").Contains(child.Nickname), "a farewell");
        Assert.Null(home.Children.Get(child.Id));
        Assert.Empty(Directory.GetFiles(home.Game.Folder, $"*{child.Id}*", SearchOption.AllDirectories));
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void AReportOfAProblemArrivesTheNextDay(bool isInHurry)
    {
        var before = Reports().Length;
        home.LogIn("Eva Lind");
        Leave("/diagnostics", () => home.Game.Do(() => _ = home.Services.Get<ProblemReport>().Send("It is stuck")), "ok", isInHurry);
        home.Restart(() => Break(Trouble.Down));
        Start();
        Assert.Equal(before, Reports().Length);
        home.Restart(Mend);
        Start();
        home.Await(() => Reports().Length > before, "a report");
        Assert.StartsWith("message: It is stuck\nuserId: parent-eva\n", Assert.Single(Reports()[before..]));

        string[] Reports() =>
            [.. fixture.Services.Received.Messages.Where(one => one.Service == "Diagnostics").Select(one => one.Text.ReplaceLineEndings("\n"))];
    }

    /// <summary>The game still asks what the child has elsewhere when the window closes.</summary>
    [Fact]
    public void WhoBeginsAnewFindsNothingOfBefore()
    {
        home.LogIn("Eva Lind");
        var child = home.Children.Last();
        home.Earn(child, 5);
        Leave("/family", () => home.Game.Do(() => _ = home.Services.Get<ChildQuestions>().BeginAnew(child)), "reset-progress", isInHurry: true);
        home.Restart(Mend);
        Start();
        Assert.Equal(0, home.Services.Get<ProfileFiles>().Use(home.Children.Get(child.Id)!, file => file.Progress.Status.Crowns));
    }

    [Theory]
    [InlineData(Trouble.Down)]
    [InlineData(Trouble.Forbidden)]
    public void WhoWasAddedComesWithNameAgeAndFace(Trouble ofTheNight)
    {
        home.LogIn("Eva Lind");
        var before = NamesOf("parent-eva").Length;
        AddTim();
        home.Game.Wait(1);
        home.Game.Save("wish-on-the-way");
        home.Restart(() => Break(ofTheNight));
        Start();
        home.Game.Load("WhoPlays");
        home.Game.Wait(1);
        home.Game.Save("wish-after-a-night");
        Assert.Contains(home.Game.Game.Scenes.All<Label>(), label => label.Text == "Tim…");
        home.Restart(Mend);
        Start();
        home.Await(() => home.Children.Any(one => one.Nickname == "Tim"), "Tim");
        var tim = home.Children.Single(one => one.Nickname == "Tim");
        home.Await(() => fixture.Services.Town.Ask(all => all.Children.Find(one => one.Id == tim.Id)?.Face) == "turkey", "his face");
        Assert.Equal((7, before + 1), (tim.AgeOn(home.Game.Game.Calendar.Today), NamesOf("parent-eva").Length));
    }

    /// <summary>His parent looks at "Tim…" meanwhile.</summary>
    [Fact]
    public void WhoIsSeenOnTheWayComesWhenTheLineIsBack()
    {
        home.LogIn("Eva Lind");
        AddTim();
        Break(Trouble.Down);
        home.Game.Wait(3);
        Mend();
        home.Await(() => home.Children.Any(one => one.Nickname == "Tim"), "Tim");
    }

    /// <summary>The list of the account has him before the answer is here. His parent may give him another face then.</summary>
    [Theory]
    [InlineData("turkey")]
    [InlineData("panda")]
    public void WhoIsSeenBeforeTheAnswerKeepsAgeAndFace(string face)
    {
        home.LogIn("Eva Lind");
        AddTim(isDone: true);
        home.Game.Play(() => home.Services.Get<ChildErrands>().SynchronizeAll());
        var tim = home.Children.Single(one => one.Nickname == "Tim");
        if (face != "turkey") home.Game.Do(() => home.Services.Get<ProfileCare>().SetAvatar(tim, face));
        Mend();
        home.Await(() => tim.AgeOn(home.Game.Game.Calendar.Today) == 7, "his age");
        home.Await(() => fixture.Services.Town.Ask(all => all.Children.Find(one => one.Nickname == "Tim")?.Face) == face, "his face");
        Assert.Equal(face, tim.Family.EmoteId);
    }

    /// <summary>The window is closed before anybody has asked the account for the second child.</summary>
    [Fact]
    public void WhoWaitsForAnotherOneComesAsWell()
    {
        home.LogIn("Eva Lind");
        AddTim();
        home.Tap("new child");
        home.Introduce("Anna");
        home.Tap("turkey");
        home.Restart(Mend);
        Start();
        home.Await(() => new[] { "Tim", "Anna" }.All(NamesOf("parent-eva").Contains), "both");
    }

    /// <summary>The answer was lost, and he has begun to play on another computer.</summary>
    [Fact]
    public void WhoHasPlayedElsewhereIsNotAddedTwice()
    {
        var tim = AddTimWhoPlaysElsewhere();
        home.Restart();
        Start();
        home.Await(() => home.Children.Contains(tim) && home.Services.Get<ExpectedChildren>().All.Count == 0, "Tim");
        Assert.Single(NamesOf("parent-eva"), "Tim");
    }

    /// <summary>His parent has changed his mind, and for a minute no storage tells that he has found crowns. With him they would be gone for ever.</summary>
    [Fact]
    public void WhoHasPlayedElsewhereStays()
    {
        var tim = AddTimWhoPlaysElsewhere();
        var expected = home.Services.Get<ExpectedChildren>();
        Break(Trouble.ServerError, "/family/v2/storage");
        home.Game.Do(() => expected.Forget(expected.All.Single()));
        Assert.Throws<UnsentException>(() => home.Game.Play(() => expected.SendNow(default)));
        home.Restart(Mend);
        Start();
        home.Game.Play(() => home.Services.Get<ExpectedChildren>().SendNow(default));
        Assert.Single(NamesOf("parent-eva"), "Tim");
        Assert.Equal(5, home.Services.Get<ProfileFiles>().Use(home.Children.Get(tim.Id)!, file => file.Progress.Status.Crowns));
    }

    /// <summary>The answer was lost, and the list had brought him before. His parent has seen that his name was misspelt.</summary>
    [Fact]
    public void WhoHasGotAnotherNameIsNotAddedTwice()
    {
        home.LogIn("Eva Lind");
        AddTim(isDone: true);
        home.Game.Play(() => home.Services.Get<ChildErrands>().SynchronizeAll());
        home.Game.Do(() => _ = home.Services.Get<ChildQuestions>().Change(home.Children.Single(one => one.Nickname == "Tim")));
        Write("Timo");
        home.Tap("save");
        home.Restart(() => Break(Trouble.Down));
        Start();
        Mend();
        home.Game.Play(() => home.Services.Get<ExpectedChildren>().SendNow(default));
        Assert.Equal(["Timo"], home.Children.Select(child => child.Nickname).Where(name => name.StartsWith("Tim", StringComparison.Ordinal)));
    }

    /// <summary>Another child of this name would be taken for him.</summary>
    [Fact]
    public void NobodyIsCalledLikeWhoIsOnTheWay()
    {
        home.LogIn("Eva Lind");
        AddTim();
        home.Game.Do(() => _ = home.Services.Get<ChildQuestions>().Change(home.Children.First()));
        Write("Tim");
        home.Game.Wait(0.5);
        Assert.True(home.Game.Game.Scenes.All<Button>().Single(button => button.Thing.Name == "save").Locked);
    }

    /// <summary>The answer was lost, and then the account knows no child for a minute: he may be one of them.</summary>
    [Fact]
    public void WhoIsForgottenForAMomentIsNotAddedTwice()
    {
        home.LogIn("Eva Lind");
        AddTim(isDone: true);
        home.Restart(() => Break(Trouble.Down));
        Start();
        Mend();
        Switches.ForgetsChildren = true;
        Assert.Throws<UnsentException>(() => home.Game.Play(() => home.Services.Get<ExpectedChildren>().SendNow(default)));
        Mend();
        home.Game.Play(() => home.Services.Get<ExpectedChildren>().SendNow(default));
        Assert.Single(NamesOf("parent-eva"), "Tim");
        Assert.Single(home.Children, child => child.Nickname == "Tim");
    }

    /// <summary>Nobody may sign in here again for months.</summary>
    [Fact]
    public void WhoLogsOutLeavesNothingUndone()
    {
        home.LogIn("Eva Lind");
        var child = home.Children.Last();
        Leave("/families", () => home.Game.Do(() => _ = home.Services.Get<ChildQuestions>().Delete(child)), "delete-profile");
        Break(Trouble.ServerError, "/families");
        home.Await(() => home.Game.Lines.Any(line => line.Message.Contains("waits in deletedChildren")), "a failure");
        Mend();
        AddTim();
        Break(Trouble.ServerError, "/families");
        home.Await(() => home.Game.Lines.Any(line => line.Message.Contains("waits in expectedChildren")), "another one");
        Mend();
        home.Game.Do(() => _ = home.Services.Get<LogoutMenu>().Open());
        home.Tap("logout");
        home.Await(() => !home.Login.LoggedIn, "a farewell");
        Assert.Contains("Tim", NamesOf("parent-eva"));
        Assert.DoesNotContain(child.Nickname, NamesOf("parent-eva"));
    }

    /// <summary>Only the list of children fails. A parent hears that something waits, and may go all the same: it is done at the next login here.</summary>
    [Fact]
    public void WhoLogsOutHearsWhatIsUndone()
    {
        home.LogIn("Eva Lind");
        AddTim();
        Break(Trouble.ServerError, "/families");
        home.Await(() => home.Game.Lines.Any(line => line.Message.Contains("waits in expectedChildren")), "a failure");
        home.Game.Do(() => _ = home.Services.Get<LogoutMenu>().Open());
        foreach (var answer in new[] { "logout", "Pebblecap.TryAgain" }) home.Tap(answer);
        home.Await(() => home.Game.Game.Scenes.All<Label>().Any(label => label.Text == "Not everything is safe yet"), "the truth");
        home.Tap("Pebblecap.Login.LogoutAnyways");
        home.Await(() => !home.Login.LoggedIn, "a farewell");
        home.Restart(Mend);
        home.LogIn("Eva Lind");
        home.Await(() => home.Children.Any(one => one.Nickname == "Tim"), "Tim");
    }

    /// <summary>The account knows no child for a minute, so it can't say that this one is gone.</summary>
    [Fact]
    public void WhoIsNotDeletedStays()
    {
        home.LogIn("Eva Lind");
        var child = home.Children.Last();
        Switches.ForgetsChildren = true;
        home.Game.Do(() => _ = home.Services.Get<ChildQuestions>().Delete(child));
        home.Tap("delete-profile");
        home.WaitFor("Pebblecap.Ok");
        Assert.Contains(child, home.Children);
    }

    /// <summary>The same, when the others have been put aside for that before the account is asked again.</summary>
    [Fact]
    public void WhoseWishWasNotTakenIsDeletedLater()
    {
        home.LogIn("Eva Lind");
        var child = home.Children.Last();
        Leave("/families", () => home.Game.Do(() => _ = home.Services.Get<ChildQuestions>().Delete(child)), "delete-profile");
        home.Restart(() => Break(Trouble.Down));
        Start();
        Mend();
        Switches.ForgetsChildren = true;
        foreach (var other in home.Children.ToArray()) home.Game.Do(() => home.Services.Get<LeftChildren>().SendAway(other));
        Assert.Throws<UnsentException>(() => home.Game.Play(() => home.Services.Get<DeletedChildren>().SendNow(default)));
        Mend();
        home.Game.Play(() => home.Services.Get<ChildErrands>().SynchronizeAll());
        home.Await(() => !NamesOf("parent-eva").Contains(child.Nickname), "a farewell");
        Assert.DoesNotContain(child, home.Children);
    }

    /// <summary>Also when the account has taken the child in, and only its answer is missing. Nobody sees two of him.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void AParentMayChangeHisMindAboutWhoIsOnTheWay(bool isDone)
    {
        home.LogIn("Eva Lind");
        AddTim(isDone);
        if (!isDone) Break(Trouble.ServerError);
        home.Game.Load("Title");
        home.OpenSettings();
        home.Tap("my-kids");
        home.Await(() => home.Services.Get<ExpectedChildren>().All.Count == (isDone ? 0 : 1), "one Tim");
        home.Game.Wait(1);
        home.Game.Save("wish-settings");
        // The list has brought him, so he is deleted as any other.
        home.Tap(isDone ? "child " + home.Children.Single(one => one.Nickname == "Tim").Id : "child expected Tim");
        if (isDone) home.Tap("delete-child");
        home.Tap("delete-profile");
        home.Restart(Mend);
        Start();
        home.Game.Wait(2);
        home.Await(() => !NamesOf("parent-eva").Contains("Tim"), "no Tim");
        Assert.DoesNotContain(home.Children, one => one.Nickname == "Tim");
    }

    /// <summary>The server has ended the login. The parent hears what he can do before he is asked anything.</summary>
    [Fact]
    public void WhoseAccountIsNotHereIsNotDeleted()
    {
        home.LogIn("Eva Lind");
        home.Game.Play(() => home.Login.Logout());
        home.Game.Do(() => _ = home.Services.Get<ChildQuestions>().Delete(home.Children.First()));
        home.WaitFor("Pebblecap.Ok");
        Assert.Contains(home.Game.Game.Scenes.All<Label>(), label => label.Text == "Only its own account can delete this profile. Please log in first.");
        home.Tap("Pebblecap.Ok");
        home.Game.Load("Title");
        home.OpenSettings();
        home.Await(() => home.Game.Game.Scenes.All<Label>().Any(label => label.Text == "Please log in again"), "the truth about the account");
    }

    /// <summary>The account says no when nobody waits any more. Who could not be deleted is there again.</summary>
    [Theory]
    [InlineData(409)]
    [InlineData(422)]
    public void TheNextGrownUpHearsWhatTheAccountHasRefused(int status)
    {
        const string Emil = """{"id":"child-emil","nickname":"Emil"}""";
        using var account = new TestServer
        {
            Answer = request => request.Method != "GET" ? (status, """{"error":"This is not allowed here."}""")
                : (200, request.Path.EndsWith("child-emil") ? Emil : $$"""{"profiles":[{{(request.Path.Contains("parent-eva") ? Emil : "")}}]}"""),
        };
        var addresses = new ServiceAddresses { Family = fixture.Services.Addresses.Family with { Children = account.Address + "families" } };
        using var computer = new FamilyComputer(pages: addresses);
        computer.LogIn("Eva Lind");
        Wish(attempt => computer.Services.Get<ExpectedChildren>().Add(new ChildWish("Tim", 6, "turkey"), attempt));
        computer.Await(() => computer.Services.Get<ExpectedChildren>().All.Count == 0, "a refusal");
        Wish(attempt => computer.Services.Get<ProfileCare>().Delete(computer.Children.Single(), attempt));
        Assert.Empty(computer.Children);
        computer.Await(() => computer.Children.Count == 1, "Emil");
        computer.Game.Load("Title");
        computer.OpenSettings();
        Expect("Tim could not be added.", "The profile of Emil could not be deleted.");
        computer.Tap("my-kids");
        // He is still there when it happens again.
        Wish(attempt => computer.Services.Get<ExpectedChildren>().Add(new ChildWish("Tom", 6, "turkey"), attempt));
        Expect("Tom could not be added.");

        void Expect(params string[] news)
        {
            foreach (var one in news) computer.Await(() => computer.Game.Game.Scenes.All<Label>().Any(label => label.Text == one), one);
            computer.Tap("Pebblecap.Ok");
        }

        void Wish(Func<Attempt, Task> work) => computer.Game.Do(() => computer.Services.Get<Screens>().Begin(work).GiveUp());
    }

    /// <summary>The child has the name again that the account knows, and all else that was changed arrives.</summary>
    [Fact]
    public void TheNextGrownUpHearsOfANameThatTheAccountHasRefused()
    {
        var emil = """{"id":"child-emil","nickname":"Emil"}""";
        using var account = new TestServer
        {
            Answer = request =>
            {
                if (request.Text.Contains("Rascal")) return (422, """{"error":"This is not allowed here."}""");
                if (request.Method == "PUT") emil = $$"""{"id":"child-emil",{{request.Text.Trim()[1..]}}""";
                return (200, request.Path.EndsWith("child-emil") ? emil : $$"""{"profiles":[{{(request.Path.Contains("parent-eva") ? emil : "")}}]}""");
            },
        };
        var addresses = new ServiceAddresses { Family = fixture.Services.Addresses.Family with { Children = account.Address + "families" } };
        using var computer = new FamilyComputer(pages: addresses);
        computer.LogIn("Eva Lind");
        var child = computer.Children.Single();
        computer.Game.Play(() => computer.Services.Get<ProfileCare>().Change(child, new ChildWish("Rascal", 7, "")));
        Assert.Equal("Emil", child.Nickname);
        Assert.Contains("birthday", emil);
        computer.Game.Load("Title");
        computer.OpenSettings();
        const string News = "This name was not accepted: Rascal";
        computer.Await(() => computer.Game.Game.Scenes.All<Label>().Any(label => label.Text == News), News);
    }

    /// <summary>"Who is playing?" looks as if all were well.</summary>
    [Fact]
    public void TheNextGrownUpHearsThatALoginHasNotWorked()
    {
        home.PlayADay();
        home.Visitor.Name = "Eva Lind";
        Leave("/migrate", () => home.Game.Do(() => _ = home.Services.Get<LoginMenu>().Open(AuthenticationChoice.Login)));
        Break(Trouble.ServerError, "/migrate");
        home.Await(() => !home.Login.LoggingIn, "the end of the login");
        home.OpenSettings();
        home.WaitFor("Pebblecap.Ok");
        home.Game.Wait(1);
        home.Game.Save("wish-late-news");
        Assert.Contains(home.Game.Game.Scenes.All<Label>(), label => label.Text == "The last login did not work.");
        home.Tap("Pebblecap.Ok");
        home.Tap("back");
        home.OpenSettings();
        home.WaitFor("my-kids");
    }

    [Fact]
    public void NobodyHearsOfALoginThatHasWorkedSince()
    {
        home.PlayADay();
        home.Visitor.Name = "Eva Lind";
        Leave("/migrate", LogIn);
        Break(Trouble.ServerError, "/migrate");
        home.Await(() => !home.Login.LoggingIn, "the end of the login");
        Mend();
        LogIn();
        home.Await(() => home.Login.CurrentUserId == "parent-eva", "a login");
        home.OpenSettings();
        home.Tap("my-kids");

        void LogIn() => home.Game.Do(() => _ = home.Services.Get<LoginMenu>().Open(AuthenticationChoice.Login));
    }

    /// <summary>The first start had no answer, so there is no account yet.</summary>
    [Fact]
    public void ASecondChildComesAfterAStartWithoutAnswers()
    {
        home.Restart(() => Break(Trouble.Down));
        home.PlayADay();
        home.OpenSettings();
        home.Tap("my-kids");
        home.Tap("new child");
        home.WaitFor("Pebblecap.Ok");
        home.Game.Save("wish-no-internet");
        Assert.Contains(home.Game.Game.Scenes.All<Label>(), label => label.Text == "No internet");
        home.Tap("Pebblecap.Ok");
        Mend();
        home.Tap("new child");
        home.Introduce("Tim");
        home.Tap("turkey");
        home.Await(() => home.Children.Any(one => one.Nickname == "Tim" && one.Account.Length > 0), "Tim");
    }

    /// <summary>He is seven, and his parent does not wait for him.</summary>
    private void AddTim(bool isDone = false)
    {
        home.Tap("new child");
        home.Introduce("Tim", isSeven: true);
        Leave("/families", () => home.Tap("turkey"), isDone: isDone);
    }

    /// <summary>This computer has not heard that the account has him.</summary>
    private IProfile AddTimWhoPlaysElsewhere()
    {
        home.LogIn("Eva Lind");
        AddTim(isDone: true);
        home.Restart(() => Break(Trouble.Down));
        Start();
        Mend();
        using var other = new FamilyComputer(fixture.Services);
        other.LogIn("Eva Lind");
        var tim = other.Children.Single(one => one.Nickname == "Tim");
        other.Earn(tim, 5);
        other.Game.Play(() => other.Services.Get<ChildErrands>().Synchronize(tim));
        return tim;
    }

    private void Write(string name)
    {
        home.WaitFor("save");
        home.Game.Wait(0.7);
        home.Game.Game.Input.Type(name);
    }

    private string[] NamesOf(string parent) =>
        fixture.Services.Town.Ask(all => all.Children.Where(child => child.Parent == parent).Select(child => child.Nickname).ToArray());

    private void Start() => home.WaitForScene("IslandsOverview", "Title");

    private void Mend() => Break(Trouble.None);

    /// <summary>Whoever still waits gets that for an answer, too.</summary>
    private void Break(Trouble trouble, string only = "")
    {
        fixture.Mend();
        (Switches.Trouble, Switches.Only) = (trouble, only);
        silence.TrySetResult();
    }

    /// <summary>A parent begins something, and does not wait for a service that keeps silent.</summary>
    private void Leave(string silent, Action begin, string? yes = null, bool isInHurry = false, bool isDone = false)
    {
        silence = new TaskCompletionSource(TaskCreationOptions.RunContinuationsAsynchronously);
        if (isDone) Switches.Silence = silence.Task;
        else Switches.Gate = silence.Task;
        Switches.Only = silent;
        begin();
        if (yes is not null) home.Tap(yes);
        home.Await(() => Switches.Waiting > 0, "a silent service");
        if (isInHurry) return;
        home.Game.Wait(5.6);
        Assert.Contains(home.Game.Game.Scenes.All<Button>(), button => button.Text == "Don’t wait");
        home.Game.Press(Key.Escape);
        home.Game.Wait(1);
    }
}
