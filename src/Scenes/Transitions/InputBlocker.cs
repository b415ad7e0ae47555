namespace Pawnhollow.Scenes;

/// <summary>Keeps touches and the keyboard from all that lies behind it, for as long as it is there.</summary>
public sealed class InputBlocker : Group
{
    /// <summary>Farther than any notch reaches into the window.</summary>
    private const float Beyond = 400;

    public InputBlocker() : base("Shield")
    {
        this.Fill(-Beyond, -Beyond, -Beyond, -Beyond);
        Solid = true;
        GameObject.Add(new KeyHandler(Key.Escape));
    }

    /// <summary>What was held or had the keyboard when it came lets go.</summary>
    protected override void OnEnabled()
    {
        base.OnEnabled();
        Game.Input.Focus.Control = null;
        foreach (var touch in Game.Input.Touches.ToArray()) Game.Input.Cancel(touch.Finger);
    }
}
