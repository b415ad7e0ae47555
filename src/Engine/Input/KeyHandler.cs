namespace Pawnhollow.Engine;

/// <summary>
/// Takes presses of a key for its object. One press has one effect: the foremost taker in the interface gets it, then those in
/// the world, and no other taker sees it.
/// </summary>
public sealed class KeyHandler(Key key, Action? taken = null) : Component
{
    internal Key Key => key;

    internal void Take() => taken?.Invoke();
}
