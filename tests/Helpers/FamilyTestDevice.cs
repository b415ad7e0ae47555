using Pawnhollow.Backend;
using Pawnhollow.Content;
using Pawnhollow.Core;
using Pawnhollow.Family;
using Pawnhollow.Framework;
using Pawnhollow.LocalServices;
using Pawnhollow.Sync;
using SkiaSharp;

namespace Pawnhollow.Tests;

/// <summary>A computer with the family edition of the game. It can be restarted and keeps its data.</summary>
public sealed class FamilyTestDevice : IDisposable
{
    /// <summary>Timeout of each request, in seconds. A service in slow mode still takes longer.</summary>
    private const double RequestTimeout = 20;

    private readonly string? addresses;
    private readonly string folder;
    private readonly SKSizeI? shape;
    private readonly FaultInjection? faultInjection;

    /// <param name="services">The local servers, or null for a game without any.</param>
    /// <param name="accounts">Folder in which the games of this computer share their accounts. By default no other game uses it.</param>
    /// <param name="shape">Size of the window.</param>
    /// <param name="pages">Addresses for the settings file if there are no servers.</param>
    public FamilyTestDevice(ServiceHost? services = null, string? accounts = null, SKSizeI? shape = null, ServiceAddresses? pages = null)
    {
        folder = Directory.CreateTempSubdirectory("pawnhollow-").FullName;
        Accounts = accounts ?? Path.Combine(folder, "maker");
        this.shape = shape;
        faultInjection = services?.FaultInjection;
        if ((services?.Addresses ?? pages) is { } known) known.Write(addresses = Path.GetTempFileName());
        SwitchOn();
    }

    public TestGame Game { get; private set; } = null!;

    /// <summary>The clock of the game. It runs on across restarts.</summary>
    public TestTimeProvider TestTimeProvider { get; } = new();

    public BrowserDriver BrowserDriver { get; } = new();

    public Container Services => Game.Game.Services;

    public IProfileManager Children => Services.Get<IProfileManager>();

    public FamilyLoginAccessController Login => Services.Get<FamilyLoginAccessController>();

    public string Scene => Game.Game.Scenes.Active!.Name;

    /// <summary>
    /// Whether the game has the same timeouts for servers as for a player, from the next start on. Otherwise they are much longer.
    /// </summary>
    public bool HasPlayerTimeouts { get; set; }

    /// <summary>The publisher's settings for this game, from the next start on.</summary>
    public LaunchSettings Settings { get; set; } = new();

    /// <summary>Folder in which the games of this computer share their accounts, from the next start on.</summary>
    public string Accounts { get; set; }

    /// <summary>Command-line arguments of the next start, such as a link.</summary>
    public IReadOnlyList<string> Arguments { get; set; } = [];

    /// <summary>Records the analytics events, with the values of their properties.</summary>
    public AnalyticsRecorder Analytics { get; } = new();

    /// <summary>Whether the settings file with the service addresses is missing, from the next start on.</summary>
    public bool LacksServiceAddresses { get; set; }

    /// <summary>Whether the game detects that there is no network, from the next start on.</summary>
    public bool HasNoNetwork { get; set; }

    /// <summary>
    /// Sets the fault mode of the services for the next start. If responses never end, request timeouts count game time, so that the
    /// test need not wait for them.
    /// </summary>
    public void SetFault(FaultMode faultMode, FaultInjection faultInjection)
    {
        (faultInjection.FaultMode, faultInjection.PathFilter) = (faultMode, "");
        (HasPlayerTimeouts, TestTimeProvider.FollowsGameTime) = (faultMode == FaultMode.Slow, faultMode == FaultMode.Endless);
    }

    /// <summary>Changes the text of the settings file with the service addresses, for the next start.</summary>
    public void EditServiceAddresses(Func<string, string> edit) => File.WriteAllText(addresses!, edit(File.ReadAllText(addresses!)));

    public void Restart(Action? meanwhile = null)
    {
        DiagnosticsAssert.ExpectNoNames(Services);
        Game.Dispose();
        meanwhile?.Invoke();
        SwitchOn();
    }

    /// <summary>Waits until the control is there and its animation is over, then taps it.</summary>
    public void Tap(string name)
    {
        WaitFor(name);
        Game.TapUnhurried(name);
        Game.Wait(0.5);
    }

    public void WaitFor(string name) => WaitUntil(() => Game.Game.Input.Find(name) is not null, name);

