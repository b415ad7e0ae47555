using Pawnhollow.Backend;
using Pawnhollow.Family;
using Pawnhollow.Localisation;
using Pawnhollow.LocalServices;
using Pawnhollow.Sync;

namespace Pawnhollow.Tests;

/// <summary>
/// Requests of a parent, such as adding or deleting a child, stay pending until they are done or their failure is reported, even if the
/// parent does not wait.
/// </summary>
public sealed class PendingRequestTests(ServicesFixture fixture) : IClassFixture<ServicesFixture>, IDisposable
{
    private readonly FamilyTestDevice home = new(fixture.Services);
    private TaskCompletionSource silence = new();

    private FaultInjection FaultInjection => fixture.Services.FaultInjection;

    public void Dispose()
    {
        home.Dispose();
        fixture.Services.TestUserStore.Reset();
    }

    /// <summary>The service does not respond, and the parent closes the game, at once or after a while.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Settings_report_deletion_that_did_not_happen(bool isInHurry)
    {
        home.LogIn("Eva Lind");
        var child = home.Children.Last();
        home.Earn(child, 5);
        BeginAndStopWaiting("/families", () => home.Game.RunOnMainThread(() => _ = home.Services.Get<ProfileDialogs>().Delete(child)),
            "delete-profile", isInHurry);
        home.Restart(() => SetFault(FaultMode.ConnectionDropped));
        EndFaults();
        WaitForStart();
        Assert.Equal(5, CrownsOf(home.Children.Get(child.Id)!));
        home.Game.Load("Title");
        home.OpenSettings();
        var news = home.Services.Get<Texts>().Get("late-delete", child.Nickname);
        home.WaitUntil(() => home.Game.Game.Scenes.All<Label>().Any(label => label.Text == news), news);
    }

    /// <summary>The game is closed while it still requests the child's progress from the cloud.</summary>
    [Fact]
    public void Progress_reset_is_completed_after_restart()
    {
        home.LogIn("Eva Lind");
        var child = home.Children.Last();
        home.Earn(child, 5);
        BeginAndStopWaiting("/family", () => home.Game.RunOnMainThread(() => _ = home.Services.Get<ProfileDialogs>().ConfirmReset(child)), "reset-progress",
            isInHurry: true);
        home.Restart(EndFaults);
        WaitForStart();
        Assert.Equal(0, home.Services.Get<ProfileFiles>().Use(home.Children.Get(child.Id)!, file => file.Progress.Status.Crowns));
    }

    /// <summary>The service does not respond. Tim plays before his account has him.</summary>
    [Theory]
    [InlineData(FaultMode.ConnectionDropped)]
    [InlineData(FaultMode.Forbidden)]
    public void New_child_plays_before_account_answers(FaultMode faultMode)
    {
        home.LogIn("Eva Lind");
        var before = NamesOf("parent-eva").Length;
        AddTim();
        home.Restart(() => SetFault(faultMode));
        WaitForStart();
        var tim = home.Children.Single(one => one.Nickname == "Tim");
        home.Game.Load("WhoPlays");
        home.Game.Wait(1);
        home.Game.SavePicture("new-child-before-answer");
        home.SelectProfile(tim.Id);
        home.Earn(2);
        home.Restart(EndFaults);
        WaitForStart();
        home.WaitUntil(() => fixture.Services.TestUserStore.Read(all => all.Children.Find(one => one.Nickname == "Tim")?.Face) == "turkey", "his face");
        tim = home.Children.Single(one => one.Nickname == "Tim");
        Assert.Equal((7, 2, before + 1), (tim.AgeOn(home.Game.Game.Calendar.Today), CrownsOf(tim), NamesOf("parent-eva").Length));
    }

    /// <summary>The settings tell a parent that not everything is in the account, so they must also change that.</summary>
    [Fact]
    public void New_child_joins_account_while_settings_are_open()
    {
        home.LogIn("Eva Lind");
        AddTim();
        SetFault(FaultMode.ConnectionDropped);
        home.Game.Load("Title");
        home.OpenSettings();
        home.Game.Wait(3);
        EndFaults();
        home.WaitUntil(() => NamesOf("parent-eva").Contains("Tim"), "Tim");
    }

