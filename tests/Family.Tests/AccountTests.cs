using System.Net;
using System.Net.Sockets;
using Pawnhollow.Family;
using Pawnhollow.Framework;
using Pawnhollow.LocalServices;
using Pawnhollow.Sync;

namespace Pawnhollow.Tests;

/// <summary>Login, registration and logout of a parent, by taps, with the real login server.</summary>
[SlowTest]
public sealed class AccountTests(ServicesFixture fixture) : IClassFixture<ServicesFixture>, IDisposable
{
    private readonly HashSet<string> initialIds = fixture.Services.TestUserStore.Read(all => all.Children.Select(child => child.Id).ToHashSet());

    public void Dispose() => fixture.Services.TestUserStore.Change(all => all.Children.RemoveAll(child => !initialIds.Contains(child.Id)));

    [Theory]
    [InlineData("login", "Eva Lind", new[] { "Nora", "Emil", "Little Star" })]
    [InlineData("Account.Create", "Anna Home", new[] { "Little Star" })]
    public void Login_brings_progress_into_account(string way, string parent, string[] names)
    {
        using var device = new FamilyTestDevice(fixture.Services);
        device.PlayFirstSession(crowns: 7);
        var anonymousId = device.Login.CurrentUserId;
        device.Tap("parents");
        device.WaitFor("forget");
        device.Game.SavePicture("family-8-gate");
        device.PassGate();
        device.WaitFor(way);
        device.Game.Wait(1);
        device.Game.SavePicture("family-17-login");

        // Until the login is complete, nothing may change.
        fixture.Services.FaultInjection.PathFilter = "/data";
        fixture.Services.FaultInjection.FaultMode = FaultMode.ServerError;
        device.BrowserDriver.Name = parent;
        device.Tap(way);
        device.WaitFor("retry");
        Assert.Equal(anonymousId, device.Login.CurrentUserId);
        device.Game.SavePicture("family-login-failed");
        fixture.ResetFaults();
        device.Tap("retry");
        device.Tap(way);
        device.WaitFor("Login.OnlyHere.None");
        device.Game.Wait(1);
        device.Game.SavePicture("family-login-question");
        device.ChooseChildren();
        device.WaitForScene("WhoPlays");
        device.Game.Wait(1);
        device.Game.SavePicture($"family-3-who-plays-{names.Length}");
        // After the login, the web page shows how to return to the game.
        Assert.Contains("<svg", device.BrowserDriver.Page);
        Assert.Equal((false, parent.ToLowerInvariant().Replace(' ', '.')), (device.Login.CurrentUserIsStubUser, device.Login.CurrentUser!.UserName));
        Assert.Equal(names.Order(), device.Children.Select(child => child.Nickname).Order());
        var star = device.Children.Single(child => child.Nickname == "Little Star");
        device.SelectProfile(star.Id);
        Assert.Equal(7, device.Progress.Status.Crowns);
        device.WaitUntil(() => fixture.ChildrenOf(device.Login.CurrentUserId).Count == names.Length, "the child in the account");
    }

    /// <summary>The only child here belongs to the hosts. The title would let the child of the visitor play on in its game.</summary>
    [Fact]
    public void Visitor_without_children_chooses_who_plays()
    {
        using var device = new FamilyTestDevice(fixture.Services);
        device.SignUp("Anna Home");
        device.Earn(device.Children.Single(), 4);
        device.Tap("parents");
        device.PassGate();
        device.Tap("log out");
        device.PassGate();
        device.Tap("Account.LeaveCopy");
        device.Tap("logout");
        device.Tap("Account.Create");
        device.Tap("Login.OnlyHere.None");
        device.Game.Wait(3);
        Assert.Equal((nameof(WhoPlays), 1), (device.Scene, device.Children.Count));
    }

    /// <summary>Closing the error dialog must not start the login again.</summary>
    [Fact]
    public void Escape_after_failed_login_returns_to_settings()
    {
        using var device = new FamilyTestDevice(fixture.Services);
        device.PlayFirstSession();
        device.OpenSettings();
        device.BrowserDriver.Name = "Eva Lind";
        (fixture.Services.FaultInjection.FaultMode, fixture.Services.FaultInjection.PathFilter) = (FaultMode.ServerError, "/data");
        device.Tap("login");
        device.WaitFor("retry");
        device.Game.Wait(1);
        device.Game.SavePicture("family-login-failed-settings");
        device.Game.Press(Engine.Key.Escape);
        device.Game.Wait(2);
        Assert.Single(device.Services.Get<Framework.Screens>().Open);
    }

    /// <summary>Nothing is broken then, so a parent must not see the small print for a support team.</summary>
    [Fact]
    public void Cancelling_on_login_page_shows_no_technical_details()
    {
        using var device = new FamilyTestDevice(fixture.Services);
        device.PlayFirstSession();
        device.OpenSettings();
        device.BrowserDriver.Name = "Nobody";
        device.Tap("login");
        device.WaitFor("retry");
        device.Game.Wait(1);
        device.Game.SavePicture("family-login-cancelled");
        Assert.DoesNotContain(device.Game.Game.Scenes.All<Label>(), label => label.Text.StartsWith('['));
    }

