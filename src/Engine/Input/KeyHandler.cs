namespace Pawnhollow.Engine;

/// <summary>
/// Handles a key for its object. Only one handler gets each press: the foremost in the user interface, otherwise one in the world.
/// </summary>
public sealed class KeyHandler(Key key, Action? taken = null) : Component
{
    internal Key Key => key;

    internal void Take() => taken?.Invoke();
}
