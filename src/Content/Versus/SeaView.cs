using System.Numerics;
using SkiaSharp;

namespace Pawnhollow.Content;

/// <summary>The sea behind the beach arena, with waves along its shore.</summary>
internal sealed class SeaView : Element
{
    private const float Round = 60;

    /// <summary>Distance by which the water comes up the beach, in pixels, and duration of a wave, in seconds.</summary>
    private const float Surf = 5;
    private const float SurfTime = 5;

    /// <summary>A distance that is larger than any window.</summary>
    private const float Beyond = 2000;

    private static readonly SKColor[] Water = [new(0x3f, 0x98, 0xa3), new(0x6c, 0xc1, 0xbb), new(0x9b, 0xdc, 0xcf)];
    private static readonly SKColor Foam = new(0xff, 0xfd, 0xf4);
    private static readonly SKColor Shallow = new(0xc6, 0xee, 0xe0);

    /// <summary>Width of one scallop at the edge of the foam.</summary>
    private const float ScallopWidth = 26;
    private static readonly SKPath Scallop = MakeScallop();

    /// <summary>How far the foam reaches beyond the deep water, in pixels.</summary>
    private const float FoamReach = 30;

    /// <summary>How far the heads of the last row reach beyond the board, in units of the board.</summary>
    private const float HeadRoom = 0.8f;

    [Inject] private readonly ArenaBoard board = null!;

    private ScreenShape? drawnFor;
    private SKPath? shore;
    private SKRect[] surf = [];
    private RenderCache<float>? cache;

    public SeaView() : base("Sea") => this.Fill();

    protected override SKRect DrawBounds => SKRect.Create(-Beyond, -Beyond, 2 * Beyond, 2 * Beyond);

    protected override void OnDestroyed() => Clear();

    protected override bool IsRecordable => true;

    protected override void Draw(SKCanvas canvas, SKRect box, float opacity)
    {
        var shape = Canvas!.Shape;
        if (drawnFor != shape)
        {
            Clear();
            (shore, cache, drawnFor) = (MakeShore(shape), new(Game.Display), shape);
            surf = FindSurf(CornersOf(shape));
        }
        // The sea begins at the horizon.
        var (top, middle) = (box.Top + box.Height * ArenaBackground.SkyShare, box.MidY + ArenaPosition.GetBoardOffset(shape));
        canvas.ClipRect(new SKRect(-Beyond, top, Beyond, Beyond));
        var hidden = Game.Display.Camera is { } camera ? SKRectI.Round(canvas.TotalMatrix.MapRect(FindBoard(camera))) : default;
        canvas.Translate(box.MidX, middle);
        // Round the tide to steps that are too small to be seen, so that most frames are equal and need no redraw.
        var tide = MathF.Round(2 * Surf * MathF.Sin((float)Game.Clock.Ambient.Time / SurfTime * MathF.Tau)) / 2;
        cache!.Draw(canvas, SKRect.Inflate(shore!.Bounds, FoamReach, FoamReach), tide, target => Paint(target, shore, tide, top - middle),
            hidden, surf);
    }

    /// <summary>
    /// Returns the area that the board covers. It is in front of the sea, although it belongs to the world and not to the canvas.
    /// </summary>
    private SKRect FindBoard(Camera camera)
    {
        var size = board.GameObject.Scale.X;
        var from = FromScreen(camera.ToScreen(board.GameObject.Position));
        var to = FromScreen(camera.ToScreen(board.GameObject.Position + (2 * ArenaBoard.Middle + new Vector2(0, HeadRoom)) * size));
        return new SKRect(from.X, -to.Y, to.X, -from.Y);
    }

    private void Clear()
    {
        cache?.Dispose();
        shore?.Dispose();
    }

    private static void Paint(SKCanvas canvas, SKPath shore, float tide, float top)
    {
        using var paint = new SKPaint
        {
            IsAntialias = true,
            Style = SKPaintStyle.StrokeAndFill,
            StrokeJoin = SKStrokeJoin.Round,
            StrokeWidth = 20 + tide,
            Color = Foam,
        };
        canvas.DrawPath(shore, paint);
        using (var scallops = SKPathEffect.Create1DPath(Scallop, ScallopWidth, 0, SKPath1DPathEffectStyle.Translate))
        {
            paint.PathEffect = scallops;
            canvas.DrawPath(shore, paint);
            paint.PathEffect = null;
        }
        // No shallow water at high tide. The width must not be negative: the paint would ignore that and keep the old width.
        (paint.Color, paint.StrokeWidth) = (Shallow, MathF.Max(4 - tide, 0));
        canvas.DrawPath(shore, paint);
        using var deep = SKShader.CreateLinearGradient(new(0, top), new(0, top + 190), Water, SKShaderTileMode.Clamp);
        (paint.Shader, paint.Style) = (deep, SKPaintStyle.Fill);
        canvas.DrawPath(shore, paint);
    }

    /// <summary>
    /// Creates the outline of the sea around the middle of the board: a strip below the horizon, and a bay on each side where there is
    /// room.
    /// </summary>
    private static SKPath MakeShore(ScreenShape shape)
    {
        var corners = CornersOf(shape);
        using var path = new SKPathBuilder();
        path.MoveTo(Between(corners[0], corners[^1]));
        for (var i = 0; i < corners.Length; i++)
        {
            var (before, next) = (corners[(i + corners.Length - 1) % corners.Length], corners[(i + 1) % corners.Length]);
            var room = MathF.Min(SKPoint.Distance(corners[i], before), SKPoint.Distance(corners[i], next)) / 2;
            path.ArcTo(corners[i], Between(corners[i], next), MathF.Min(Round, room));
        }
        path.Close();
        return path.Detach();
    }

    private static SKPoint[] CornersOf(ScreenShape shape) => shape switch
    {
        ScreenShape.Wide =>
        [
            new(-Beyond, -600), new(Beyond, -600), new(Beyond, -160), new(520, -160), new(440, -250), new(384, -400),
            new(-384, -400), new(-420, -200), new(-500, -112), new(-Beyond, -112),
        ],
        ScreenShape.Standard =>
        [
            new(-Beyond, -600), new(Beyond, -600), new(Beyond, -216), new(440, -216), new(372, -600),
            new(-372, -600), new(-440, -216), new(-Beyond, -216),
        ],
        _ => [new(-Beyond, -900), new(Beyond, -900), new(Beyond, -424), new(60, -424), new(-30, -472), new(-Beyond, -472)],
    };

    /// <summary>Returns the areas in which the waves change the picture, all along the shore.</summary>
    private static SKRect[] FindSurf(SKPoint[] corners) =>
        [.. corners.Select((corner, i) => Around(corner, corners[(i + 1) % corners.Length])).Where(part => part.Width < 2 * Beyond)];

    private static SKRect Around(SKPoint a, SKPoint b) => SKRect.Inflate(
        new SKRect(MathF.Min(a.X, b.X), MathF.Min(a.Y, b.Y), MathF.Max(a.X, b.X), MathF.Max(a.Y, b.Y)), FoamReach, FoamReach);

    private static SKPath MakeScallop()
    {
        using var path = new SKPathBuilder();
        path.AddOval(new SKRect(-15, -15, 15, 15));
        return path.Detach();
    }

    private static SKPoint Between(SKPoint a, SKPoint b) => new((a.X + b.X) / 2, (a.Y + b.Y) / 2);
}