    /// <summary>The parent has two pages in the browser then, and may go on in the first one.</summary>
    [Fact]
    public void Page_of_cancelled_login_leads_to_next_login_page()
    {
        using var device = new FamilyTestDevice(fixture.Services);
        // Another test may take the default port between the two attempts.
        device.EditServiceAddresses(text => text.Replace("http://127.0.0.1/", FindFreeAddress(), StringComparison.Ordinal));
        device.PlayFirstSession();
        device.OpenSettings();
        var first = OpenPage("");
        device.Tap("cancel");
        OpenPage(first);
        device.BrowserDriver.Name = "Eva Lind";
        device.BrowserDriver.Open(first);
        device.WaitUntil(() => device.BrowserDriver.Visit.IsCompleted, "the next page");
        Assert.Null(device.BrowserDriver.Visit.Exception);
        Assert.Contains("Eva Lind", device.BrowserDriver.Page);

        string OpenPage(string previous)
        {
            device.Tap("login");
            device.WaitUntil(() => device.BrowserDriver.Address != previous && device.BrowserDriver.Visit.IsCompleted, "the login page");
            return device.BrowserDriver.Address;
        }

        static string FindFreeAddress()
        {
            using var probe = new TcpListener(IPAddress.Loopback, 0);
            probe.Start();
            return $"http://{probe.LocalEndpoint}/";
        }
    }

    /// <summary>Analytics counts which path leads to an account, and where parents give up.</summary>
    [Fact]
    public void Analytics_receives_each_login_step_once()
    {
        using var device = new FamilyTestDevice(fixture.Services);
        device.WaitUntilLoaded();
        device.Game.Wait(1);
        device.Game.SavePicture("family-2-online");
        device.Tap("login");
        device.PassGate("2020");
        device.BrowserDriver.Name = "Eva Lind";
        device.Tap("login");
        device.PassGate();
        device.WaitForScene("WhoPlays");
        Assert.Equal(
        [
            $"Open App: Pawnhollow, {device.Services.Get<Core.AppInfo>().Version}, 0",
            "Authenticate: Create Account, Create Stub User",
            "Reach Parent Gate Screen", "Parent Gate Failed Age Validation", "Parent Gate Closed Without Verifying Age",
            "Reach Parent Gate Screen", "Parent Gate Passed Age Validation",
            "Reach SharedLogin Screen", "Reach Login Screen",
            "Authenticate Popup Choice: Log In",
            "Authenticate: Log In, Browser",
        ], device.Analytics.Events);
        device.Tap("child child-emil");
        device.WaitForScene("OpeningFilm", "BeachChapter");
        Assert.Equal((1, false), (device.Analytics.Events.Count(what => what == "Start Game: 0"), device.Analytics.UserProperties["is_stub_user"]));
    }

    /// <summary>The account is created on a web page; after that, the parent logs in normally.</summary>
    [Fact]
    public void Analytics_counts_new_account_as_login()
    {
        using var device = new FamilyTestDevice(fixture.Services);
        device.SignUp("Anna Home");
        Assert.Equal(["Authenticate Popup Choice: Create Account", "Authenticate: Log In, Browser"],
            device.Analytics.Events.Where(what => what.StartsWith("Authenticate", StringComparison.Ordinal)).TakeLast(2));
    }

    /// <summary>The other device uploads its progress after this game was started.</summary>
    [Fact]
    public void Profile_loads_progress_made_on_other_device()
    {
        using var here = new FamilyTestDevice(fixture.Services);
        here.LogIn("Eva Lind");
        using var there = new FamilyTestDevice(fixture.Services);
        there.LogIn("Eva Lind");
        there.SelectProfile("child-nora");
        there.Earn(11);
        there.LogOut();
        there.WaitFor("Common.NotNow");
        here.SelectProfile("child-nora");
        Assert.Equal(11, here.Progress.Status.Crowns);
    }

    /// <summary>Otherwise a child who has played elsewhere believes that the new crowns are lost.</summary>
    [Fact]
    public void WhoPlays_shows_crowns_that_arrive_from_other_device()
    {
        using var here = new FamilyTestDevice(fixture.Services);
        here.LogIn("Eva Lind");
        here.SelectProfile("child-emil");
        using var there = new FamilyTestDevice(fixture.Services);
        there.LogIn("Eva Lind");
        there.SelectProfile("child-emil");
        there.Earn(13);
        there.LogOut();
        there.WaitFor("Common.NotNow");
        here.Game.Load("WhoPlays");
        here.WaitUntil(() => here.Game.Game.Scenes.All<ChildFlower>().Any(flower => flower.Crowns == 13), "the new crowns");
    }

