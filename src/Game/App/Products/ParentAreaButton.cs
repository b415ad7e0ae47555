namespace Pawnhollow;

/// <summary>
/// Opens the parent area outside the game when its button is clicked. Hides the button in products whose parent area is inside the game.
/// </summary>
public sealed class ParentAreaButton : Component
{
    [Self] private readonly Button button = null!;
    [Inject] private readonly IAppContextServiceLayer layer = null!;

    protected override void OnCreated()
    {
        button.Clicked += layer.GoToParentArea;
        GameObject.Active = layer is { ShowParentAreaButton: true, OverrideParentAreaButton: true };
    }
}