    public void WaitForScene(params string[] names) => WaitUntil(() => names.Contains(Game.Game.Scenes.Active?.Name)
        && Game.Game.Display.Cover is null && Services.Get<Scenes.SceneSystem>().LoadingQueue.Count == 0, string.Join(" or ", names));

    public void WaitUntil(Func<bool> condition, string what) => Game.WaitForExternal(condition, what: what);

    /// <summary>Progress of the current profile.</summary>
    public ProfileStatusManager Progress => Game.Game.Scenes.Find(nameof(ProfileContext))!.Services.Get<ProfileStatusManager>();

    /// <summary>Inventory of the current profile, in the active scene.</summary>
    public Inventory Inventory => Game.Game.Scenes.Active!.Services.Get<InventorySystem>().Inventory;

    public Item Item(string name) => Game.Game.Content.Get<Item>(name);

    /// <summary>
    /// Waits until the primary button of the start screen opens: everything is loaded then, or the wait for it has timed out.
    /// </summary>
    public void WaitUntilLoaded() => WaitUntil(() => Game.Game.Scenes.All<PrimaryButton>().Any(primaryButton => !primaryButton.Locked), "a flower");

    /// <summary>Plays the first start, up to the opening film.</summary>
    public void BeginToPlay()
    {
        WaitUntilLoaded();
        Tap("play");
        WaitForScene("OpeningFilm");
    }

    /// <summary>Plays a first session that earns this many crowns, then restarts the game and waits for the title.</summary>
    public void PlayFirstSession(int crowns = 0)
    {
        BeginToPlay();
        if (crowns > 0) Earn(crowns);
        Restart();
        WaitForScene("Title");
    }

    /// <summary>Selects a profile by its avatar, waits until it is active, and loads the title.</summary>
    public void SelectProfile(string id)
    {
        Tap($"child {id}");
        WaitUntil(() => Scene != nameof(WhoPlays) && Game.Game.Scenes.Find(nameof(ProfileContext)) is not null && Game.Game.Display.Cover is null, "play");
        Game.Load("Title");
    }

    /// <summary>Logs a parent in with an existing account and opens the choice of profiles.</summary>
    public void LogIn(string parent)
    {
        WaitUntilLoaded();
        BrowserDriver.Name = parent;
        Tap("login");
        PassGate();
        WaitForScene("WhoPlays");
    }

    /// <summary>Tells after a login which of the children here belong to the account: all of them or none. Nobody is asked if none has played.</summary>
    public void ChooseChildren(bool all = true)
    {
        WaitUntil(() => Game.Game.Input.Find("Login.OnlyHere.None") is not null || Scene == nameof(WhoPlays), "the question");
        if (Scene == nameof(WhoPlays)) return;
        foreach (var child in all ? Services.Get<ChildrenOnlyHere>().All.ToArray() : []) Tap(child.Id);
        Tap(all ? "Account.Add.Yes" : "Login.OnlyHere.None");
    }

    /// <summary>Creates an account for a parent whose child has just begun to play.</summary>
    public void SignUp(string parent)
    {
        BeginToPlay();
        Game.Load("Title");
        BrowserDriver.Name = parent;
        Tap("parents");
        PassGate();
        Tap("Account.Create");
        ChooseChildren();
        WaitForScene("WhoPlays");
        Game.RunOnMainThread(() => Services.Get<ProfileConnector>().Claim(Children.Single()));
        Game.RunOnMainThread(Services.Get<AccountProfiles>().JoinInBackground);
        WaitUntil(() => Children.Single().IsConfirmed, "the child in the account");
        Game.Load("Title");
    }

    /// <summary>Logs the family account out, from the title.</summary>
    /// <param name="picture">Name of a screenshot of the confirmation, or null.</param>
    public void LogOut(string? picture = null)
    {
        Tap("parents");
        PassGate();
        Tap("log out");
        PassGate();
        WaitFor("logout");
        if (picture is not null)
        {
            Game.Wait(1);
            Game.SavePicture(picture);
        }
        Tap("logout");
    }

    /// <summary>Enters the name and the age (six or seven) of a new child. The choice of an avatar comes next.</summary>
    public void EnterNameAndAge(string name, bool isSeven = false)
    {
        WaitFor("next");
        Game.Wait(0.7);
        Game.Game.Input.Type(name);
        Tap("next");
        if (isSeven) Tap("plus");
        Tap("next");
    }

