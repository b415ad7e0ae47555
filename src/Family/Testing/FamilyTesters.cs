using System.Web;

namespace Pawnhollow.Family;

/// <summary>
/// Test tools of the family edition: three more pages in the debug menu, an overlay, and commands in deep links. Without
/// <c>--tester</c> all of them are off, whatever a link says.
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
        game.DeepLinks.Opened += one => _ = routineScope.Run(() => RunCommand(one));
    }

    /// <summary>Runs the commands of the deep link that opened the game. Completes when all resulting questions are answered.</summary>
    public Task RunFirst() => game.DeepLinks.First is { } first ? RunCommand(first) : Task.CompletedTask;

    /// <summary>Deletes the device secret, so that other games on this computer know only the account's name, and quits the game.</summary>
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
            log.Error(exception, "Deleting the device secret failed");
        }
    }

    /// <summary>Deletes the accounts shared by all games on this computer. Quits, or this game would share its own again.</summary>
    private async Task DeleteSharedLoginData()
    {
        await accounts.Clear();
        await screens.Ask(new Question("") { Detail = "Shared Login Data has been cleared. App restart required.", Yes = "ok" });
        game.Quit();
    }

    private async Task RunCommand(string address)
    {
        if (overlay is null || !Uri.TryCreate(address, UriKind.Absolute, out var uri)) return;
        var query = HttpUtility.ParseQueryString(uri.Query);
        if (query[DeepLinkParameters.EnableQAGUI] is not null) overlay.SetActive(true);
        if (query[DeepLinkParameters.DeleteDeviceSecret] is not null) _ = routineScope.Run(DeleteDeviceSecret);
        if (query[DeepLinkParameters.DeleteSharedLoginData] is not null) await DeleteSharedLoginData();
        // This parameter also works without a value.
        if (query[DeepLinkParameters.SendDiagnostics] is not null
            || query.GetValues(null)?.Contains(DeepLinkParameters.SendDiagnostics, StringComparer.OrdinalIgnoreCase) == true)
            await report.Send("Sent with deeplink");
    }
}
