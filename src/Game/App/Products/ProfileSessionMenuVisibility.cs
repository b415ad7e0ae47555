namespace Pawnhollow;

/// <summary>Its object is there only where the child who plays has a menu.</summary>
public sealed class ProfileSessionMenuVisibility : Component
{
    [Inject] private readonly IAppContextServiceLayer layer = null!;

    protected override void Started() => Thing.Active = layer.ShowProfileSessionMenu;
}