    /// <summary>
    /// The save in the cloud comes from a newer version of the game, in an unknown format. It must not be overwritten. The game continues
    /// with the local progress until it is updated.
    /// </summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Cloud_save_of_newer_version_is_reported_and_kept(bool isProgressKnown)
    {
        using var device = new FamilyTestDevice(fixture.Services);
        device.PlayFirstSession(crowns: 4);
        byte[] newer = [1];
        device.Game.RunToEnd(async () =>
        {
            string[] known = isProgressKnown ? ["app_version", "data_generation", "progression"] : [];
            var notes = (await Read()).Metadata.Where(note => known.Contains(note.Key)).ToDictionary();
            notes[MetadataField.DataFormatInt] = "2";
            await Cloud().Service.CreateOrUpdate(new CreateRequest { File = newer, Metadata = notes }, Cloud().GetCloudResourcePath("state"));
        });
        device.Restart();
        device.WaitFor("Pebblecap.Ok");
        device.Game.Wait(1);
        device.Game.SavePicture("family-newer-game");
        device.Tap("Pebblecap.Ok");
        device.WaitForScene("Title");
        Assert.Equal(4, device.Progress.Status.Crowns);
        Assert.Equal(newer, device.Game.RunToEnd(Read).File);

        ProfileStorage Cloud() => device.Services.Get<IChildrenCloud>().StorageOf(device.Children.Single());

        Task<ReadResult> Read() => Cloud().Service.Read(Cloud().GetCloudResourcePath("state"));
    }

    /// <summary>An anonymous account keeps its id when it gets a name in another game.</summary>
    [Fact]
    public void Anonymous_account_named_elsewhere_is_named_after_restart()
    {
        using var device = new FamilyTestDevice(fixture.Services);
        device.BeginToPlay();
        var account = device.Login.CurrentUserId;
        fixture.Services.TestUserStore.Change(all =>
        {
            all.People.RemoveAll(person => person.Id == account);
            all.People.Add(new Person { Id = account, Role = Role.Parent, Name = "Ada Home" });
            return true;
        });
        device.Restart();
        device.WaitForScene("Title");
        Assert.Equal((account, "ada.home", false), (device.Login.CurrentUserId, device.Login.CurrentUser!.UserName, device.Login.CurrentUserIsStubUser));
    }

    /// <summary>The game is still creating an anonymous account in the background when the parent logs in.</summary>
    [Fact]
    public void Login_works_while_anonymous_account_is_being_created()
    {
        using var device = new FamilyTestDevice(fixture.Services) { HasPlayerTimeouts = true };
        (fixture.Services.FaultInjection.FaultMode, fixture.Services.FaultInjection.PathFilter) = (FaultMode.Slow, "/users/stub");
        device.Restart();
        device.LogIn("Eva Lind");
        Assert.Equal("parent-eva", device.Login.CurrentUserId);
    }

    /// <summary>The intro appears because all children of the account were deleted on another device.</summary>
    [Fact]
    public void FamilyIntro_offers_no_login_when_account_is_logged_in()
    {
        using var other = new FamilyTestDevice(fixture.Services);
        other.SignUp("Anna Home");
        var anna = other.Login.CurrentUserId;
        fixture.Services.TestUserStore.Change(all => all.Children.RemoveAll(child => child.Parent == anna));
        using var device = new FamilyTestDevice(fixture.Services, other.Accounts);
        device.Tap("AccountFound.Use");
        device.WaitFor("privacy");
        Assert.Equal((anna, null), (device.Login.CurrentUserId, device.Game.Game.Input.Find("login")));
    }

    [Fact]
    public void LaunchSettings_disable_hub_logout_and_account_deletion()
    {
        using var device = new FamilyTestDevice(fixture.Services);
        device.LogIn("Eva Lind");
        device.Settings = new LaunchSettings { ShowAppsHubAtStart = false, LogoutEnabled = false, DeleteAccountEnabled = false };
        device.Restart();
        device.WaitForScene("Title");
        device.Tap("parents");
        device.PassGate();
        device.WaitForScene("WhoPlays");
        ExpectNoWayOut();
        device.Game.Load("Title");
        device.OpenSettings();
        device.WaitFor("help");
        ExpectNoWayOut();

        void ExpectNoWayOut() => Assert.DoesNotContain(
            device.Game.Game.Scenes.All<Button>(), button => button.GameObject.Name is "log out" or "delete account" or "Account.Delete");
    }

    /// <summary>Neither the stored language nor that of the system is allowed, so the first allowed one is used.</summary>
    [Fact]
    public void LaunchSettings_limit_languages_and_profile_capacity()
    {
        using var device = new FamilyTestDevice();
        device.Services.Get<Localisation.IProfileLanguage>().CultureName = "nb";
        device.Settings = new LaunchSettings { LocaleFilter = new ProjectLocaleFilter("fr-CA", "fi"), MinAge = 7, ProfileCapacity = 3 };
        device.Restart();
        device.WaitUntilLoaded();
        var languages = device.Services.Get<Localisation.LocaleManager>();
        Assert.Equal(["fr", "fi"], languages.AvailableLocales.Select(locale => locale.CultureName));
        Assert.Equal(("fr", 3), (languages.CurrentLocaleUI.CultureName, device.Children.Capacity));
    }

