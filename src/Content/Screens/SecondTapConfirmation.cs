namespace Pawnhollow.Content;

/// <summary>For what a child could regret: the first touch makes the button hop, and a hand asks for a second one, which counts.</summary>
public static class SecondTapConfirmation
{
    /// <summary>Seconds in which the second touch counts, and the hand is seen.</summary>
    private const double TimeToThink = 5;

    /// <param name="button">The one to be touched twice.</param>
    /// <param name="act">What it does then.</param>
    /// <param name="isGrave">Says whether there is anything to regret; otherwise one touch is enough.</param>
    public static Button RequireSecondTap(this Button button, Action act, Func<bool>? isGrave = null)
    {
        var sign = new SecondTapHint();
        button.Clicked += () =>
        {
            if (sign.IsShown || isGrave is not null && !isGrave())
            {
                sign.Hide();
                act();
                return;
            }
            _ = button.Hop();
            sign.Show(TimeToThink);
        };
        return button.Holding(sign.At(Anchor.Middle, 4, -14));
    }
}
