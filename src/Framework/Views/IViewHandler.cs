namespace Pawnhollow.Framework;

/// <summary>Takes part when the view on the same object is shown or hidden, for example with a fade, a movement or another view.</summary>
public interface IViewHandler
{
    /// <summary>A handler that is disabled when the view starts is never called.</summary>
    bool Enabled { get; }

    /// <summary>Plays the animation from the current state to the new one. Stopped if the view changes its direction meanwhile.</summary>
    Task SetVisibleAnimation(bool visible);
}
