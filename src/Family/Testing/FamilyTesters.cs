using System.Web;

namespace Pawnhollow.Family;

/// <summary>
/// What those who test the family's game have besides their usual drawer: three pages in it, words over everything else, and links that do
/// things. Without <c>--tester</c> there is none of it, whatever a link says.
/// </summary>
public sealed class FamilyTesters(Game game, LaunchLink link, FamilyLoginAccessController login, SharedKeystore accounts, ProblemReport report,
    Screens screens, RoutineScope routineScope, Log log)
    : IStartable
{
    private QAGUI? overlay;

    public void Start()
    {
        if (!link.IsTester) return;
        var home = game.Scenes.PersistentScene;
        overlay = QAGUI.AddTo(home);
        home.Add(new GameObject("Family", new Debugger("Family", "profile", () => new FamilyDebugMenu(overlay)) { DisplayPriority = 40 }));
        home.Add(new GameObject("SplitTool", new Debugger("Remote", "language", () => new SplitToolMenu()) { DisplayPriority = 30 }));
        home.Add(new GameObject("Start", new Debugger("Start", "world", () => new TestConfigurationView()) { DisplayPriority = 20 }));
        game.DeepLinks.Opened += one => _ = routineScope.Run(() => Hear(one));
    }

    /// <summary>Does what the link says that opened the game. Ends when all questions that come of it are answered.</summary>
    public Task HearFirst() => game.DeepLinks.First is { } first ? Hear(first) : Task.CompletedTask;

    /// <summary>Lets other games on this computer know the account by its name only, and ends the game.</summary>
    public async Task DeleteDeviceSecret()
    {
        log.Info("Delete Device Secret Deeplink Activated!");
        try
        {
            await login.DeleteDeviceSecret();
            game.Quit();
        }
        catch (LoginAccessException exception)
        {
            log.Error(exception, "Deleting the device secret");
        }
    }

    /// <summary>Lets all games on this computer forget their accounts. This one ends, or it would tell the others of its own again.</summary>
    private async Task DeleteSharedLoginData()
    {
        await accounts.Clear();
        await screens.Ask(new Question("") { Detail = "Shared Login Data has been cleared. App restart required.", Yes = "ok" });
        game.Quit();
    }

    private async Task Hear(string address)
    {
        if (overlay is null || !Uri.TryCreate(address, UriKind.Absolute, out var uri)) return;
        var query = HttpUtility.ParseQueryString(uri.Query);
        if (query[DeepLinkParameters.EnableQAGUI] is not null) overlay.SetActive(true);
        if (query[DeepLinkParameters.DeleteDeviceSecret] is not null) _ = routineScope.Run(DeleteDeviceSecret);
        if (query[DeepLinkParameters.DeleteSharedLoginData] is not null) await DeleteSharedLoginData();
        // This one counts without a value too.
        if (query[DeepLinkParameters.SendDiagnostics] is not null
            || query.GetValues(null)?.Contains(DeepLinkParameters.SendDiagnostics, StringComparer.OrdinalIgnoreCase) == true)
            await report.Send("Sent with deeplink");
    }
}
