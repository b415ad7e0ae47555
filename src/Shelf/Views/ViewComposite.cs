namespace Pawnhollow.Shelf;

/// <summary>A view that is shown or hidden when another view changes.</summary>
public sealed class ViewComposite(View view, ViewCompositeMode mode = ViewCompositeMode.RespectState)
{
    private bool remembered;
    private bool mustRestore;

    /// <summary>
    /// Called when the other view was shown or hidden. <paramref name="wanted"/> is the visibility of this view while the other one is
    /// shown.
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
