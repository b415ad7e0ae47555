namespace Pawnhollow.Framework;

public static class TextFieldExtensions
{
    /// <summary>Runs an action when the user presses Enter, but not when the field loses the keyboard focus for another reason.</summary>
    public static void WhenEntered(this TextField field, Action entered) => field.Ended += _ =>
    {
        if (field.Game.Input.IsHeld(Key.Enter) || field.Game.Input.IsHeld(Key.PadEnter)) entered();
    };

    /// <summary>
    /// Activates a control when the user presses Enter. If the control is locked, for example because a name is taken, the field keeps the
    /// keyboard focus and the caret.
    /// </summary>
    public static void WhenEntered(this TextField field, Control control) => field.WhenEntered(() =>
    {
        // Nobody has read a page that has only just appeared. So ignore a second Enter, like the second tap of a double tap.
        var isUnread = !control.Touchable && !field.WasEdited;
        var isRefused = control.IsLocked || isUnread;
        if (!isUnread) control.Activate();
        if (isRefused) field.RestoreFocus();
    });

    /// <summary>Selects the whole text on each tap. A number that the user types then replaces the old one.</summary>
    public static void SelectWhenTapped(this TextField field) => field.TouchArea.Clicked += _ => field.Select();
}
