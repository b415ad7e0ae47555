namespace Pawnhollow.Engine;

/// <summary>
/// Takes presses of a key for its object. One press has one effect: the foremost taker in the interface gets it, then those in
/// the world, and nobody else sees it.
/// </summary>
public sealed class KeyTaker(Key key, Action? taken = null) : Component
{
    public Key Key { get; set; } = key;

    public event Action? Pressed;

    internal void Take()
    {
        taken?.Invoke();
        Pressed.Raise();
    }
}
