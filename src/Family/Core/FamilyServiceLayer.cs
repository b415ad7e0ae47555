namespace Pawnhollow.Family;

/// <summary>What the screens of the game ask when the family of games stands around it.</summary>
public sealed class FamilyServiceLayer(Lazy<FamilyNavigator> navigator, Lazy<ParentsNavigator> parents, Lazy<RateAppManager> rating,
    Lazy<InternetGate> internet, BackendSettings backend, ServiceAddresses addresses, LoginStore store, LaunchSettings settings)
    : IAppContextServiceLayer
{
    public bool ShowParentAreaButton => true;

    public bool OverrideParentAreaButton => true;

    public bool ShowProfileSessionMenu => false;

    public bool UsesExternalProfile => true;

    /// <summary>Parents are not asked while nothing could come of either answer.</summary>
    public bool IsRequestRateAppEnabled => !backend.IsOffline && backend.Addresses.Pages.Ratings.Length > 0 && addresses.Feedback.Length > 0
        && internet.Value.IsInternetReachable();

    /// <summary>Once the family has got to know this one. Until then nothing leads a child away from it.</summary>
    public bool HasOtherGames => store.Data.StartCount > settings.StartsBeforeShowingAppsHub;

    public void GoToParentArea() => _ = parents.Value.GoToParents();

    public void GoToAppsHub() => _ = navigator.Value.GoToAppsHub();

    public Element MakeWhoPlays() => LaunchpadProfileButton.Make(92);

    /// <summary>A small world that leads to the islands of all games. Until there are others the place stays empty.</summary>
    public Element MakeBesideWhoPlays() => HasOtherGames
        ? new OtherGamesButton(() => _ = navigator.Value.GoToLaunchpad())
        : new Group("Nothing yet");

    public async Task<bool> RequestRateApp() => await rating.Value.RequestRateApp() == RateAppDialogResult.RatingRequested;
}
