namespace Pawnhollow.Shelf;

/// <summary>Lets a view take touches only while it is there.</summary>
public sealed class ViewTouchHandler : Component, IViewHandler, IViewInitializer
{
    [Self] private readonly TouchArea touches = null!;

    public void Initialize(bool visible) => touches.Enabled = visible;

    public Task SetVisibleAnimation(bool visible)
    {
        touches.Enabled = visible;
        return Task.CompletedTask;
    }
}
