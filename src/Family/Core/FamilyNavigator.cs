using Pawnhollow.Localisation;
using Pawnhollow.Scenes;

namespace Pawnhollow.Family;

/// <summary>All ways between the screens of the family and the game.</summary>
public sealed class FamilyNavigator(Game game, SceneSystem scenes, Screens screens, SpinnerView spinner, Routines routines, Browser browser,
    LocaleManager locales, BackendSettings backend, LaunchLink link, InternetGate internet, Session session, FamilyLoginAccessController login,
    IProfileManager children, CurrentProfile current, ChildMaker maker, AccountChildren account, ChildQuestions questions, ParentsGates gates,
    LoginMenu menu, LogoutMenu logout, LaunchSettings? launch = null, IAnalytics? analytics = null)
{
    /// <summary>By this name the game knows its own title.</summary>
    private const string Title = "Title";

    /// <summary>So long nothing is shown, in seconds: mostly it is done by then.</summary>
    private const double BeforeWaiting = 0.35;

    private readonly LaunchSettings settings = launch ?? new();
    private bool hasStarted;

    /// <summary>From where somebody went to the settings.</summary>
    private string origin = Title;

    /// <summary>Whether somebody goes somewhere just now. Who wants to go elsewhere has to wait.</summary>
    public bool IsOnTheWay { get; private set; }

    /// <summary>Whether whoever is here has come through the gate.</summary>
    public bool IsGrownUp { get; private set; }

    /// <summary>Whether an account with a name is signed in.</summary>
    public bool HasAccount => !backend.IsOffline && login.LoggedIn && !login.CurrentUserIsStubUser;

    /// <summary>Somebody plays, and at once: the story begins, or goes on where the child was.</summary>
    public Task GoToGame() => Go(Enter);

    /// <summary>The title of the game, with whoever played last.</summary>
    public Task GoToTitle() => Go(async () =>
    {
        Tell();
        await FindWhoPlays();
        await scenes.LoadScene(Title);
    });

    /// <summary>
    /// After a start. Whoever comes from another game plays at once; several children are asked who plays, also when that game names
    /// somebody whom nobody knows here. One alone never is, and comes to the islands only when it knows its game well.
    /// </summary>
    public Task GoOn()
    {
        if (link.HasReferrer && (children.Count < 2 || link.ProfileId is not { } id || children.Get(id) is not null)) return GoToGame();
        if (children.Count > 1 || session.Data.SessionCount > settings.SessionsBeforeShowingAppsHub) return GoToIslands();
        return Go(async () =>
        {
            Tell();
            await FindWhoPlays();
            // It shows the same lawn.
            scenes.LoadSceneAtOnce(Title);
        });
    }

    /// <summary>The islands of all games from above, where one touches who plays.</summary>
    public Task GoToIslands() => Go(async () => await scenes.LoadScene(nameof(IslandsOverview)));

    /// <summary>All games of the family, with this one in the middle.</summary>
    public Task GoToLaunchpad() => Go(async () =>
    {
        analytics?.LogEvent("Open Launchpad");
        await scenes.LoadScene(nameof(Launchpad));
    });

    /// <summary>The same for who sees the islands already.</summary>
    public Task GoToLaunchpadAtOnce() => Go(() =>
    {
        scenes.LoadSceneAtOnce(nameof(Launchpad));
        return Task.CompletedTask;
    });

    /// <summary>All games of the family on a small planet, for who comes out of this one.</summary>
    public Task GoToAppsHub() => Go(async () => await scenes.LoadScene(nameof(AppsHub)));

    /// <summary>Lets a child play, with what it has found elsewhere since the start. Nobody asks it anything more.</summary>
    public Task Play(string id) => Go(async () =>
    {
        if (children.Get(id) is { } child)
        {
            children.Current = child;
            await SoonSeen(account.CatchUp(child));
        }
        await Enter();
    });

    /// <summary>What is for grown-ups: the children and their account. Whoever has none is asked whether he wants one.</summary>
    public Task GoToParents() => Go(async () =>
    {
        analytics?.LogEvent("Reach In-game Parent Gate Screen");
        if (!await GoThroughParentGate()) return;
        if (!backend.IsOffline && !HasAccount) await menu.Open();
        analytics?.LogEvent("Reach Profile Screen");
        await Show(nameof(WhoPlays));
    });

    public Task AddChild() => Go(async () =>
    {
        if (await questions.Add("profile menu") is not null) analytics?.LogEvent("Create Profile");
    });

    /// <summary>Behind the gate lie account, children and language. Nobody plays meanwhile.</summary>
    public Task GoToSettings() => Go(async () =>
    {
        if (!await GoThroughParentGate()) return;
        analytics?.LogEvent("Open Settings");
        origin = game.Scenes.Active!.Name;
        await scenes.LoadScene(nameof(FamilySettings));
    });

    /// <summary>Back to where somebody came from, with whoever plays now.</summary>
    public Task LeaveSettings() => Go(async () =>
    {
        await FindWhoPlays();
        await scenes.LoadScene(origin);
    });

    /// <summary>A family leaves this computer.</summary>
    /// <param name="offersOther">Whether somebody is asked at once as whom he wants to go on.</param>
    public Task LogOut(bool offersOther = false) => Go(async () =>
    {
        if (!await logout.Open()) return;
        if (offersOther && await LogInAnew()) await Arrive();
        else await scenes.LoadScene(nameof(FamilyIntro));
    });

    /// <summary>That is done on a page, where it is asked again. The game ends meanwhile: nothing of it shall come back to the account.</summary>
    public Task DeleteAccount() => Go(async () =>
    {
        if (await Browse(backend.Addresses.Pages.DeleteAccount)) game.Quit();
    });

    /// <summary>Lets a parent use an account that there is already.</summary>
    public Task LogIn() => Go(async () =>
    {
        if (await GoThroughParentGate() && await menu.Open()) await Arrive();
    });

    /// <summary>A page of the maker, in the language that is spoken here.</summary>
    public Task OpenPage(string address) => Go(async () =>
    {
        if (await gates.AskShape()) await Browse(address);
    });

    /// <summary>
    /// Opens a page of the maker for whoever has come through a gate, in the language that is spoken here. When that does not work he is told,
    /// and it ends with false.
    /// </summary>
    public async Task<bool> Browse(string address)
    {
        if (browser.Open(AddressIn(locales.CurrentLocaleUI.CultureName, address))) return true;
        await screens.Ask(Problem.Explain(detail: address));
        return false;
    }

    /// <summary>The address of a page in a language. A place on the page stays at the end.</summary>
    public static string AddressIn(string language, string address)
    {
        var end = address.IndexOf('#') is >= 0 and var mark ? mark : address.Length;
        return $"{address[..end]}{(address.Contains('?') ? '&' : '?')}lang={Uri.EscapeDataString(language)}{address[end..]}";
    }

    public Task<bool> GoThroughParentGate() => gates.AskYearOfBirth();

    private async Task Enter()
    {
        Tell();
        await FindWhoPlays();
        await current.ComeIn(child => child.Get<StoryDoor>().Enter());
    }

    private Task FindWhoPlays() => SoonSeen(maker.FindWhoPlays());

    /// <summary>Who waits for long sees that it goes on.</summary>
    private async Task SoonSeen(Task work)
    {
        var sign = routines.Run(async () =>
        {
            await RealSeconds(BeforeWaiting);
            spinner.SetVisible(true, this);
        });
        try
        {
            await work;
        }
        catch (Exception exception) when (children.Count == 0 && exception is not OperationCanceledException)
        {
            game.Log.Fail(exception, "Nobody could be found who plays, so a parent is asked");
            // It would lie over the question.
            sign.Stop();
            spinner.SetVisible(false, this);
            await questions.Add("Onboarding next clicked", mayBeSkipped: true);
        }
        finally
        {
            sign.Stop();
        }
    }

    private async Task Show(string scene)
    {
        IsGrownUp = true;
        try
        {
            await scenes.LoadScene(scene);
        }
        finally
        {
            IsGrownUp = false;
        }
    }

    /// <summary>Whoever has just logged in sees his children.</summary>
    private async Task Arrive()
    {
        if (children.Count < 2) await FindWhoPlays();
        await Show(children.Count > 1 ? nameof(WhoPlays) : Title);
    }

    private async Task<bool> LogInAnew()
    {
        if (!await internet.EnsureInternetReachable(mayQuit: true)) return false;
        spinner.SetVisible(true, this);
        try
        {
            await login.CreateStubUser();
        }
        catch (LoginAccessException exception)
        {
            game.Log.Info($"The next start makes an account: {exception.GetBaseException().Message}");
            return false;
        }
        finally
        {
            spinner.SetVisible(false, this);
        }
        return await menu.Open();
    }

    /// <summary>
    /// One way at a time, whoever touches everything twice. It belongs to nobody's screen, since that goes with it. One that is barred fails
    /// nobody: whoever is still where he was can try again.
    /// </summary>
    private async Task Go(Func<Task> way)
    {
        if (IsOnTheWay) return;
        IsOnTheWay = true;
        try
        {
            await routines.Run(way);
        }
        catch (Exception exception) when (exception is not OperationCanceledException)
        {
            game.Log.Fail(exception, $"The way from {game.Scenes.Active}");
        }
        finally
        {
            IsOnTheWay = false;
            spinner.SetVisible(false, this);
        }
    }

    private void Tell()
    {
        analytics?.SetUserProperty("is_stub_user", session.Data.IsStubUser);
        if (hasStarted) return;
        hasStarted = true;
        analytics?.LogEvent("Start Game", new Dictionary<string, object> { ["session_count"] = session.Data.SessionCount });
    }
}
