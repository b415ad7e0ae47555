using Pawnhollow.Backend;
using Pawnhollow.Content;
using Pawnhollow.Core;
using Pawnhollow.Family;
using Pawnhollow.LocalServices;
using Pawnhollow.Sync;
using SkiaSharp;

namespace Pawnhollow.Tests;

/// <summary>A game of the maker on the computer of a family. It is switched off, and knows in the morning what it knew before.</summary>
public sealed class FamilyTestDevice : IDisposable
{
    /// <summary>How long each request may take, in seconds. A slow service still takes longer.</summary>
    private const double RequestTimeout = 20;

    private readonly string? addresses;
    private readonly string folder;
    private readonly SKSizeI? shape;
    private readonly FaultInjection? faultInjection;

    /// <param name="services">The servers; without them the game is truly alone.</param>
    /// <param name="accounts">Where the games of this computer share their accounts; without it, this is the only one.</param>
    /// <param name="shape">The size of its window.</param>
    /// <param name="pages">What its settings file names where there are no servers.</param>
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

    /// <summary>What it takes for the date and the hour, also after the next start.</summary>
    public TestTimeProvider TestTimeProvider { get; } = new();

    public BrowserDriver BrowserDriver { get; } = new();

    public Container Services => Game.Game.Services;

    public IProfileManager Children => Services.Get<IProfileManager>();

    public FamilyLoginAccessController Login => Services.Get<FamilyLoginAccessController>();

    public string Scene => Game.Game.Scenes.Active!.Name;

    /// <summary>Whether nobody waits for servers longer than in the real game, from the next start on.</summary>
    public bool IsInHurry { get; set; }

    /// <summary>What the maker has decided about this game, from the next start on.</summary>
    public LaunchSettings Settings { get; set; } = new();

    /// <summary>Where the games of this computer share their accounts.</summary>
    public string Accounts { get; set; }

    /// <summary>With what it is started the next time, such as a link.</summary>
    public IReadOnlyList<string> Arguments { get; set; } = [];

    /// <summary>What those who make the game have heard, with the values of its properties.</summary>
    public AnalyticsRecorder Told { get; } = new();

    /// <summary>Whether somebody has taken the settings file away, from the next start on.</summary>
    public bool IsAlone { get; set; }

    /// <summary>Whether the game knows that there is no network at all.</summary>
    public bool HasNoNetwork { get; set; }

    /// <summary>
    /// Gives the services a trouble, or none, with which the next start has to live. An answer without an end is given up in the time of the game.
    /// </summary>
    public void Meet(FaultMode faultMode, FaultInjection faultInjection)
    {
        (faultInjection.FaultMode, faultInjection.Only) = (faultMode, "");
        (IsInHurry, TestTimeProvider.FollowsGameTime) = (faultMode == FaultMode.Slow, faultMode == FaultMode.Endless);
    }

    public void Restart(Action? meanwhile = null)
    {
        DiagnosticsAssert.ExpectNoNames(Services);
        Game.Dispose();
        meanwhile?.Invoke();
        SwitchOn();
    }

    /// <summary>Waits until it can be touched, and touches it once it stands still.</summary>
    public void Tap(string name)
    {
        WaitFor(name);
        Game.Wait(0.7);
        Game.Tap(name);
        Game.Wait(0.5);
    }

    public void WaitFor(string name) => Await(() => Game.Game.Input.Find(name) is not null, name);

    public void WaitForScene(params string[] names) => Await(() => names.Contains(Game.Game.Scenes.Active?.Name)
        && Game.Game.Display.Cover is null && Services.Get<Scenes.SceneSystem>().LoadingQueue.Count == 0, string.Join(" or ", names));

    public void Await(Func<bool> condition, string what) => Game.WaitForExternal(condition, what: what);

    /// <summary>What the child who plays has found.</summary>
    public ProfileStatusManager Progress => Game.Game.Scenes.Find(nameof(ProfileContext))!.Services.Get<ProfileStatusManager>();

    /// <summary>What the child who plays has with it, in the scene in which it is.</summary>
    public Inventory Belongings => Game.Game.Scenes.Active!.Services.Get<InventorySystem>().Inventory;

    public Item Item(string name) => Game.Game.Content.Get<Item>(name);

    /// <summary>Waits until the bud of the start opens: everything is there then, or has been waited for long enough.</summary>
    public void WaitForBloom() => Await(() => Game.Game.Scenes.All<PrimaryButton>().Any(primaryButton => !primaryButton.IsClosed), "a flower");

    /// <summary>The first start, up to the story.</summary>
    public void BeginToPlay()
    {
        WaitForBloom();
        Tap("play");
        WaitForScene("OpeningFilm");
    }

    /// <summary>The first day of a child who earns so many crowns, and the title on the next one.</summary>
    public void PlayADay(int crowns = 0)
    {
        BeginToPlay();
        if (crowns > 0) Earn(crowns);
        Restart();
        WaitForScene("Title");
    }

