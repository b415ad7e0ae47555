namespace Pawnhollow;

/// <summary>Its button leads out of the game to what is for grown-ups, and is there only where that lies outside.</summary>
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
