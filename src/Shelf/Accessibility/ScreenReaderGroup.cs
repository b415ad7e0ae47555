namespace Pawnhollow.Shelf;

/// <summary>Lets the user of a screen reader navigate the elements of the view on its object while the view is visible.</summary>
public sealed class ScreenReaderGroup : Component
{
    [Self] private readonly View view = null!;
    [Inject(Optional = true)] private readonly AccessibilityManager? accessibility = null;

    protected override void OnCreated()
    {
        view.VisibleChanged += Follow;
        // Also raised when the view starts.
        view.VisibleAnimated += Follow;
    }

    protected override void OnDestroyed()
    {
        view.VisibleChanged -= Follow;
        view.VisibleAnimated -= Follow;
        accessibility?.SetGroupOpen(GameObject, false);
    }

    private void Follow(IView view) => accessibility?.SetGroupOpen(GameObject, view.Visible);

    private void Follow(bool visible) => Follow(view);
}
