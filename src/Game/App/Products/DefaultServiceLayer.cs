namespace Pawnhollow;

/// <summary>The service layer of the standalone product, which has no account menu, parent area or other games outside itself.</summary>
public sealed class DefaultServiceLayer : IAppContextServiceLayer
{
    public bool ShowParentAreaButton => true;

    public bool ShowProfileSessionMenu => false;

    public bool UsesExternalProfile => false;

    public bool IsRequestRateAppEnabled => false;

    public void GoToParentArea() => throw new NotSupportedException("The standalone game has no parent area outside itself.");

    public Task<bool> RequestRateApp() => throw new NotSupportedException("The standalone game does not ask for a review.");
}