    /// <summary>
    /// The parent has forgotten the child after the login, and adds it later. In settings that were left open, a child may go on tapping.
    /// </summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Forgotten_child_joins_account_from_settings(bool isOnItsPage)
    {
        home.PlayFirstSession(crowns: 3);
        var child = home.Children.Single();
        home.BrowserDriver.Name = "Eva Lind";
        home.OpenSettings();
        home.Tap("login");
        home.ChooseChildren(all: false);
        home.TestTimeProvider.Advance(TimeSpan.FromMinutes(4));
        home.Tap(isOnItsPage ? "my-kids" : "account");
        home.TestTimeProvider.Advance(TimeSpan.FromMinutes(4));
        if (isOnItsPage)
        {
            home.Tap($"child {child.Id}");
            home.Tap("Account.Add");
            home.PassGate();
            home.Tap("Account.Add.Yes");
        }
        else
        {
            home.Tap("Account.AddChildren");
            home.PassGate();
            home.ChooseChildren();
        }
        home.WaitUntil(() => child.IsConfirmed && child.Account == "parent-eva", "the child in the account");
        Assert.Null(home.Game.Game.Input.Find(isOnItsPage ? "Account.Add" : "Account.AddChildren"));
        Assert.Equal(3, CrownsOf(child));
    }

    /// <summary>The server temporarily returns an empty list, so the game can't tell whether this child is deleted.</summary>
    [Fact]
    public void Deletion_fails_while_server_list_is_empty()
    {
        home.LogIn("Eva Lind");
        var child = home.Children.Last();
        FaultInjection.HidesChildren = true;
        home.Game.RunOnMainThread(() => _ = home.Services.Get<ProfileDialogs>().Delete(child));
        home.Tap("delete-profile");
        home.WaitFor("Pebblecap.Ok");
        Assert.Contains(child, home.Children);
    }

    /// <summary>Only a parent who is logged in can delete a child for good. Others take it off this computer.</summary>
    [Fact]
    public void Deletion_without_login_leaves_child_in_its_account()
    {
        home.LogIn("Eva Lind");
        var child = home.Children.Last();
        home.Earn(child, 5);
        home.Game.RunToEnd(() => home.Login.Logout());
        home.Game.RunOnMainThread(() => _ = home.Services.Get<ProfileDialogs>().Delete(child));
        home.WaitFor("ProfileDeletion.OnlyHere.Yes");
        home.Game.Wait(1);
        home.Game.SavePicture("delete-child-of-other-account");
        home.Tap("ProfileDeletion.OnlyHere.Yes");
        home.WaitUntil(() => !home.Children.Contains(child), "the end of the profile");
        Assert.Contains(child.Nickname, NamesOf("parent-eva"));
        home.Game.Load("Title");
        home.OpenSettings();
        home.WaitUntil(() => home.Game.Game.Scenes.All<Label>().Any(label => label.Text == "Nobody is logged in"), "the message");
    }

    /// <summary>The account refuses the names of new children, who play here all the same.</summary>
    [Theory]
    [InlineData(409)]
    [InlineData(422)]
    public void Settings_report_children_refused_by_account(int status)
    {
        const string Emil = """{"id":"child-emil","nickname":"Emil"}""";
        using var account = new TestServer
        {
            Answer = request => request.Path.EndsWith("child-emil") ? (200, Emil)
                : request.Method != "GET" ? (status, """{"error":"This is not allowed here."}""")
                : (200, $$"""{"profiles":[{{(request.Path.Contains("parent-eva") ? Emil : "")}}]}"""),
        };
        var addresses = new ServiceAddresses { Family = fixture.Services.Addresses.Family with { Children = account.Address + "families" } };
        using var device = new FamilyTestDevice(pages: addresses);
        device.LogIn("Eva Lind");
        Add("Tim");
        device.Game.Load("Title");
        device.OpenSettings();
        Expect("Tim");
        device.Tap("my-kids");
        // The parent is still in the settings when the next refusal arrives.
        Add("Tom");
        Expect("Tom");

        void Expect(string name)
        {
            var news = device.Services.Get<Texts>().Get("late-child", name);
            device.WaitUntil(() => device.Game.Game.Scenes.All<Label>().Any(label => label.Text == news), news);
            device.Tap("Pebblecap.Ok");
        }

        void Add(string name) => device.Game.RunOnMainThread(() => device.Services.Get<ProfileCreator>().Add(new ProfileInput(name, 6, "turkey")));
    }

