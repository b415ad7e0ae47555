using SkiaSharp;

namespace Pawnhollow;

/// <summary>
/// The layer of paper nearest to the child, along the lower edge of the window. The bar of the pieces lies on it, and the ground of other
/// boards ends behind it.
/// </summary>
/// <param name="place">The folder of the place below assets/art.</param>
internal sealed class Foreground(string place) : Visual
{
    /// <summary>The sheet on which it is drawn.</summary>
    private static readonly SKSize Sheet = new(1280, 160);

    /// <summary>How high it reaches in the middle of the window.</summary>
    private const float Height = 92;

    [Inject(Optional = true)] private readonly Horizon? horizon = null;

    public override SKRect Bounds => new(-1e6f, -1e6f, 1e6f, 1e6f);

    protected override void LateStep()
    {
        if (horizon is null || Game.Display.Camera is not { } camera) return;
        var view = camera.View;
        horizon.Front = view.Top + Height * MathF.Min(view.Width / Units.ReferenceSize.X, view.Height / Units.ReferenceSize.Y);
    }

    protected override void SwitchedOff()
    {
        if (horizon is not null) horizon.Front = null;
    }

    protected override void Draw(SKCanvas canvas)
    {
        var window = canvas.LocalClipBounds;
        var scale = MathF.Min(window.Width / Units.ReferenceSize.X, window.Height / Units.ReferenceSize.Y);
        canvas.Save();
        canvas.Translate(window.Left, window.Bottom - Sheet.Height * scale);
        canvas.Scale(window.Width / Sheet.Width, scale);
        Game.Content.Get<Picture>($"{place}/front#front-ground").Draw(canvas);
        canvas.Restore();
    }
}
