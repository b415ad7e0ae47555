/*
 * Renders the parts of a figure once at a given scale into a single image, then draws them from it
 * by index. The constructor measures each part, packs the boxes in rows and paints the pictures
 * into them. Both rectangle arrays follow the order of the parts list: one holds pixels in the
 * image, the other the same area in drawing units. Use must be called with the current frame to
 * keep the sheet alive, and it cannot be drawn once freed.
 */
using SkiaSharp;

namespace Pawnhollow.Engine;

/// <summary>All parts of a figure as pixels of one size, packed into one image.</summary>
internal sealed class FigureSheet : IDisposable
{
    /// <summary>Empty pixels around each part, so that its edge stays smooth when it turns.</summary>
    private const int Gap = 1;

    private const int UnusedFrames = 300;

    private static readonly SKSamplingOptions Smooth = new(SKFilterMode.Linear);

    private readonly SKImage image;
    private readonly SKRect[] places;
    private readonly SKRect[] targets;
    private long used;

    public FigureSheet(IReadOnlyList<FigurePart> parts, float scale)
    {
        Scale = scale;
        places = new SKRect[parts.Count];
        targets = new SKRect[parts.Count];
        var boxes = parts.Select(part => Box(part, scale)).ToArray();
        // Parts without pictures are left out and keep empty rectangles. Tallest first puts boxes
        // of similar height in one row, which wastes less space.
        var order = Enumerable.Range(0, parts.Count).Where(i => !boxes[i].IsEmpty).OrderByDescending(i => boxes[i].Height).ToArray();
        var area = order.Sum(i => boxes[i].Width * (float)boxes[i].Height);
        // At least as wide as the widest box, otherwise roughly square with a fifth to spare: an
        // area of 10000 gives 109. The 1 keeps the size valid when no part has pictures.
        var width = order.Select(i => boxes[i].Width).Append((int)MathF.Sqrt(area * 1.2f)).Append(1).Max();
        var (x, y, row) = (0, 0, 0);
        foreach (var i in order)
        {
            // At width 109, a second box 60 wide no longer fits beside the first and starts a new
            // row below it.
            if (x + boxes[i].Width > width) (x, y, row) = (0, y + row, 0);
            places[i] = SKRect.Create(x, y, boxes[i].Width, boxes[i].Height);
            targets[i] = SKRect.Create(boxes[i].Left / scale, boxes[i].Top / scale, boxes[i].Width / scale, boxes[i].Height / scale);
            x += boxes[i].Width;
            row = Math.Max(row, boxes[i].Height);
        }
        var size = new SKImageInfo(width, Math.Max(y + row, 1), SKImageInfo.PlatformColorType, SKAlphaType.Premul);
        using var surface = SKSurface.Create(size);
        foreach (var i in order)
        {
            surface.Canvas.Save();
            surface.Canvas.ClipRect(places[i]);
            // Must come before the scaling, since the offset is in pixels: a box starting at -3
            // with its place at 20 moves by 23.
            surface.Canvas.Translate(places[i].Left - boxes[i].Left, places[i].Top - boxes[i].Top);
            surface.Canvas.Scale(scale);
            foreach (var picture in parts[i].Pictures) surface.Canvas.DrawPicture(picture.Shapes);
            surface.Canvas.Restore();
        }
        image = surface.Snapshot();
    }

    /// <summary>Pixels to a unit of the drawing.</summary>
    public float Scale { get; }

    public FigureSheet Use(long frame)
    {
        used = frame;
        return this;
    }

    public bool FreeIfUnused(long frame)
    {
        // A gap of 299 frames keeps the sheet, 300 frees it.
        if (frame - used < UnusedFrames) return false;
        Dispose();
        return true;
    }

    /// <summary>Draws one part in the units of the drawing.</summary>
    public void Draw(SKCanvas canvas, int part, SKPaint paint) => canvas.DrawImage(image, places[part], targets[part], Smooth, paint);

    public void Dispose() => image.Dispose();

    private static SKRectI Box(FigurePart part, float scale)
    {
        if (part.Pictures.Count == 0) return SKRectI.Empty;
        var bounds = part.Pictures[0].Bounds;
        foreach (var picture in part.Pictures.Skip(1)) bounds.Union(picture.Bounds);
        // Rounds outwards so that no edge is cut: a left bound of 2.3 at scale 2 is 4.6, floored
        // to 4, and 3 with the gap.
        return new SKRectI((int)MathF.Floor(bounds.Left * scale) - Gap, (int)MathF.Floor(bounds.Top * scale) - Gap,
            (int)MathF.Ceiling(bounds.Right * scale) + Gap, (int)MathF.Ceiling(bounds.Bottom * scale) + Gap);
    }
}
