namespace Pawnhollow.Framework;

public static class TextFieldExtensions
{
    /// <summary>Does something when Enter ends the writing, and not when the keyboard just goes elsewhere.</summary>
    public static void WhenEntered(this TextField field, Action entered) => field.Ended += _ =>
    {
        if (field.Game.Input.IsHeld(Key.Enter) || field.Game.Input.IsHeld(Key.PadEnter)) entered();
    };

    /// <summary>Enter uses a control. While that can't be used, for example since a name is taken, the user writes on where he was.</summary>
    public static void WhenEntered(this TextField field, Control control) => field.WhenEntered(() =>
    {
        var isRefused = control.IsLocked;
        control.Activate();
        if (isRefused) field.TakeBack();
    });
}
