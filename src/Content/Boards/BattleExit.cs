namespace Pawnhollow.Content;

/// <summary>The way out of a battle: the first touch makes the button hop, and only a second one soon after it leaves.</summary>
public static class BattleExit
{
    /// <summary>Seconds in which the second touch counts.</summary>
    private const double TimeToThink = 3;

    public static Canvas Make(Action leave)
    {
        var button = new Button(icon: "leave");
        var asked = double.NegativeInfinity;
        button.Clicked += () =>
        {
            var now = button.Game.Clock.RealTime;
            if (now - asked <= TimeToThink) leave();
            else _ = button.Hop();
            asked = now;
        };
        return new Canvas("Battle exit") { button.At(Anchor.TopLeft, 28, 28) };
    }
}
