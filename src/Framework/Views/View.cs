namespace Pawnhollow.Framework;

/// <summary>A part of the screen that comes and goes.</summary>
public class View : Component
{
    public bool Visible { get; private set; }

    /// <summary>Lets it come or go in its own way.</summary>
    public void AnimateVisible(bool visible)
    {
        Visible = visible;
        OnAnimateVisible(visible);
    }

    protected virtual void OnAnimateVisible(bool visible) => Thing.Active = visible;
}
