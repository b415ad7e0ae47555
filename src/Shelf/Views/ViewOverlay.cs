namespace Pawnhollow.Shelf;

/// <summary>Closes the view on its object when another element, such as the dim layer behind it, is clicked.</summary>
public sealed class ViewOverlay(Element overlay) : Component
{
    [Self] private readonly View view = null!;

    protected override void OnStarted() => overlay.GameObject.Get<TouchArea>().Clicked += _ => view.IfAlive()?.SetVisible(false);
}
