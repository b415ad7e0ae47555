namespace Pawnhollow.Shelf;

/// <summary>A view that says when it has come or gone.</summary>
public interface IViewAsync : IView
{
    /// <summary>Lets it come or go, and ends when it has. A later call takes over, and then this one ends too.</summary>
    Task AnimateVisible(bool visible);
}
