using System.Text.RegularExpressions;
using Pawnhollow.Backend;
using Pawnhollow.Content;
using Pawnhollow.Core;
using Pawnhollow.Framework;
using Pawnhollow.Localisation;
using Pawnhollow.LocalServices;
using Pawnhollow.School;
using Pawnhollow.Sync;

namespace Pawnhollow.Tests;

/// <summary>A computer with the school edition of the game. It can be restarted and keeps its data.</summary>
public sealed class SchoolTestDevice : IDisposable
{
    private readonly string? addresses;
    private readonly Action<Game> more;
    private readonly string folder = Directory.CreateTempSubdirectory("pawnhollow-").FullName;
    private readonly string data;
    private readonly FaultInjection? faultInjection;

    /// <param name="services">The school's servers, or null for a computer without any.</param>
    /// <param name="loginMode">Which kinds of users can sign in, as in the settings file.</param>
    /// <param name="more">An additional installer.</param>
    /// <param name="storageVersion">Version of the school's storage service.</param>
    /// <param name="canWrite">Whether the user may write to the data folder.</param>
    public SchoolTestDevice(ServiceHost? services, string loginMode = "Full", Action<Game>? more = null, int storageVersion = 2, bool canWrite = true)
    {
        this.more = more ?? (_ => { });
        faultInjection = services?.FaultInjection;
        data = canWrite ? folder : Path.Combine(folder, "a file", "Pawnhollow");
        // A file in place of the parent folder: no user can create a folder in it, not even root.
        if (!canWrite) File.WriteAllText(Path.GetDirectoryName(data)!, "");
        if (services is not null)
        {
            services.Addresses.Write(addresses = Path.GetTempFileName());
            File.WriteAllText(addresses, File.ReadAllText(addresses).Replace("\"Full\"", $"\"{loginMode}\"", StringComparison.Ordinal)
                .Replace("\"storageVersion\": 2", $"\"storageVersion\": {storageVersion}", StringComparison.Ordinal));
        }
        SwitchOn();
    }

    public TestGame Game { get; private set; } = null!;

    /// <summary>The clock of the game. It runs on across restarts.</summary>
    public TestTimeProvider TestTimeProvider { get; } = new();

    public BrowserDriver BrowserDriver { get; } = new();

    /// <summary>Whether the next start finds no settings file with the service addresses.</summary>
    public bool LacksServiceAddresses { get; set; }

    /// <summary>Command-line arguments of the next start.</summary>
    public IReadOnlyList<string> Arguments { get; set; } = [];

    public string Scene => Game.Game.Scenes.Active!.Name;

    public Container Services => Game.Game.Services;

    public IProfileManager Children => Services.Get<IProfileManager>();

    /// <summary>
    /// Whether the current profile has assist mode. It tells whether the profile's file was kept: values counted from the inventory
    /// would be calculated again.
    /// </summary>
    public bool HasAssistMode => Services.Get<ProfileFiles>().Use(Children.Current!, file => file.Progress.Status.AssistMode);

    /// <summary>Changes the text of the settings file with the service addresses, for the next start.</summary>
    public void EditServiceAddresses(Func<string, string> edit) => File.WriteAllText(addresses!, edit(File.ReadAllText(addresses!)));

    /// <summary>Closes the game, runs <paramref name="meanwhile"/>, and starts the game again with the same data.</summary>
    public void Restart(Action? meanwhile = null)
    {
        DiagnosticsAssert.ExpectNoNames(Services);
        Game.Dispose();
        meanwhile?.Invoke();
        SwitchOn();
    }

    public void EnableAssistMode() => Game.RunOnMainThread(() =>
        Services.Get<ProfileFiles>().Use(Children.Current!, file => file.Progress.Change(status => status.AssistMode = true)));

    /// <summary>
    /// Makes the stored login expire, with which the next start begins. If <paramref name="isRefused"/>, it can't be renewed either.
    /// </summary>
    public void ExpireStoredLogin(bool isRefused = false) => Game.RunOnMainThread(() =>
    {
        const string Key = "LoginAccess.Save";
        var secrets = Services.Get<Secrets>();
        var stored = Regex.Replace(secrets.Find(Key)!, "\"expires_in\":\\s*\\d+", "\"expires_in\":-1");
        if (isRefused) stored = stored.Replace(Services.Get<IAuthorizationTokenProvider>().AuthorizationToken!.RefreshToken, "of-somebody-else");
        secrets.Set(Key, stored);
    });

    /// <summary>
    /// Makes the login of the running game expire, as after an hour. If <paramref name="isRefused"/>, it can't be renewed either.
    /// </summary>
    public void ExpireLogin(bool isRefused = false) => Game.RunOnMainThread(() =>
    {
        var token = Services.Get<IAuthorizationTokenProvider>().AuthorizationToken!;
        (token.AccessToken, token.ExpiresIn) = ("of an hour ago", -1);
        if (isRefused) token.RefreshToken = "of-somebody-else";
    });

    /// <summary>Waits until the control can be used and its animation is over, then taps it.</summary>
    public void Tap(string name)
    {
        WaitFor(name);
        Game.TapUnhurried(name);
        Game.Wait(0.5);
    }

    /// <summary>Waits until a control is visible and unlocked, and no loading indicator is shown.</summary>
    public void WaitFor(string name) => Game.WaitForExternal(() => Game.Game.Input.Find(name) is not null
        && Services.Get<Scenes.SpinnerView>().Sources.Count == 0
        && !Game.Game.Scenes.All<Control>().Any(control => control.GameObject.Name == name && control.IsLocked), what: name);

