namespace Pawnhollow.Content;

/// <summary>
/// Guards a button against accidental taps: the first tap only shows a hint, a later one within 5 s runs the action. Double taps, and those
/// of an impatient child, count as one.
/// </summary>
public static class SecondTapConfirmation
{
    /// <param name="button">The button to guard.</param>
    /// <param name="act">The action to run.</param>
    /// <param name="isGrave">Returns false if a single tap is enough now. Without it, a second tap is always needed.</param>
    public static Button RequireSecondTap(this Button button, Action act, Func<bool>? isGrave = null)
    {
        var hint = new SecondTapHint();
        var lastTap = double.NegativeInfinity;
        button.Clicked += () =>
        {
            var isRepeated = button.Game.Clock.RealTime - lastTap < Input.RepeatTime;
            lastTap = button.Game.Clock.RealTime;
            if (hint.IsShown && isRepeated) return;
            if (hint.IsShown || isGrave is not null && !isGrave())
            {
                hint.Hide();
                act();
                return;
            }
            _ = button.Hop();
            hint.Show();
        };
        return button.Holding(hint.At(Anchor.Middle, 4, -14));
    }
}
