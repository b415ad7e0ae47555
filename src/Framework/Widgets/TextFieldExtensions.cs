namespace Pawnhollow.Framework;

public static class TextFieldExtensions
{
    /// <summary>Does something when Enter ends the writing, and not when the keyboard just goes elsewhere.</summary>
    public static void WhenEntered(this TextField field, Action entered) => field.Ended += _ =>
    {
        if (field.Game.Input.IsHeld(Key.Enter) || field.Game.Input.IsHeld(Key.PadEnter)) entered();
    };
}
