using System.Numerics;

namespace Pawnhollow;

/// <summary>A banner at the upper edge of the screen with the title of a battle. It moves along with the camera.</summary>
public sealed class BattleFlagView : View
{
    /// <summary>In a narrower window it gets smaller, so that there is room for the buttons at its sides.</summary>
    private const float SmallestWindow = 770;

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
            titleText.GameObject.Scale = new Vector2(MathF.Min(1, TitleWidth / titleText.Bounds.Width));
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
        foreach (var animator in GameObject.AllBelow<Animator>()) animator.Trigger(visible ? "Show" : "Hide");
    }

    protected override void LateUpdate()
    {
        if (Game.Display.Camera is not { } camera) return;
        // However much the camera shows, the banner is always as large on the screen, as buttons are.
        var window = Game.Display.CanvasSize;
        var size = camera.View.Height * Units.PixelsPerUnit / window.Y * Math.Min(1, window.X / SmallestWindow);
        GameObject.Scale = new Vector2(size);
        GameObject.WorldPosition = new Vector2(camera.View.MidX, camera.View.Bottom - VerticalOffset * size);
    }
}
