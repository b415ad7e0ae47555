namespace Pawnhollow;

/// <summary>A banner that drops from the upper edge of the screen with the title of a battle.</summary>
public sealed class BattleFlagView : View
{
    [Child(Optional = true)] private Label? titleText = null;

    public string Title
    {
        get;
        set
        {
            field = value;
            if (titleText is not null) titleText.Text = value;
        }
    } = "";

    protected override void OnAnimateVisible(bool visible)
    {
        foreach (var animator in Thing.AllBelow<Animator>()) animator.Trigger(visible ? "Show" : "Hide");
    }
}