    /// <summary>Waits until a label shows this text.</summary>
    public void WaitForText(string key, params object[] arguments)
    {
        var words = Services.Get<Texts>().Get(key, arguments);
        Game.WaitForExternal(() => Game.Game.Scenes.All<Label>().Any(label => label.Text == words), what: words);
    }

    public void WaitForScene(params string[] names) => Game.WaitForExternal(() => names.Contains(Game.Game.Scenes.Active?.Name)
        && Game.Game.Display.Cover is null && Services.Get<Scenes.SceneSystem>().LoadingQueue.Count == 0, what: string.Join(" or ", names));

    /// <summary>Signs a user in on the login page.</summary>
    public void LogIn(UserType type, string name)
    {
        WaitFor(type.ToString());
        // The page that logs the previous user out may still be loading.
        Game.WaitForExternal(() => BrowserDriver.Visit.IsCompleted);
        BrowserDriver.Name = name;
        Tap(type.ToString());
    }

    /// <summary>Passes the parental gate by entering the digits that it shows as words.</summary>
    public void PassGate()
    {
        WaitFor("0");
        Assert.IsType<NumberWordsGate>(Services.Get<Screens>().Open[^1]);
        foreach (var digit in new ParentDriver(Game).ReadGate()) Tap($"{digit}");
        Game.Wait(1);
    }

    /// <summary>Signs the greeted pupil out, so that another one can log in.</summary>
    public void LogOutPupil()
    {
        Tap("somebody else");
        Tap("Pebblecap.Yes");
    }

    /// <summary>Opens the profile list from the main menu, and passes the parental gate if there is one.</summary>
    public void OpenChildren()
    {
        Tap("children");
        if (Services.Get<Screens>().Open[^1] is NumberWordsGate) PassGate();
    }

    /// <summary>Opens the menu with the teacher tools, and passes the parental gate if they are locked.</summary>
    public void OpenTeacherTools()
    {
        Tap("menu");
        if (Services.Get<TeacherMode>().Active) return;
        Tap("Pebblecap.StatusMenu.TeacherTools");
        PassGate();
    }

    /// <summary>Imports pupils from the main menu, while a teacher is signed in.</summary>
    public void ImportPupils(params string[] pupils)
    {
        OpenChildren();
        Tap("bring in");
        foreach (var pupil in pupils) Tick("pupil " + pupil);
        Tap("import");
        Game.WaitForExternal(() => pupils.All(pupil => Children.Get(pupil) is not null));
        WaitFor("bring in");
    }

    /// <summary>Ticks all unlocked check boxes whose names begin with this text, including those that are scrolled out of view.</summary>
    public void Tick(string begin)
    {
        Toggle[] boxes = [];
        Game.WaitForExternal(() => (boxes = [.. Game.Game.Scenes.All<Toggle>(includeInactive: true).Where(IsMeant)]).Length > 0);
        Game.RunOnMainThread(() =>
        {
            foreach (var box in boxes) box.Value = true;
        });

        bool IsMeant(Toggle box) => !box.Locked && box.GameObject.Name.StartsWith(begin, StringComparison.Ordinal);
    }

    /// <summary>Saves a screenshot in three window shapes. Fails if a text runs out of the window.</summary>
    public void SavePictures(string name)
    {
        Game.Wait(1.5);
        Look(name);
        foreach (var (shape, width, height) in new[] { ("square", 960, 720), ("upright", 720, 1280) })
        {
            Game.Game.Display.Resize(width, height);
            Game.Wait(0.2);
            Look($"{name}-{shape}");
        }
        Game.Game.Display.Resize(1280, 720);
        Game.Wait(0.2);
    }

    public void Type(string text)
    {
        Game.Wait(0.7);
        Game.Game.Input.Type(text);
        Game.Wait(0.5);
    }

    public void Dispose()
    {
        Game.Dispose();
        BrowserDriver.Dispose();
        Directory.Delete(folder, true);
        if (addresses is not null) File.Delete(addresses);
    }

    /// <summary>Gives the servers more time than for a player: the clock of a test runs faster than they answer.</summary>
    private static void Prepare(Game game) => game.Services.Bind(new PrePlaySyncSettings(Timeout: 3600));

    private void Look(string name)
    {
        Game.SavePicture(name);
        var outside = Game.Game.Scenes.All<Label>().Where(label => label is { IsActive: true, Text.Length: > 0 }
            && (label.FromScreen(default).X > -label.Pivot.X * label.Width
                || label.FromScreen(new(Game.Game.Display.Size.Width, 0)).X < (1 - label.Pivot.X) * label.Width));
        Assert.Empty(outside.Select(label => $"{name}: {label.Text}"));
    }

    private void SwitchOn()
    {
        Game = new TestGame(data, Arguments,
            [game => new BackendInstaller(LacksServiceAddresses ? null : addresses).Install(game.Services), AllContent.Install, SchoolProduct.Install, Prepare,
                more, .. Arguments.Contains(TesterMode.Argument) ? [TesterMode.Install] : Array.Empty<Action<Game>>()], TestTimeProvider);
        if (faultInjection is not null) Game.IsServerBusy = () => Services.Get<WebRequests>().PendingRequests > faultInjection.DelayedCount;
        Game.Game.Browser.Opener = BrowserDriver.Open;
        Game.Load("Login");
    }
}
