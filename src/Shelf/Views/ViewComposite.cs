namespace Pawnhollow.Shelf;

/// <summary>A view that another one changes as it comes and goes.</summary>
public sealed class ViewComposite(View view, ViewCompositeMode mode = ViewCompositeMode.RespectState)
{
    private bool remembered;
    private bool mustRestore;

    /// <summary>The other view has come or gone, and this one should be there or not while that is.</summary>
    internal void Follow(bool isThere, bool wanted)
    {
        if (!view.IsAlive) return;
        if (mode == ViewCompositeMode.ForceState)
        {
            view.SetVisible(isThere ? wanted : !wanted);
        }
        else if (isThere)
        {
            // Shown twice in a row, it still goes back to what was before.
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
