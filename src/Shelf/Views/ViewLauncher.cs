namespace Pawnhollow.Shelf;

/// <summary>Toggles a view with the button on the same object.</summary>
public sealed class ViewLauncher(View view) : Component
{
    [Self] private readonly Button button = null!;

    protected override void OnStarted() => button.Clicked += Switch;

    protected override void OnDestroyed() => button.Clicked -= Switch;

    private void Switch() => view.IfAlive()?.SetVisible(!view.Visible);
}
