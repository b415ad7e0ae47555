namespace Pawnhollow.Scenes;

/// <summary>Blocks touches, keyboard focus and Escape for everything behind it while it is active.</summary>
public sealed class InputBlocker : Group
{
    public InputBlocker() : base("Shield")
    {
        this.FillWindow();
        Solid = true;
        GameObject.Add(new KeyHandler(Key.Escape));
    }

    /// <summary>Clears the keyboard focus and cancels touches that began before the transition.</summary>
    protected override void OnEnabled()
    {
        base.OnEnabled();
        Game.Input.Focus.Control = null;
        Game.Input.CancelTouches();
    }
}
