namespace Pawnhollow.Shelf;

/// <summary>A view whose show and hide animations can be awaited.</summary>
public interface IViewAsync : IView
{
    /// <summary>
    /// Shows or hides the view and completes when the animation has ended. A later call replaces this one, which then completes too.
    /// </summary>
    Task AnimateVisible(bool visible);
}
