namespace Pawnhollow.Shell;

/// <summary>What the screens of the game ask when the family of games stands around it.</summary>
public sealed class FamilyServiceLayer(Lazy<ParentsDoor> door, Lazy<FamilyNavigator> navigator) : IAppContextServiceLayer
{
    public bool ShowParentAreaButton => true;

    public bool OverrideParentAreaButton => true;

    public bool ShowProfileSessionMenu => false;

    public bool UsesExternalProfile => true;

    public bool IsRequestRateAppEnabled => false;

    public bool HasOtherGames => true;

    public void GoToParentArea() => door.Value.Open();

    public void GoToAppsHub() => _ = navigator.Value.GoToAppsHub();

    public Element MakeWhoPlays() => LaunchpadProfileButton.Make(92);

    public Element MakeBesideWhoPlays() => new SmallWorld(() => _ = navigator.Value.GoToLaunchpad());

    public Task<bool> RequestRateApp() => throw new NotSupportedException("Nobody asks for a review yet.");
}