    /// <summary>The parent has left the login page without logging in. The cancel button appears after a few seconds.</summary>
    [Fact]
    public void Cancelled_browser_login_returns_to_login_dialog()
    {
        using var device = new FamilyTestDevice(fixture.Services);
        device.PlayFirstSession();
        device.Tap("parents");
        device.PassGate();
        device.Tap("login");
        device.Game.Wait(2);
        Assert.Null(device.Game.Game.Input.Find("cancel"));
        device.Game.Wait(4);
        device.Game.SavePicture("family-19-browser");
        device.Tap("cancel");
        device.Tap("Common.NotNow");
        device.Tap("Common.NotNow");
        device.WaitForScene("WhoPlays");
    }

    [Fact]
    public void Login_without_network_can_be_retried_or_cancelled()
    {
        using var device = new FamilyTestDevice(fixture.Services) { HasNoNetwork = true };
        device.Restart();
        device.WaitUntilLoaded();
        device.Tap("privacy");
        device.PassGate();
        device.Game.WaitForExternal(() => device.BrowserDriver.Page.Contains("Privacy"));
        device.Tap("login");
        device.PassGate();
        device.WaitFor("retry");
        device.Game.Wait(1);
        device.Game.SavePicture("family-21-no-internet");
        device.Services.Get<InternetGate>().IsInternetReachable = () => true;
        device.Tap("retry");
        device.Tap("cancel");
        device.BeginToPlay();
    }

    [Fact]
    public void Parent_without_network_reaches_children_without_question()
    {
        using var device = new FamilyTestDevice(fixture.Services) { HasNoNetwork = true };
        device.PlayFirstSession();
        device.Tap("parents");
        device.PassGate();
        device.WaitForScene("WhoPlays");
    }

    /// <summary>"Not now" is below the golden answer, so it is the last control of the dialog.</summary>
    [Fact]
    public void Enter_chooses_golden_answer_of_login_dialog()
    {
        using var device = new FamilyTestDevice(fixture.Services);
        OpenLoginQuestion(device);
        device.Game.Press(Key.Enter);
        Assert.Equal("Account.Create", device.Game.Game.Input.Focus.Control?.GameObject.Name);
    }

    /// <summary>A parent who sees another question after "Not now" taps there again. That must not open the login page.</summary>
    [Theory]
    [InlineData(1280, 720)]
    [InlineData(960, 720)]
    [InlineData(720, 1280)]
    public void Login_is_declined_by_two_taps_at_same_place(int width, int height)
    {
        using var device = new FamilyTestDevice(fixture.Services);
        device.Game.Game.Display.Resize(width, height);
        OpenLoginQuestion(device);
        var no = device.Game.Game.Input.Find("Common.NotNow")!.Value;
        device.Game.Tap(no);
        device.Game.Wait(1.5);
        device.Game.Tap(no);
        device.WaitForScene("WhoPlays");
        Assert.Equal("", device.BrowserDriver.Address);
    }

    [Fact]
    public void Declined_login_still_allows_adding_child()
    {
        using var device = new FamilyTestDevice(fixture.Services);
        OpenLoginQuestion(device);
        // The second tap of a double tap must not open the login page, although another button is there by then.
        var no = device.Game.Game.Input.Find("Common.NotNow")!.Value;
        for (var i = 0; i < 2; i++)
        {
            device.Game.Tap(no);
            device.Game.Wait(0.36);
        }
        device.Game.Wait(1);
        device.Game.SavePicture("family-18-why");
        Assert.Equal("", device.BrowserDriver.Address);
        device.Tap("Common.NotNow");
        device.WaitForScene("WhoPlays");
        device.Tap("new child");
        device.WaitFor("next");
        fixture.Services.FaultInjection.FaultMode = FaultMode.ConnectionDropped;
        device.EnterNameAndAge("Liv");
        device.Tap("robot");
        // A new child plays at once, without the profile selection.
        device.WaitForScene("OpeningFilm");
        Assert.Equal("Liv", device.Services.Get<CurrentProfile>().Profile.Nickname);
        fixture.ResetFaults();
        device.Game.Load("WhoPlays");
        device.WaitUntil(() => device.Children.All(child => child.IsConfirmed), "the answer of the account");
    }

