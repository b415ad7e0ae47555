namespace Pawnhollow.Shelf;

/// <summary>A view that is shown or hidden when another view changes.</summary>
public sealed class ViewComposite(View view, ViewCompositeMode mode = ViewCompositeMode.RespectState)
{
    private bool remembered;
    private bool mustRestore;

    /// <summary>
    /// Shows or hides this view after the other one has changed. <paramref name="wanted"/> is its visibility while the other one is shown.
    /// </summary>
    internal void Follow(bool isThere, bool wanted)
    {
        if (!view.IsAlive) return;
        if (mode == ViewCompositeMode.ForceState)
        {
            view.SetVisible(isThere ? wanted : !wanted);
        }
        else if (isThere)
        {
            // If the other view is shown twice in a row, keep the state from before the first time.
            if (!mustRestore) remembered = view.Visible;
            mustRestore = true;
            view.SetVisible(wanted);
        }
        else if (mustRestore)
        {
            mustRestore = false;
            view.SetVisible(remembered);
        }
    }
}
