namespace Pawnhollow.Shelf;

/// <summary>Shows or hides views; the state is their visibility. Does not wait for their animations.</summary>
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
