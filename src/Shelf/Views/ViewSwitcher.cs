namespace Pawnhollow.Shelf;

/// <summary>Lets the view on its object come and go with each touch of a button, but not while a finger drags it.</summary>
public sealed class ViewSwitcher(Button button) : Component
{
    [Self] private readonly View view = null!;
    [Self] private readonly TouchArea touches = null!;

    private bool isDragging;

    /// <summary>Whether a touch counts for nothing while the view is dragged.</summary>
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
