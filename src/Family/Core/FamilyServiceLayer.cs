namespace Pawnhollow.Family;

/// <summary>Connects the screens of the game with the family edition: its profiles, its pages for parents and its other games.</summary>
public sealed class FamilyServiceLayer(Lazy<FamilyNavigator> navigator, Lazy<ParentsNavigator> parents, Lazy<Players> players,
    Lazy<AccountOverview> overview, Lazy<RateAppManager> rating, Lazy<InternetGate> internet, BackendSettings backend, ServiceAddresses addresses,
    LoginStore store, LaunchSettings settings)
    : IAppContextServiceLayer
{
    public bool ShowParentAreaButton => true;

    public bool OverrideParentAreaButton => true;

    public bool ShowProfileSessionMenu => false;

    public bool UsesExternalProfile => true;

    /// <summary>
    /// Asks parents for a rating only if the game can handle both answers: a rating page, a feedback service and a connection are needed.
    /// </summary>
    public bool IsRequestRateAppEnabled => !backend.IsOffline && backend.Addresses.Pages.Ratings.Length > 0 && addresses.Feedback.Length > 0
        && internet.Value.IsInternetReachable();

    /// <summary>
    /// Whether to offer the other games. False during the first launches, so that nothing leads a child away before the family knows this
    /// game.
    /// </summary>
    public bool HasOtherGames => store.Data.StartCount > settings.StartsBeforeShowingAppsHub;

    /// <summary>If the login has ended, new progress stays on this computer, and a parent sees no other sign of that.</summary>
    public string? ParentMessage => overview.Value.HasLoginEnded ? "Account.LoginEnded.Title" : null;

    public bool MustChooseProfile() => players.Value.MustChoose();

    public void GoToProfiles() => _ = navigator.Value.GoToProfiles();

    public void GoToParentArea() => _ = parents.Value.GoToParents();

    public void GoToAppsHub() => _ = navigator.Value.GoToAppsHub();

    public Element MakeProfileButton() => LaunchpadProfileButton.Make(92);

    /// <summary>Creates a button to the other games, or an empty group until they are offered.</summary>
    public Element MakeIslandsButton() => HasOtherGames
        ? new OtherGamesButton(() => _ = navigator.Value.GoToLaunchpad())
        : new Group("Nothing yet");

    public async Task<bool> RequestRateApp() => await rating.Value.RequestRateApp() == RateAppDialogResult.RatingRequested;
}