    /// <summary>A child touches its face and plays, and is at the title afterwards.</summary>
    public void LetPlay(string id)
    {
        Tap($"child {id}");
        Await(() => Scene != nameof(WhoPlays) && Game.Game.Scenes.Find(nameof(ProfileContext)) is not null && Game.Game.Display.Cover is null, "play");
        Game.Load("Title");
    }

    /// <summary>A grown-up who has an account goes in with it, and on to the children.</summary>
    public void LogIn(string parent)
    {
        WaitForBloom();
        BrowserDriver.Name = parent;
        Tap("login");
        PassGate();
        WaitForScene("IslandsOverview");
        Game.RunOnMainThread(() => _ = Services.Get<ParentsNavigator>().GoToParents());
        PassGate();
        WaitForScene("WhoPlays");
    }

    /// <summary>A grown-up makes an account for a child who has just begun to play.</summary>
    public void SignUp(string parent)
    {
        BeginToPlay();
        Game.Load("Title");
        BrowserDriver.Name = parent;
        Tap("parents");
        PassGate();
        Tap("new-account");
        WaitForScene("WhoPlays");
        Game.Load("Title");
    }

    /// <summary>Logs the family out, from the title.</summary>
    /// <param name="picture">Of the question before.</param>
    public void LogOut(string? picture = null)
    {
        Tap("parents");
        PassGate();
        Tap("log out");
        WaitFor("logout");
        if (picture is not null)
        {
            Game.Wait(1);
            Game.SavePicture(picture);
        }
        Tap("logout");
    }

    /// <summary>A parent says what a new child is called, and that it is six, or seven. Its face comes next.</summary>
    public void Introduce(string name, bool isSeven = false)
    {
        WaitFor("next");
        Game.Wait(0.7);
        Game.Game.Input.Type(name);
        Tap("next");
        if (isSeven) Tap("plus");
        Tap("next");
    }

    /// <summary>Goes from the title to where parents look after their children.</summary>
    public void OpenSettings()
    {
        Tap("who plays");
        Tap("settings");
        PassGate();
    }

    /// <summary>Lets the stored login run out, so that it has to be renewed.</summary>
    public void EndToken() => Game.RunOnMainThread(() =>
    {
        var store = Services.Get<LoginStore>();
        store.Data.Token.IssuedAt = Game.TestTimeProvider.Now.AddDays(-31).Ticks;
        store.Save();
    });

    /// <summary>Gives the child who plays so many crowns: a week of play in one moment.</summary>
    public void Earn(int crowns) => Game.RunOnMainThread(() => Earn(Progress, crowns));

    /// <summary>Gives crowns to a child who does not play now.</summary>
    public void Earn(IProfile child, int crowns) => Game.RunOnMainThread(() => Services.Get<ProfileFiles>().Use(child, file => Earn(file.Progress, crowns)));

    private static void Earn(ProfileStatusManager progress, int crowns) => progress.Change(status =>
    {
        var save = status.Save ??= new Save();
        save.SetSaveEntityData("beach/1", $"{status.PlayTime}");
        save.SetSaveEntityData(InventorySaver.UsualGuid, FieldJsonSerializer.Plain.Serialize(new InventorySaveData
        {
            Active = true,
            Items = [new("crown", crowns, default, false)],
        }));
        status.Crowns = crowns;
        status.PlayTime += 100;
    });

    /// <summary>A grown-up says when he was born.</summary>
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
    /// Gives the servers more time than a player would, unless the test is in a hurry: the clock of a test runs faster than they do.
    /// </summary>
    private void Prepare(Game game)
    {
        game.Services.Bind(new SharedLoginSettings(Accounts));
        Told.Next = game.Services.Get<IAnalytics>();
        game.Services.Unbind<IAnalytics>();
        game.Services.Bind<IAnalytics>().From(Told);
        game.Services.Bind(IsInHurry ? Settings : Settings with { Timeout = 3600, ChildTimeout = 3600 });
        if (IsInHurry) return;
        game.Services.Bind(new PrePlaySyncSettings(Timeout: 3600));
    }

    private void SwitchOn()
    {
        Game = new TestGame(folder, Arguments,
            [game => new BackendInstaller(IsAlone ? null : addresses).Install(game.Services), AllContent.Install, Prepare, FamilyProduct.Install,
                .. Arguments.Contains("--tester") ? [TesterMode.Install] : Array.Empty<Action<Game>>()], TestTimeProvider);
        if (faultInjection is not null) Game.IsServerBusy = () => Services.Get<WebRequests>().UnderWay > faultInjection.Waiting;
        Game.Game.Browser.Opener = BrowserDriver.Open;
        if (!IsInHurry)
        {
            // Many tests share this machine with its servers.
            Services.Get<FamilyRequests>().Timeout = RequestTimeout;
            if (Services.Has<OAuthManager>()) Services.Get<OAuthManager>().Timeout = RequestTimeout;
        }
        if (HasNoNetwork) Services.Get<InternetGate>().IsInternetReachable = () => false;
        if (shape is { } size) Game.Game.Display.Resize(size.Width, size.Height);
        Game.Load(nameof(FamilyIntro));
    }
}
