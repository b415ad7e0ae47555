namespace Pawnhollow;

/// <summary>Shows its object only during a battle. Add it to a child of the <see cref="BattleViewSystem"/>.</summary>
public sealed class BattleView : View
{
    public BattleView() => InvisibleOnStart = true;
}
