namespace Pawnhollow;

/// <summary>What the screens of the game find around it when it runs alone: nothing, since it has all that it needs in itself.</summary>
public sealed class DefaultServiceLayer : IAppContextServiceLayer
{
    public bool ShowParentAreaButton => true;

    public bool OverrideParentAreaButton => false;

    public bool ShowProfileSessionMenu => false;

    public bool UsesExternalProfile => false;

    public bool IsRequestRateAppEnabled => false;

    public void GoToParentArea() => throw new NotSupportedException("The game alone has no parents' area outside itself.");

    public Task<bool> RequestRateApp() => throw new NotSupportedException("The game alone asks nobody for a review.");
}
