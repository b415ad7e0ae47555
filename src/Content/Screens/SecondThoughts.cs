namespace Pawnhollow.Content;

/// <summary>For what a child could regret: the first touch makes the button hop, and only a second one soon after it counts.</summary>
public static class SecondThoughts
{
    /// <summary>Seconds in which the second touch counts.</summary>
    private const double TimeToThink = 3;

    /// <param name="button">The one to be touched twice.</param>
    /// <param name="act">What it does then.</param>
    /// <param name="isGrave">Says whether there is anything to regret; otherwise one touch is enough.</param>
    public static Button Twice(this Button button, Action act, Func<bool>? isGrave = null)
    {
        var asked = double.NegativeInfinity;
        button.Clicked += () =>
        {
            var now = button.Game.Clock.RealTime;
            if (now - asked <= TimeToThink || isGrave is not null && !isGrave()) act();
            else _ = button.Hop();
            asked = now;
        };
        return button;
    }
}