    /// <summary>
    /// A parent has changed the password, or deleted the account. Other accounts and all children stay, and the next parent is asked about them.
    /// </summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Rejected_login_removes_only_its_own_account(bool isDeleted)
    {
        using var device = new FamilyTestDevice(fixture.Services);
        new SharedLoginStorage(new SharedLoginSettings(device.Accounts), device.Game.TestTimeProvider, new Engine.Log())
            .Change(list => list.Add(new SharedLoginUser
            {
                Uuid = "somebody",
                UserName = "somebody",
                Environment = "production",
                Oauth = new() { IdToken = "id", DeviceSecret = "secret" },
            }));
        device.SignUp("Anna Home");
        device.Earn(5);
        var (anna, child) = (device.Login.CurrentUserId, device.Children.Current!.Id);
        if (isDeleted) fixture.Services.TestUserStore.Change(all => all.People.RemoveAll(person => person.Name == "Anna Home"));
        else device.Services.Get<LoginStore>().Data.Token.RefreshToken = "of an older password";
        device.ExpireLogin();
        device.Restart();
        device.WaitForScene("Title");
        Assert.Equal((child, 5, anna), (device.Children.Single().Id, device.Progress.Status.Crowns, device.Children.Single().Account));
        Assert.NotEqual(anna, device.Login.CurrentUserId);
        Assert.Empty(fixture.ChildrenOf(device.Login.CurrentUserId));
        var shared = File.ReadAllText(Path.Combine(device.Accounts, "accounts.json"));
        Assert.Equal((false, true), (shared.Contains(anna), shared.Contains("somebody")));

        device.OpenSettings();
        device.BrowserDriver.Name = "Eva Lind";
        device.Tap("login");
        device.ChooseChildren(all: isDeleted);
        device.WaitFor("log out");
        Assert.Equal(isDeleted ? "parent-eva" : anna, device.Children.Get(child)!.Account);
        fixture.Services.TestUserStore.Change(all => all.Children.RemoveAll(one => one.Nickname == "Little Star"));
    }

    /// <summary>A parent who only looks at the page stays logged in.</summary>
    [Fact]
    public void Deletion_page_changes_nothing_in_game()
    {
        fixture.Services.TestUserStore.Change(all => all.People.RemoveAll(person => person.Name == "Anna Home"));
        using var device = new FamilyTestDevice(fixture.Services);
        device.SignUp("Anna Home");
        var anna = device.Login.CurrentUserId;
        device.Tap("parents");
        device.PassGate();
        device.Tap("delete account");
        device.PassGate();
        device.Tap("Pebblecap.Ok");
        device.WaitUntil(() => device.BrowserDriver.Address.Contains("delete-account"), "the page");
        device.WaitUntil(() => device.Game.Game.WantsToQuit, "the end of the game");
        device.Restart();
        device.WaitForScene("Title");
        Assert.Equal((anna, anna), (device.Login.CurrentUserId, device.Children.Single().Account));
    }

    /// <summary>A save that can't be fetched may stay so, such as a damaged one. The parent is warned, and can still delete the account.</summary>
    [Fact]
    public void Deletion_page_opens_after_warning_of_missing_crowns()
    {
        using var device = new FamilyTestDevice(fixture.Services);
        device.LogIn("Eva Lind");
        (fixture.Services.FaultInjection.FaultMode, fixture.Services.FaultInjection.PathFilter) = (FaultMode.ServerError, "state");
        device.Tap("delete account");
        device.PassGate();
        device.Tap("Pebblecap.Ok");
        device.WaitFor("Account.Delete");
        Assert.DoesNotContain("delete-account", device.BrowserDriver.Address);
        device.Game.SavePicture("family-delete-account-incomplete");
        device.Tap("Account.Delete");
        device.WaitUntil(() => device.BrowserDriver.Address.Contains("delete-account"), "the page");
    }

    [Fact]
    public void Login_can_be_cancelled_when_network_fails()
    {
        using var device = new FamilyTestDevice(fixture.Services);
        device.PlayFirstSession();
        device.OpenSettings();
        device.WaitFor("login");
        var isFirst = true;
        device.Services.Get<InternetGate>().IsInternetReachable = () =>
        {
            var wasFirst = isFirst;
            isFirst = false;
            return wasFirst;
        };
        device.Tap("login");
        device.Tap("close");
        device.Game.Wait(1);
        Assert.Equal("Settings", Assert.Single(device.Services.Get<Framework.Screens>().Open).GameObject.Name);
    }

    /// <summary>
    /// Any new request for the same child, such as a background update, interrupts its synchronisation. The logout must still finish.
    /// </summary>
    [Fact]
    public void Logout_finishes_after_interrupted_synchronization()
    {
        using var device = new FamilyTestDevice(fixture.Services);
        device.LogIn("Eva Lind");
        device.TestTimeProvider.FollowsGameTime = true;
        (fixture.Services.FaultInjection.FaultMode, fixture.Services.FaultInjection.Delay, fixture.Services.FaultInjection.Clock) =
            (FaultMode.Slow, TimeSpan.FromSeconds(1), device.TestTimeProvider);
        device.Tap("log out");
        device.PassGate();
        device.Tap("logout");
        var child = device.Children.First();
        device.WaitUntil(() => device.Services.Get<ProfileSynchronizerManager>().GetOrCreate(child).IsSynchronizing, "a question about the child");
        device.Game.RunOnMainThread(() => device.Services.Get<FamilyProfileEditor>().SetAvatar(child, "panda"));
        device.WaitUntil(() => device.Children.Count == 0, "no profiles");
        Assert.Equal("panda", fixture.Services.TestUserStore.Read(all => all.Children.Find(one => one.Id == child.Id)!.Face));
    }

