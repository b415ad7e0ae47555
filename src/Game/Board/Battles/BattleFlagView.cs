using System.Numerics;

namespace Pawnhollow;

/// <summary>A banner at the upper edge of the screen with the title of a battle. It moves along with the camera.</summary>
public sealed class BattleFlagView : View
{
    [Child(Optional = true)] private WorldText? titleText = null;
    private bool isDown;

    public BattleFlagView() => InvisibleOnStart = true;

    public string Title
    {
        get;
        set
        {
            field = value;
            if (titleText is null) return;
            titleText.Text = value;
            titleText.Thing.Scale = new Vector2(MathF.Min(1, TitleWidth / titleText.Bounds.Width));
        }
    } = "";

    /// <summary>The room for the title, in pixels. A longer one gets smaller letters.</summary>
    public float TitleWidth { get; init; } = float.PositiveInfinity;

    /// <summary>How far below the edge it hangs, in units.</summary>
    public float VerticalOffset { get; init; } = 5;

    protected override void OnAnimateVisible(bool visible)
    {
        if (visible == isDown) return;
        isDown = visible;
        foreach (var animator in Thing.AllBelow<Animator>()) animator.Trigger(visible ? "Show" : "Hide");
    }

    protected override void LateStep()
    {
        if (Game.Display.Camera is not { } camera) return;
        // However much the camera shows, the banner is always as large on the screen.
        var size = camera.Size * 2 * Units.PixelsPerUnit / Units.ReferenceSize.Y;
        Thing.Scale = new Vector2(size);
        Thing.WorldPosition = new Vector2(camera.View.MidX, camera.View.Bottom - VerticalOffset * size);
    }
}
