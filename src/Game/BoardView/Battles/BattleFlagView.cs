using System.Numerics;

namespace Pawnhollow;

/// <summary>A banner with the title of a battle at the upper edge of the screen. It follows the camera.</summary>
public sealed class BattleFlagView : View
{
    /// <summary>In windows narrower than this, the banner shrinks to leave room for the buttons beside it.</summary>
    private const float FullSizeWindowWidth = 770;

    /// <summary>State of the animators while their part of the banner is rolled up above the window.</summary>
    private const string RolledUp = "Hidden";

    [Child] private WorldText titleText = null!;
    private Animator[] parts = [];
    private bool isDown;

    public BattleFlagView() => InvisibleOnStart = true;

    public string Title
    {
        get;
        set
        {
            field = value;
            titleText.Text = value;
            titleText.GameObject.Scale = new Vector2(MathF.Min(1, TitleWidth / titleText.Bounds.Width));
        }
    } = "";

    /// <summary>Maximum width of the title, in pixels. Longer titles are scaled down.</summary>
    public required float TitleWidth { get; init; }

    /// <summary>Distance from the upper edge of the screen, in units.</summary>
    public float VerticalOffset { get; init; }

    protected override void OnCreated() => parts = [.. GameObject.AllBelow<Animator>(includeInactive: true)];

    protected override void OnAnimateVisible(bool visible)
    {
        if (visible == isDown) return;
        isDown = visible;
        foreach (var part in parts) part.Trigger(visible ? "Show" : "Hide");
    }

    protected override void LateUpdate()
    {
        // The banner follows the camera one frame late. Without this, a jump of the camera would show the rolled-up banner for a moment.
        foreach (var part in parts) part.GameObject.Active = isDown || part.State != RolledUp;
        if (Game.Display.Camera is not { } camera) return;
        // Compensate for the zoom, so that the banner has a constant size on the screen, as buttons do.
        var window = Game.Display.CanvasSize;
        var size = camera.View.Height * Units.PixelsPerUnit / window.Y * Math.Min(1, window.X / FullSizeWindowWidth);
        GameObject.Scale = new Vector2(size);
        GameObject.WorldPosition = new Vector2(camera.View.MidX, camera.View.Bottom - VerticalOffset * size);
    }
}