    /// <summary>The child gets back the name that the account has. All other changes are sent.</summary>
    [Theory]
    [InlineData("parent-eva")]
    [InlineData("stub")]
    public void Settings_report_name_refused_by_account(string owner)
    {
        var emil = """{"id":"child-emil","nickname":"Emil"}""";
        using var account = new TestServer
        {
            Answer = request =>
            {
                if (request.Text.Contains("Rascal")) return (422, """{"error":"This is not allowed here."}""");
                if (request.Method == "PUT") emil = $$"""{"id":"child-emil",{{request.Text.Trim()[1..]}}""";
                return (200, request.Path.EndsWith("child-emil") ? emil : $$"""{"profiles":[{{(request.Path.Contains(owner) ? emil : "")}}]}""");
            },
        };
        var addresses = new ServiceAddresses { Family = fixture.Services.Addresses.Family with { Children = account.Address + "families" } };
        using var device = new FamilyTestDevice(pages: addresses);
        if (owner == "stub") device.WaitUntilLoaded();
        else device.LogIn("Eva Lind");
        var child = device.Children.Single();
        device.Game.RunToEnd(() => device.Services.Get<FamilyProfileEditor>().Change(child, new ProfileInput("Rascal", 7, "")));
        Assert.Equal("Emil", child.Nickname);
        Assert.Contains("birthday", emil);
        device.Game.Load("Title");
        device.OpenSettings();
        const string News = "This name was not accepted: Rascal";
        device.WaitUntil(() => device.Game.Game.Scenes.All<Label>().Any(label => label.Text == News), News);
    }

    /// <summary>The first start was offline, so there is no account yet.</summary>
    [Fact]
    public void Second_child_can_be_added_after_offline_start()
    {
        home.HasNoNetwork = true;
        home.Restart(() => SetFault(FaultMode.ConnectionDropped));
        home.PlayFirstSession();
        home.OpenSettings();
        home.Tap("my-kids");
        home.Tap("new child");
        home.EnterNameAndAge("Tim");
        home.Tap("turkey");
        home.WaitFor("Pebblecap.Ok");
        home.Game.Wait(1);
        home.Game.SavePicture("wish-no-internet");
        Assert.Contains(home.Game.Game.Scenes.All<Label>(), label => label.Text == "No internet");
        home.HasNoNetwork = false;
        home.Restart(EndFaults);
        home.WaitUntil(() => home.Children.Any(one => one.Nickname == "Tim" && one.IsConfirmed), "Tim");
    }

    /// <summary>Adds Tim, aged seven, while the account does not respond. He plays at once, and leaves again.</summary>
    private void AddTim()
    {
        home.Tap("new child");
        home.EnterNameAndAge("Tim", isSeven: true);
        BeginAndStopWaiting("/families", () => home.Tap("turkey"), isInHurry: true);
        home.WaitForScene("OpeningFilm");
        Assert.Equal("Tim", home.Services.Get<CurrentProfile>().Profile.Nickname);
        home.Game.Load(nameof(WhoPlays));
    }

    private int CrownsOf(IProfile child) => home.Services.Get<ProfileFiles>().Use(child, file => file.Progress.Status.Crowns);

    private string[] NamesOf(string parent) =>
        fixture.Services.TestUserStore.Read(all => all.Children.Where(child => child.Parent == parent).Select(child => child.Nickname).ToArray());

    private void WaitForStart() => home.WaitForScene("IslandsOverview", "Title");

    private void EndFaults() => SetFault(FaultMode.None);

    /// <summary>Sets the failure mode and releases the requests that are held back, so that they get it too.</summary>
    private void SetFault(FaultMode faultMode, string only = "")
    {
        fixture.ResetFaults();
        (FaultInjection.FaultMode, FaultInjection.PathFilter) = (faultMode, only);
        silence.TrySetResult();
    }

    /// <summary>
    /// Starts an operation that gets no response, and stops waiting for it. If `isInHurry`, returns while the game still waits.
    /// </summary>
    private void BeginAndStopWaiting(string service, Action begin, string? yes = null, bool isInHurry = false)
    {
        silence = new TaskCompletionSource(TaskCreationOptions.RunContinuationsAsynchronously);
        FaultInjection.RequestGate = silence.Task;
        FaultInjection.PathFilter = service;
        begin();
        if (yes is not null) home.Tap(yes);
        home.WaitUntil(() => FaultInjection.DelayedCount > 0, "a held request");
        if (isInHurry) return;
        home.Game.Wait(5.6);
        Assert.Contains(home.Game.Game.Scenes.All<Button>(), button => button.Text == "Don’t wait");
        home.Game.Press(Key.Escape);
        home.Game.Wait(1);
    }
}
