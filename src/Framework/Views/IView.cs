namespace Pawnhollow.Framework;

/// <summary>A part of the screen that can be shown and hidden, usually with an animation.</summary>
public interface IView
{
    /// <summary>Whether the view is shown or about to be. Setting it calls <see cref="SetVisible"/>.</summary>
    bool Visible { get; set; }

    /// <summary>Raised when <see cref="SetVisible"/> changes <see cref="Visible"/>, before the animation has finished.</summary>
    event Action<IView> VisibleChanged;

    /// <summary>Starts to show or hide the view. <see cref="Settled"/> waits for the end of the animation.</summary>
    void SetVisible(bool visible);

    /// <summary>Waits until the view is fully shown or hidden, even if its direction changes meanwhile.</summary>
    Task Settled();
}
