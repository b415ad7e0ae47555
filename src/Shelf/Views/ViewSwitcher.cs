namespace Pawnhollow.Shelf;

/// <summary>Toggles the view on its object with a button, by default not while the view is dragged.</summary>
public sealed class ViewSwitcher(Button button) : Component
{
    [Self] private readonly View view = null!;
    [Self] private readonly TouchArea touches = null!;

    private bool isDragging;

    /// <summary>Ignores the button while the view is dragged.</summary>
    public bool CancelOnDrag { get; init; } = true;

    protected override void OnStarted()
    {
        button.Clicked += Switch;
        touches.DragBegan += Begin;
        touches.DragEnded += End;
    }

    protected override void OnDestroyed()
    {
        button.Clicked -= Switch;
        touches.DragBegan -= Begin;
        touches.DragEnded -= End;
    }

    private void Begin(Touch touch) => isDragging = true;

    private void End(Touch touch) => isDragging = false;

    private void Switch()
    {
        if (!(CancelOnDrag && isDragging)) view.SetVisible(!view.Visible);
    }
}
