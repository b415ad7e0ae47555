namespace Pawnhollow;

/// <summary>What one sees on the screen as long as a battle lasts.</summary>
public sealed class BattleView : View
{
    public BattleView() => InvisibleOnStart = true;
}
