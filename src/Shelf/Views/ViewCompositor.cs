namespace Pawnhollow.Shelf;

/// <summary>While the view on its object is shown, shows the included views and hides the excluded ones.</summary>
public sealed class ViewCompositor : Component, IViewHandler
{
    public List<ViewComposite> Includes { get; init; } = [];

    public List<ViewComposite> Excludes { get; init; } = [];

    public Task SetVisibleAnimation(bool visible)
    {
        foreach (var one in Includes) one.Follow(visible, wanted: true);
        foreach (var one in Excludes) one.Follow(visible, wanted: false);
        return Task.CompletedTask;
    }
}
