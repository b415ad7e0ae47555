namespace Pawnhollow.Shelf;

public static class InputExtensions
{
    /// <summary>Whether the key was pressed in this frame while Control was held.</summary>
    public static bool WasPressedWithControl(this Input input, Key key) =>
        input.WasPressed(key) && (input.IsHeld(Key.LeftControl) || input.IsHeld(Key.RightControl));
}