    /// <summary>A parent has left the settings open, and a child goes on tapping.</summary>
    [Theory]
    [InlineData("log out", "logout")]
    [InlineData("Account.Delete", "cancel")]
    public void Settings_left_open_ask_for_adult_before_account_leaves(string touched, string answer)
    {
        using var device = new FamilyTestDevice(fixture.Services);
        device.LogIn("Eva Lind");
        device.Game.RunOnMainThread(() => _ = device.Services.Get<ParentsNavigator>().GoToSettings());
        device.PassGate();
        device.WaitForScene(nameof(FamilySettings));
        device.TestTimeProvider.Advance(TimeSpan.FromMinutes(4));
        device.Tap("account");
        device.TestTimeProvider.Advance(TimeSpan.FromMinutes(4));
        device.Tap(touched);
        device.PassGate();
        device.WaitFor(answer);
    }

    /// <summary>The parent leaves before answering. A child who comes later must not log the family out.</summary>
    [Fact]
    public void Logout_question_closes_after_five_minutes_without_input()
    {
        using var device = new FamilyTestDevice(fixture.Services);
        device.LogIn("Eva Lind");
        device.Tap("log out");
        device.PassGate();
        device.WaitFor("logout");
        device.TestTimeProvider.Advance(TimeSpan.FromMinutes(6));
        device.Game.Wait(1);
        Assert.Empty(device.Services.Get<Screens>().Open);
        Assert.NotEmpty(device.Children);
    }

    /// <summary>The parent has confirmed the logout, and closes the lid of the laptop at once.</summary>
    [Fact]
    public void Logout_completes_though_laptop_sleeps_meanwhile()
    {
        using var device = new FamilyTestDevice(fixture.Services);
        device.LogIn("Eva Lind");
        device.Tap("log out");
        device.PassGate();
        device.WaitFor("logout");
        var sleep = new TaskCompletionSource();
        fixture.Services.FaultInjection.RequestGate = sleep.Task;
        device.Game.IsServerBusy = null;
        device.Tap("logout");
        device.TestTimeProvider.Advance(TimeSpan.FromMinutes(6));
        device.Game.Wait(1);
        sleep.SetResult();
        device.WaitUntil(() => !device.Login.HasNamedAccount, "the logout");
        Assert.Empty(device.Children);
    }

    [Fact]
    public void Cancelled_logout_keeps_login_and_children()
    {
        using var device = new FamilyTestDevice(fixture.Services);
        device.LogIn("Eva Lind");
        var children = device.Children.Select(child => child.Id).ToArray();
        device.TestTimeProvider.FollowsGameTime = true;
        (fixture.Services.FaultInjection.FaultMode, fixture.Services.FaultInjection.Delay, fixture.Services.FaultInjection.Clock) =
            (FaultMode.Slow, TimeSpan.FromSeconds(10), device.TestTimeProvider);
        device.Tap("log out");
        device.PassGate();
        device.Tap("logout");
        Assert.Null(device.Game.Game.Input.Find("Pebblecap.Cancel"));
        device.Game.Press(Engine.Key.Escape);
        device.Tap("Pebblecap.Cancel");
        device.Game.Wait(1.5);
        Assert.Empty(device.Services.Get<Framework.Screens>().Open);
        fixture.ResetFaults();
        Assert.True(device.Login.LoggedIn);
        Assert.Equal(children, device.Children.Select(child => child.Id));
        device.Tap("log out");
        device.PassGate();
        device.Tap("logout");
        device.WaitUntil(() => device.Children.Count == 0, "no profiles");
    }

    /// <summary>
    /// The cloud rejects saves of a child that was deleted on another computer while it played here. This must not block the logout, and the account
    /// gets the child again.
    /// </summary>
    [Fact]
    public void Logout_succeeds_after_child_was_deleted_elsewhere()
    {
        using var device = new FamilyTestDevice(fixture.Services);
        device.LogIn("Eva Lind");
        var child = device.AddChild("Tom");
        device.SelectProfile(child.Id);
        fixture.Services.TestUserStore.Change(all => all.Children.RemoveAll(one => one.Id == child.Id));
        device.Earn(5);
        device.LogOut();
        device.WaitUntil(() => device.Children.Count == 0, "no profiles");
        Assert.True(fixture.Services.TestUserStore.Read(all => all.Children.Exists(one => one.Nickname == "Tom")));
    }

