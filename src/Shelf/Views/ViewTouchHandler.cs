namespace Pawnhollow.Shelf;

/// <summary>Disables the touch area of a view while the view is hidden.</summary>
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
