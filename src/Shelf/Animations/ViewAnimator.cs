namespace Pawnhollow.Shelf;

/// <summary>Lets views come or go; its states say whether they are there. It does not wait for them.</summary>
public sealed class ViewAnimator(params IEnumerable<View> views) : StateAnimator<bool>
{
    private readonly View[] views = [.. views];

    protected override Task Apply(bool state, bool atOnce, CancellationToken token)
    {
        foreach (var view in views)
        {
            if (atOnce) view.SetVisible(state);
            else view.AnimateVisible(state);
        }
        return Task.CompletedTask;
    }
}
