namespace Pawnhollow.Family;

/// <summary>
/// Opens another game of the publisher. An installed one is started with a link that names this game, the user and the profile; for any
/// other, an adult sees the store page.
/// </summary>
public sealed class AppSwitch(FamilyPrograms programs, ParentGate gate, PublisherPages pages, FamilyLoginAccessController login,
    Players players, BackendSettings backend, Screens screens, AppInfo app, Game game, IAnalytics analytics)
{
    /// <summary>Seconds in which further taps are ignored, so that a game that starts slowly is not opened twice.</summary>
    private const double LaunchTime = 3;

    private double isComingUntil;

    /// <summary>Identifier of the running game.</summary>
    private string Self => app.BundleId ?? "";

    public bool IsThisApp(AppItem item) => item.CurrentPlatformUri == Self;

    /// <summary>Returns whether a game is installed. True for the running game.</summary>
    public bool IsInstalled(AppItem item) => IsThisApp(item) || programs.Find(item) is not null;

    /// <summary>Returns whether a game is installed or has a store page.</summary>
    public bool CanOpen(AppItem item) => IsInstalled(item) || backend.Addresses.Pages.Store.Length > 0;

    /// <param name="item">The game to open.</param>
    /// <param name="onThisApp">Called instead if the game is the running one.</param>
    /// <param name="query">Additional parameters of the link. They take precedence over the user and referrer parameters.</param>
    public async Task OpenApp(AppItem item, Action onThisApp, IReadOnlyDictionary<string, string>? query = null)
    {
        if (IsThisApp(item))
        {
            onThisApp();
        }
        else if (programs.Find(item) is { } program)
        {
            if (game.Clock.RealTime < isComingUntil) return;
            LogEvent("AppsHub Open Installed App", item);
            if (programs.Open(program, MakeLink(item, query))) isComingUntil = game.Clock.RealTime + LaunchTime;
            else await screens.Ask(ErrorDialogs.Explain());
        }
        else if (CanOpen(item) && await gate.AskYearOfBirth())
        {
            LogEvent("AppsHub See Uninstalled App", item);
            await pages.Open(backend.Addresses.Pages.Store, item.CurrentPlatformUri);
        }
    }

    /// <summary>Returns the link that opens a game, with the running game, the user and the profile as parameters.</summary>
    public string MakeLink(AppItem item, IReadOnlyDictionary<string, string>? query = null)
    {
        var linkParameters = new OrderedDictionary<string, string>(query ?? new Dictionary<string, string>());
        linkParameters.TryAdd(DeepLinkParameters.ReferrerApp, Self);
        if (login.LoggedIn) linkParameters.TryAdd(DeepLinkParameters.UserId, login.CurrentUserId);
        if (players.Current is { } child) linkParameters.TryAdd(DeepLinkParameters.ReferrerProfile, child.IdInAccount);
        if (game.Scenes.PersistentScene.Find<QAGUI>() is { Active: true }) linkParameters[DeepLinkParameters.EnableQAGUI] = "true";
        var link = item.DeepLink;
        if (!string.IsNullOrWhiteSpace(item.Path) && link.EndsWith("://", StringComparison.Ordinal)) link = $"{link}{item.Path.TrimEnd('/')}/";
        return $"{link}?{string.Join('&', linkParameters.Select(pair => $"{Uri.EscapeDataString(pair.Key)}={Uri.EscapeDataString(pair.Value)}"))}";
    }

    private void LogEvent(string what, AppItem item) => analytics.LogEvent(what, new Dictionary<string, object> { ["app"] = item.DeepLink });
}