    /// <summary>Adds a child, and waits until the account has it, if there is one.</summary>
    public IProfile AddChild(string name, string face = "panda")
    {
        IProfile child = null!;
        Game.RunOnMainThread(() => child = Services.Get<ProfileCreator>().Add(new ProfileInput(name, 6, face)));
        if (Services.Get<IProfileService>().Account.Length > 0) WaitUntil(() => child.IsConfirmed, name);
        return child;
    }

    /// <summary>Opens the parents' settings from the title.</summary>
    public void OpenSettings()
    {
        Tap("who plays");
        Tap("settings");
        PassGate();
    }

    /// <summary>Makes the stored login expire, so that it has to be renewed.</summary>
    public void ExpireLogin() => Game.RunOnMainThread(() =>
    {
        var store = Services.Get<LoginStore>();
        store.Data.Token.IssuedAt = Game.TestTimeProvider.Now.AddDays(-31).Ticks;
        store.Save();
    });

    /// <summary>Gives the current profile crowns and play time, as after a week of play.</summary>
    public void Earn(int crowns) => Game.RunOnMainThread(() =>
    {
        // The game does so when a child begins to play.
        Services.Get<ProfileConnector>().Claim(Services.Get<CurrentProfile>().Profile);
        Earn(Progress, crowns);
    });

    /// <summary>Gives crowns to a profile that is not active.</summary>
    public void Earn(IProfile child, int crowns) => Game.RunOnMainThread(() => Services.Get<ProfileFiles>().Use(child, file => Earn(file.Progress, crowns)));

    private static void Earn(ProfileStatusManager progress, int crowns) => progress.Change(status =>
    {
        var save = status.Save ??= new Save();
        save.SetSaveEntityData("beach/1", $"{status.PlayTime}");
        save.SetSaveEntityData(InventorySaver.UsualGuid, FieldJsonSerializer.Untyped.Serialize(new InventorySaveData
        {
            Active = true,
            Items = [new("crown", crowns, default, false)],
        }));
        status.Crowns = crowns;
        status.PlayTime += 100;
    });

    /// <summary>Passes the parental gate by entering a year of birth.</summary>
    public void PassGate(string year = "1985")
    {
        WaitFor("forget");
        Game.Wait(0.7);
        foreach (var digit in year) Game.Press(Engine.Key.Digit0 + (digit - '0'));
        Game.Wait(0.7);
    }

    public void Dispose()
    {
        Game.Dispose();
        BrowserDriver.Dispose();
        Directory.Delete(folder, true);
        if (addresses is not null) File.Delete(addresses);
    }

    /// <summary>
    /// Gives the servers more time than for a player, unless <see cref="HasPlayerTimeouts"/> is set: the clock of a test runs faster than they
    /// answer.
    /// </summary>
    private void Prepare(Game game)
    {
        game.Services.Bind(new SharedLoginSettings(Accounts));
        Analytics.Next = game.Services.Get<IAnalytics>();
        game.Services.Unbind<IAnalytics>();
        game.Services.Bind<IAnalytics>().From(Analytics);
        game.Services.Bind(HasPlayerTimeouts ? Settings : Settings with { Timeout = 3600, ChildTimeout = 3600 });
        if (HasPlayerTimeouts) return;
        game.Services.Bind(new PrePlaySyncSettings(Timeout: 3600));
    }

    private void SwitchOn()
    {
        Game = new TestGame(folder, Arguments,
            [game => new BackendInstaller(LacksServiceAddresses ? null : addresses).Install(game.Services), AllContent.Install, Prepare, FamilyProduct.Install,
                .. Arguments.Contains("--tester") ? [TesterMode.Install] : Array.Empty<Action<Game>>()], TestTimeProvider);
        if (faultInjection is not null) Game.IsServerBusy = () => Services.Get<WebRequests>().PendingRequests > faultInjection.DelayedCount;
        Game.Game.Browser.Opener = BrowserDriver.Open;
        if (!HasPlayerTimeouts)
        {
            // Servers are slow here, because many tests share the machine with them.
            Services.Get<FamilyRequests>().Timeout = RequestTimeout;
            if (Services.Has<OAuthManager>()) Services.Get<OAuthManager>().Timeout = RequestTimeout;
        }
        if (HasNoNetwork) Services.Get<InternetGate>().IsInternetReachable = () => false;
        if (shape is { } size) Game.Game.Display.Resize(size.Width, size.Height);
        Game.Load(nameof(FamilyIntro));
    }
}
