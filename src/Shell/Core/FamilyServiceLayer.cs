namespace Pawnhollow.Shell;

/// <summary>What the screens of the game ask when the family of games stands around it.</summary>
public sealed class FamilyServiceLayer(Lazy<ParentsDoor> door) : IAppContextServiceLayer
{
    public bool ShowParentAreaButton => true;

    public bool OverrideParentAreaButton => true;

    public bool ShowProfileSessionMenu => false;

    public bool UsesExternalProfile => true;

    public bool IsRequestRateAppEnabled => false;

    public void GoToParentArea() => door.Value.Open();

    public Element MakeWhoPlays() => LaunchpadProfileButton.Make(92);

    public Task<bool> RequestRateApp() => throw new NotSupportedException("Nobody asks for a review yet.");
}
