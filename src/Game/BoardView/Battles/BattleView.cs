namespace Pawnhollow;

/// <summary>The part of the screen that is shown only during a battle.</summary>
public sealed class BattleView : View
{
    public BattleView() => InvisibleOnStart = true;
}
