using System.Numerics;
using SkiaSharp;

namespace Pawnhollow.Engine;

/// <summary>
/// Visuals that stand still and lie next to each other, painted once into large squares. Later frames only copy those that
/// are in view, and paint again what has changed.
/// </summary>
internal sealed class StaticLayerCache(PictureRenderer pictureRenderer, IncrementalRenderer? incrementalRenderer) : IDisposable
{
    private const int Side = 512;

    /// <summary>
    /// Squares are copied in pieces of this height. A piece is as wide as its pixels are alike, so that empty ones are left out.
    /// </summary>
    private const int Cut = 128;

    /// <summary>Squares that have been out of view for so many frames are forgotten.</summary>
    private const int MaxFramesUnseen = 300;

    private readonly List<Content> content = [];
    private readonly Dictionary<(int X, int Y), Square> squares = [];
    private readonly List<(int, int)> unused = [];
    private float scale;
    private float lastScale;
    private SKColor background;
    private long frame;
    private long lastChange = -10;
    private long lastFrame = -1;
    private bool isRestless;
    private nint? cardBefore;

    public static bool Takes(Visual visual) => visual is { IsStatic: true, Masking: Masking.None };

    /// <summary>
    /// Whether these visuals are drawn faster as a layer. The ground always is; above it, a few small things are drawn faster one by one.
    /// </summary>
    public static bool IsWorthIt(List<SortedVisual> sorted, int start, int end)
    {
        if (end == start) return false;
        if (start == 0 || end - start >= 8) return true;
        for (var i = start; i < end; i++)
        {
            if (sorted[i].Visual is TileMap) return true;
        }
        return false;
    }

    public void Draw(SKCanvas canvas, List<SortedVisual> sorted, int start, int end, Matrix3x2 toPixels, SKRectI window, SKColor behind)
    {
        // A sketch comes before the picture itself.
        if (lastFrame != pictureRenderer.Frame)
        {
            lastFrame = pictureRenderer.Frame;
            frame++;
            var wasRestless = frame - lastChange <= 2;
            var isChanged = Update(sorted, start, end, behind);
            if (isChanged) lastChange = frame;
            isRestless = isChanged && wasRestless;
        }
        if (isRestless)
        {
            // Something fades or moves after all: painting it into squares would be for nothing.
            canvas.ResetMatrix();
            if (canvas.TryRecord(window, HashCode.Combine(this, frame))) return;
            for (var i = start; i < end; i++) WorldRenderer.Draw(canvas, sorted[i].Visual, toPixels);
            return;
        }
        var card = canvas.Card();
        if (card?.Handle != cardBefore)
        {
            // What lies on one card can't be seen on another.
            Clear();
            cardBefore = card?.Handle;
        }
        var wanted = toPixels.M11;
        // While the camera comes nearer, the squares are stretched. They are painted again when it rests, or has gone far.
        if (wanted != scale && (wanted == lastScale || wanted > scale * 1.5f || wanted < scale * 0.6f))
        {
            Clear();
            scale = wanted;
        }
        lastScale = wanted;
        var stretch = wanted / scale;
        canvas.SetMatrix(SKMatrix.CreateScaleTranslation(stretch, stretch, toPixels.M31, toPixels.M32));
        var sampling = stretch == 1 ? SKSamplingOptions.Default : new SKSamplingOptions(SKFilterMode.Linear);
        for (var y = At(window.Top - toPixels.M32); y <= At(window.Bottom - 1 - toPixels.M32); y++)
        {
            for (var x = At(window.Left - toPixels.M31); x <= At(window.Right - 1 - toPixels.M31); x++)
            {
                if (!squares.TryGetValue((x, y), out var square))
                    squares[(x, y)] = square = new Square(Paint(card, new SKRectI(x * Side, y * Side, (x + 1) * Side, (y + 1) * Side)));
                square.Used = frame;
                foreach (var piece in square.Pieces)
                {
                    var to = piece.To;
                    to.Offset(x * Side, y * Side);
                    if (canvas is DisplayList displayList) displayList.Record(to, HashCode.Combine(square, piece), isSolid: stretch == 1 && piece.IsSolid);
                    else if (incrementalRenderer?.CanSkip(canvas, to) != true) canvas.DrawImage(piece.Image, piece.From, to, sampling);
                }
            }
        }
        if (frame % MaxFramesUnseen == 0) Sweep();

        int At(float pixel) => (int)MathF.Floor(pixel / stretch / Side);
    }

    public void Dispose() => Clear();

    private void Clear()
    {
        foreach (var square in squares.Values) square.Dispose();
        squares.Clear();
    }

    private void Sweep()
    {
        foreach (var (place, square) in squares)
        {
            if (square.Used >= frame - MaxFramesUnseen) continue;
            square.Dispose();
            unused.Add(place);
        }
        foreach (var place in unused) squares.Remove(place);
        unused.Clear();
    }

    /// <summary>Compares what is to be seen with what was painted, and forgets the squares that are no longer right.</summary>
    private bool Update(List<SortedVisual> sorted, int start, int end, SKColor behind)
    {
        var same = content.Count == end - start && background == behind;
        var changed = !same;
        for (var i = start; i < end && same; i++)
        {
            var now = new Content(sorted[i].Visual);
            var before = content[i - start];
            if (now == before) continue;
            changed = true;
            same = now with { Version = before.Version } == before && now.Visual.ChangedSince(before.Version) is { } where
                && Forget(now.Visual, where);
            content[i - start] = now;
        }
        if (same) return changed;
        Clear();
        background = behind;
        content.Clear();
        for (var i = start; i < end; i++) content.Add(new Content(sorted[i].Visual));
        return true;
    }