    /// <summary>
    /// Each response takes three seconds, and seven requests depend on one another. One child after the other would take more than a minute.
    /// </summary>
    [Fact]
    public void Logout_synchronizes_all_children_in_parallel()
    {
        using var device = new FamilyTestDevice(fixture.Services);
        device.LogIn("Eva Lind");
        foreach (var name in new[] { "Ada", "Bo" }) device.AddChild(name);
        Assert.Equal(4, device.Children.Count);
        foreach (var child in device.Children) device.Services.Get<ProfileFiles>().Use(child, file => file.Progress.Change(status => status.PlayTime += 60));
        device.TestTimeProvider.FollowsGameTime = true;
        (fixture.Services.FaultInjection.FaultMode, fixture.Services.FaultInjection.Delay, fixture.Services.FaultInjection.Clock) =
            (FaultMode.Slow, TimeSpan.FromSeconds(3), device.TestTimeProvider);
        device.Tap("log out");
        device.PassGate();
        var start = device.Game.Game.Clock.RealTime;
        device.Tap("logout");
        device.WaitUntil(() => !device.Login.LoggedIn, "the logout");
        Assert.InRange(device.Game.Game.Clock.RealTime - start, 3, 30);
        Assert.Empty(device.Children);
        Assert.Empty(device.Services.Get<ProfileArchive>().All);
        fixture.Services.TestUserStore.Change(all => all.Children.RemoveAll(one => one.Nickname is "Ada" or "Bo"));
    }

    /// <summary>
    /// The account page behind the question uploads unsent progress every ten seconds. That must not restart the uploads of the logout, which take longer.
    /// </summary>
    [Fact]
    public void Repeated_logout_finishes_in_time_on_slow_network()
    {
        using var device = new FamilyTestDevice(fixture.Services);
        device.LogIn("Eva Lind");
        device.SelectProfile("child-emil");
        fixture.Services.FaultInjection.FaultMode = FaultMode.ConnectionDropped;
        device.Earn(3);
        device.OpenSettings();
        device.Tap("log out");
        device.Tap("logout");
        device.WaitFor("Pebblecap.TryAgain");
        device.TestTimeProvider.FollowsGameTime = true;
        (fixture.Services.FaultInjection.FaultMode, fixture.Services.FaultInjection.Delay, fixture.Services.FaultInjection.Clock) =
            (FaultMode.Slow, TimeSpan.FromSeconds(6), device.TestTimeProvider);
        device.Tap("Pebblecap.TryAgain");
        var start = device.Game.Game.Clock.RealTime;
        device.WaitUntil(() => !device.Login.LoggedIn, "the logout");
        Assert.InRange(device.Game.Game.Clock.RealTime - start, 6, 60);
        Assert.Empty(device.Children);
    }

    /// <summary>The storage fails as soon as the first child is removed. By then, all saves must be uploaded.</summary>
    [Fact]
    public void Logout_uploads_all_saves_before_removing_children()
    {
        using var device = new FamilyTestDevice(fixture.Services);
        device.LogIn("Eva Lind");
        device.Children.Removed += _ => fixture.Services.FaultInjection.FaultMode = FaultMode.ServerError;
        device.Tap("log out");
        device.PassGate();
        device.Tap("logout");
        device.WaitUntil(() => !device.Login.LoggedIn, "the logout");
        Assert.Empty(device.Children);
        Assert.Empty(device.Services.Get<ProfileArchive>().All);
    }

    /// <summary>The address is short enough to type, and redirects to the login page.</summary>
    [Fact]
    public async Task Login_shows_address_when_no_browser_opens()
    {
        using var device = new FamilyTestDevice(fixture.Services);
        device.WaitUntilLoaded();
        device.Game.Game.Browser.Opener = _ => false;
        device.Tap("login");
        device.PassGate();
        device.Tap("login");
        var words = "";
        device.WaitUntil(() => (words = device.Game.Game.Scenes.All<Label>().FirstOrDefault(label => label.Text.Contains("127.0.0.1:"))?.Text ?? "").Length > 0,
            "an address");
        device.Game.Wait(5);
        device.Game.SavePicture("family-login-no-browser");
        using var browser = new HttpClient(new HttpClientHandler { AllowAutoRedirect = false });
        using var answer = await browser.GetAsync($"http://{words[words.IndexOf("127.", StringComparison.Ordinal)..]}");
        device.BrowserDriver.Name = "Eva Lind";
        device.BrowserDriver.Open(answer.Headers.Location!.AbsoluteUri);
        device.WaitForScene("WhoPlays");
    }

