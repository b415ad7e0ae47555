namespace Pawnhollow.Shelf;

/// <summary>A view that follows a main view: it is shown or hidden when the main view changes.</summary>
public sealed class ViewComposite(View view, ViewCompositeMode mode = ViewCompositeMode.RespectState)
{
    private bool remembered;
    private bool mustRestore;

    /// <summary>Updates this view after the main view was shown or hidden.</summary>
    /// <param name="isThere">Whether the main view is shown now.</param>
    /// <param name="wanted">Whether this view is visible while the main view is shown.</param>
    internal void Follow(bool isThere, bool wanted)
    {
        if (!view.IsAlive) return;
        if (mode == ViewCompositeMode.ForceState)
        {
            view.SetVisible(isThere ? wanted : !wanted);
        }
        else if (isThere)
        {
            // If the main view is shown twice in a row, keep the state from before the first time.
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
