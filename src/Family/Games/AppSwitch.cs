namespace Pawnhollow.Family;

/// <summary>
/// The one way to another game of the family. One that is on this computer opens with a link that tells who comes from where; of any other
/// a grown-up sees its page.
/// </summary>
public sealed class AppSwitch(FamilyPrograms programs, ParentGate gate, PublisherPages pages, FamilyLoginAccessController login,
    FamilyProfileEditor editor, BackendSettings backend, Screens screens, AppInfo app, Game game, IAnalytics analytics)
{
    /// <summary>So many seconds a game may need until it is seen. Who touches it again meanwhile does not open it twice.</summary>
    private const double TimeToCome = 3;

    private double isComingUntil;

    /// <summary>The identifier of the game that runs.</summary>
    private string Self => app.BundleId ?? "";

    public bool IsThisApp(AppItem item) => item.CurrentPlatformUri == Self;

    /// <summary>Whether it is on this computer. The game that runs always is.</summary>
    public bool IsHere(AppItem item) => IsThisApp(item) || programs.Find(item) is not null;

    /// <summary>Whether anything leads there: it is on this computer, or has a page on which parents get it.</summary>
    public bool CanOpen(AppItem item) => IsHere(item) || backend.Addresses.Pages.Store.Length > 0;

    /// <param name="item">The game to open.</param>
    /// <param name="onThisApp">What to do when it is the one that runs.</param>
    /// <param name="query">What else the link tells. Nothing of it is replaced.</param>
    public async Task OpenApp(AppItem item, Action onThisApp, IReadOnlyDictionary<string, string>? query = null)
    {
        if (IsThisApp(item))
        {
            onThisApp();
        }
        else if (programs.Find(item) is { } program)
        {
            if (game.Clock.RealTime < isComingUntil) return;
            Tell("AppsHub Open Installed App", item);
            if (programs.Open(program, MakeLink(item, query))) isComingUntil = game.Clock.RealTime + TimeToCome;
            else await screens.Ask(ErrorDialogs.Explain());
        }
        else if (CanOpen(item) && await gate.AskYearOfBirth())
        {
            Tell("AppsHub See Uninstalled App", item);
            await pages.Open(backend.Addresses.Pages.Store, item.CurrentPlatformUri);
        }
    }

    /// <summary>The link that opens a game and tells it who comes from where.</summary>
    public string MakeLink(AppItem item, IReadOnlyDictionary<string, string>? query = null)
    {
        var told = new OrderedDictionary<string, string>(query ?? new Dictionary<string, string>());
        told.TryAdd(DeepLinkParameters.ReferrerApp, Self);
        if (login.LoggedIn) told.TryAdd(DeepLinkParameters.UserId, login.CurrentUserId);
        if (editor.Current is { } child) told.TryAdd(DeepLinkParameters.ReferrerProfile, child.Id);
        if (game.Scenes.PersistentScene.Find<QAGUI>() is { Active: true }) told[DeepLinkParameters.EnableQAGUI] = "true";
        var link = item.DeepLink;
        if (!string.IsNullOrWhiteSpace(item.Path) && link.EndsWith("://", StringComparison.Ordinal)) link = $"{link}{item.Path.TrimEnd('/')}/";
        return $"{link}?{string.Join('&', told.Select(pair => $"{Uri.EscapeDataString(pair.Key)}={Uri.EscapeDataString(pair.Value)}"))}";
    }

    private void Tell(string what, AppItem item) => analytics.LogEvent(what, new Dictionary<string, object> { ["app"] = item.DeepLink });
}
