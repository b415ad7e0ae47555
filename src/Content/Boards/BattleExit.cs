namespace Pawnhollow.Content;

/// <summary>The button that leaves a battle.</summary>
public static class BattleExit
{
    public static Canvas Make(Action leave) => new("Battle exit")
    {
        new Button(icon: "leave").RequireSecondTap(leave).At(Anchor.TopLeft, 28, 28).With(new HudObstacle()),
    };
}