    /// <summary>Children whose progress could not be uploaded stay in the list.</summary>
    [Fact]
    public void Logout_without_network_keeps_unsent_progress()
    {
        using var device = new FamilyTestDevice(fixture.Services);
        device.LogIn("Eva Lind");
        device.SelectProfile("child-emil");
        fixture.Services.FaultInjection.FaultMode = FaultMode.ConnectionDropped;
        device.Earn(9);
        device.LogOut();
        device.WaitFor("Pebblecap.TryAgain");
        Assert.True(device.Login.LoggedIn);
        // The second tap of a double tap must not start the logout again.
        device.Game.Wait(0.7);
        var no = device.Game.Game.Input.Find("close")!.Value;
        device.Game.Tap(no);
        device.Game.Wait(0.4);
        device.Game.Tap(no);
        device.Game.Wait(1.5);
        Assert.Empty(device.Services.Get<Framework.Screens>().Open);
        Assert.True(device.Login.LoggedIn);
        // A parent who knows that there is no connection can log out without another attempt.
        device.Tap("log out");
        device.PassGate();
        device.Tap("logout");
        device.WaitFor("Pebblecap.Login.LogoutAnyways");
        device.Game.Wait(1);
        device.Game.SavePicture("family-log-out-anyway");
        device.Tap("Pebblecap.Login.LogoutAnyways");
        device.WaitUntil(() => !device.Login.LoggedIn, "the logout");
        Assert.Equal("", device.Analytics.UserProperties["id"]);
        Assert.Equal(9, device.Services.Get<ProfileFiles>().Use(device.Children.Get("child-emil")!, file => file.Progress.Status.Crowns));
    }

    /// <summary>
    /// Without a cloud, all progress stays on the disk until the next login. A new child does not play until it is selected.
    /// </summary>
    [Fact]
    public void Logout_without_cloud_storage_keeps_progress()
    {
        using var device = new FamilyTestDevice(fixture.Services) { Settings = new LaunchSettings { IsLocal = true, NewProfilesStartPlaying = false } };
        device.Restart();
        device.LogIn("Eva Lind");
        device.Tap("new child");
        device.EnterNameAndAge("Ida");
        device.Tap("panda");
        device.WaitUntil(() => device.Children.Any(child => child.Nickname == "Ida"), "Ida");
        device.SelectProfile("child-emil");
        device.Earn(7);
        device.LogOut("family-log-out-local");
        device.WaitUntil(() => device.Children.Count == 0, "no profiles");
        device.Restart();
        device.LogIn("Eva Lind");
        device.SelectProfile("child-emil");
        Assert.Equal(7, device.Progress.Status.Crowns);
        fixture.Services.TestUserStore.Change(all => all.Children.RemoveAll(child => child.Nickname == "Ida"));
    }

    [Fact]
    public void Shared_account_stays_logged_in_after_other_game_logs_out()
    {
        using var one = new FamilyTestDevice(fixture.Services);
        one.LogIn("Eva Lind");
        using var other = new FamilyTestDevice(fixture.Services, one.Accounts);
        other.WaitFor("AccountFound.Use");
        other.Game.Wait(1);
        other.Game.SavePicture("family-20-account-found");
        other.Tap("AccountFound.Use");
        other.WaitForScene("IslandsOverview");
        Assert.Equal("parent-eva", other.Login.CurrentUserId);

        one.Tap("new child");
        one.WaitFor("name");
        one.Game.Wait(0.7);
        one.Game.Game.Input.Type("Ella");
        one.Game.Wait(0.7);
        one.Game.SavePicture("family-4-new-name");
        one.Tap("next");
        one.Tap("plus");
        one.Game.Wait(1.5);
        one.Game.SavePicture("family-5-new-age");
        one.Tap("next");
        one.WaitFor("pumpkin");
        one.Game.Wait(1.5);
        one.Game.SavePicture("family-6-new-face");
        one.Tap("pumpkin");
        one.WaitUntil(() => fixture.Services.TestUserStore.Read(all =>
            all.Children.Exists(child => child is { Nickname: "Ella", Face: "pumpkin", Birthday.Length: 3 })), "Ella");
        // The new child plays at once.
        one.WaitForScene("OpeningFilm");
        Assert.Equal("Ella", one.Services.Get<CurrentProfile>().Profile.Nickname);
        one.Game.Load("Title");
        one.LogOut("family-11-log-out");
        one.WaitFor("Common.NotNow");
        one.Game.Wait(1);
        one.Game.SavePicture("family-logged-out");
        Assert.Contains(one.Game.Game.Scenes.All<Label>(), label => label.Text == "You are logged out");
        one.Tap("Common.NotNow");
        one.WaitForScene("FamilyIntro");
        one.WaitUntilLoaded();
        Assert.Empty(one.Children);
        Assert.True(one.Login.CurrentUserIsStubUser);
        other.Restart();
        other.WaitForScene("IslandsOverview");
        Assert.Equal("parent-eva", other.Login.CurrentUserId);
        Assert.Contains(other.Children, child => child.Nickname == "Nora");
    }

    /// <summary>Plays once, then opens the parents' area, which first asks a parent without an account to log in.</summary>
    private static void OpenLoginQuestion(FamilyTestDevice device)
    {
        device.PlayFirstSession();
        device.Tap("parents");
        device.PassGate();
        device.WaitFor("Common.NotNow");
        device.Game.Wait(0.7);
    }
}
