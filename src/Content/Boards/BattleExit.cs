namespace Pawnhollow.Content;

/// <summary>The way out of a battle.</summary>
public static class BattleExit
{
    public static Canvas Make(Action leave) => new("Battle exit") { new Button(icon: "leave").RequireSecondTap(leave).At(Anchor.TopLeft, 28, 28) };
}
