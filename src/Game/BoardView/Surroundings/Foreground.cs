using SkiaSharp;

namespace Pawnhollow;

/// <summary>
/// The foreground layer along the lower edge of the window. The piece bar lies on it, and it covers the ground of boards further down.
/// </summary>
/// <param name="landscape">Folder of the landscape in assets/art.</param>
internal sealed class Foreground(string landscape) : Visual
{
    /// <summary>Size of the drawing, in pixels.</summary>
    private static readonly SKSize Sheet = new(1280, 160);

    /// <summary>Visible height of the layer, in pixels.</summary>
    private const float Height = 120;

    /// <summary>Pieces further than this below its upper edge are hidden, in pixels.</summary>
    private const float Cover = 16;

    /// <summary>Minimum distance to the cells of the current board, in pixels. The layer is lowered if there is no room.</summary>
    private const float Gap = 18;

    [Inject(Optional = true)] private readonly Horizon? horizon = null;
    [Inject(Optional = true)] private readonly CameraSystem? cameras = null;

    private float sunk = -1;
    private float speed;

    /// <summary>Minimum distance by which the layer is lowered, in pixels.</summary>
    public float Sink { get; init; }

    public override SKRect Bounds => new(-1e6f, -1e6f, 1e6f, 1e6f);

    protected override void LateUpdate()
    {
        if (Game.Display.Camera is not { } camera) return;
        var view = camera.View;
        var scale = MathF.Min(view.Width / Units.ReferenceSize.X, view.Height / Units.ReferenceSize.Y);
        var wanted = (cameras?.CellsToKeepVisible ?? []).Where(cell => view.IntersectsWith(Around(cell)))
            .Select(cell => Height + Gap - (cell.Corner.Y - view.Top) / scale).Append(0).Max();
        wanted = Math.Clamp(wanted, Sink, Sheet.Height);
        sunk = sunk < 0 ? wanted : Smoothing.Follow(sunk, wanted, ref speed, 0.35f, Game.Clock.RealDelta);
        if (horizon is null) return;
        horizon.ForegroundTopY = view.Top + (Height - sunk) * scale;
        horizon.ForegroundY = horizon.ForegroundTopY - Cover * scale;
    }

    protected override void OnDisabled()
    {
        if (horizon is not null) horizon.ForegroundY = horizon.ForegroundTopY = null;
    }

    private static SKRect Around(Cell cell) => SKRect.Create(cell.Corner.X, cell.Corner.Y, 1, Units.CellDepth);

    protected override bool IsRecordable => true;

    protected override void Draw(SKCanvas canvas)
    {
        var window = canvas.LocalClipBounds;
        var scale = MathF.Min(window.Width / Units.ReferenceSize.X, window.Height / Units.ReferenceSize.Y);
        canvas.Save();
        canvas.Translate(window.Left, window.Bottom - (Sheet.Height - MathF.Max(sunk, 0)) * scale);
        canvas.Scale(window.Width / Sheet.Width, scale);
        Game.Content.Get<Picture>($"{landscape}/front#front-ground").Draw(canvas, Tint);
        canvas.Restore();
    }
}