    /// <summary>Forgets the squares on which this part of a visual lies.</summary>
    private bool Forget(Visual visual, SKRect part)
    {
        var place = (Units.FromDrawing * visual.GameObject.WorldMatrix * Matrix3x2.CreateScale(scale, -scale)).Around(part);
        foreach (var ((x, y), square) in squares)
        {
            if (!place.IntersectsWith(SKRect.Create(x * Side - 1, y * Side - 1, Side + 2, Side + 2))) continue;
            square.Dispose();
            unused.Add((x, y));
        }
        foreach (var one in unused) squares.Remove(one);
        unused.Clear();
        return true;
    }

    private List<Piece> Paint(GRRecordingContext? card, SKRectI place)
    {
        var toPixels = Matrix3x2.CreateScale(scale, -scale);
        SKSurface? surface = null;
        var wasExact = pictureRenderer.IsExact;
        pictureRenderer.IsExact = true;
        foreach (var one in content)
        {
            if (!Touches(one, place)) continue;
            if (surface is null)
            {
                var info = new SKImageInfo(Side, Side, SKImageInfo.PlatformColorType,
                    background.Alpha == 255 ? SKAlphaType.Opaque : SKAlphaType.Premul);
                card?.Finish();
                surface = card is null ? SKSurface.Create(info) : SKSurface.Create(card, false, info);
                surface.Canvas.Clear(background);
            }
            WorldRenderer.Draw(surface.Canvas, one.Visual, toPixels * Matrix3x2.CreateTranslation(-place.Left, -place.Top));
            pictureRenderer.RefreshCover();
        }
        pictureRenderer.IsExact = wasExact;
        if (surface is null) return [];
        using var painted = surface;
        if (card is null)
        {
            var pixels = surface.PeekPixels();
            return CutUp((left, top) => KindOf(pixels, left, top), (part, alpha) =>
            {
                using var seen = pixels.ExtractSubset(part)!;
                using var all = seen.WithAlphaType(alpha);
                return new Piece(SKImage.FromPixelCopy(all), SKRect.Create(part.Width, part.Height), part, alpha == SKAlphaType.Opaque);
            });
        }
        // To look at pixels on a card would take far longer than to copy a few that are empty.
        var image = surface.Snapshot();
        card.Finish();
        return CutUp((left, top) => KindOf(SKRect.Create(place.Left + left, place.Top + top, Cut, Cut)),
            (part, alpha) => new Piece(image, part, part, alpha == SKAlphaType.Opaque));
    }

    private static List<Piece> CutUp(Func<int, int, SKAlphaType?> kindOf, Func<SKRectI, SKAlphaType, Piece> take)
    {
        var pieces = new List<Piece>();
        for (var top = 0; top < Side; top += Cut)
        {
            for (int left = 0, right; left < Side; left = right)
            {
                var kind = kindOf(left, top);
                for (right = left + Cut; right < Side && kindOf(right, top) == kind;) right += Cut;
                if (kind is { } alpha) pieces.Add(take(new SKRectI(left, top, right, top + Cut), alpha));
            }
        }
        return pieces;
    }

    /// <summary>Whether one sees through what may lie in a part of the layer. Null when there is nothing.</summary>
    private SKAlphaType? KindOf(SKRect part)
    {
        if (background.Alpha == 255) return SKAlphaType.Opaque;
        foreach (var one in content)
        {
            if (Touches(one, part)) return SKAlphaType.Premul;
        }
        return null;
    }

    private bool Touches(in Content one, SKRect part)
    {
        // On whole pixels it may lie a little beside its place.
        part.Inflate(1, 1);
        return Matrix3x2.Invert(Units.FromDrawing * one.World * Matrix3x2.CreateScale(scale, -scale), out var back) && one.Visual.Intersects(back.Around(part));
    }

    /// <summary>Whether one sees through these pixels. Null when there is nothing.</summary>
    private static SKAlphaType? KindOf(SKPixmap pixels, int left, int top)
    {
        var all = pixels.GetPixelSpan<uint>();
        var (isEmpty, isOpaque) = (true, true);
        for (var y = top; y < top + Cut && (isEmpty || isOpaque); y++)
        {
            var row = all.Slice(y * Side + left, Cut);
            isEmpty = isEmpty && !row.ContainsAnyExcept(0u);
            isOpaque = isOpaque && !row.ContainsAnyExceptInRange(0xff000000, uint.MaxValue);
        }
        return isEmpty ? null : isOpaque ? SKAlphaType.Opaque : SKAlphaType.Premul;
    }

    private readonly record struct Content(Visual Visual, int Version, Matrix3x2 World, SKColor Tint, float Opacity)
    {
        public Content(Visual visual) : this(visual, visual.Version, visual.GameObject.WorldMatrix, visual.Tint, visual.Opacity)
        {
        }
    }

    /// <param name="Image">Several pieces can share one.</param>
    /// <param name="From">The part of it.</param>
    /// <param name="To">Where that lies in the square.</param>
    /// <param name="IsSolid">Whether nothing shines through.</param>
    private readonly record struct Piece(SKImage Image, SKRect From, SKRect To, bool IsSolid);

    private sealed class Square(List<Piece> pieces) : IDisposable
    {
        public IReadOnlyList<Piece> Pieces => pieces;

        public long Used { get; set; }

        public void Dispose()
        {
            foreach (var piece in pieces) piece.Image.Dispose();
        }
    }
}
