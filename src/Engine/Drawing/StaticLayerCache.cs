using System.Numerics;
using SkiaSharp;

namespace Pawnhollow.Engine;

/// <summary>
/// Renders static visuals that follow each other in drawing order into large tiles. Later frames only copy the tiles in view, and render
/// those again that have changed.
/// </summary>
internal sealed class StaticLayerCache(PictureRenderer pictureRenderer, IncrementalRenderer? incrementalRenderer) : IDisposable
{
    private const int TileSize = 512;

    /// <summary>
    /// Height of the pieces in which a tile is copied, in pixels. A piece is as wide as its pixels are of the same kind (empty, opaque or
    /// translucent), so that empty ones are skipped.
    /// </summary>
    private const int PieceSize = 128;

    /// <summary>Number of frames after which a tile that is out of view is discarded.</summary>
    private const int MaxFramesUnseen = 300;

    private readonly List<VisualState> states = [];
    private readonly Dictionary<(int X, int Y), CachedTile> tiles = [];
    private readonly List<(int, int)> unused = [];
    private float scale;
    private float lastScale;
    private SKColor background;
    private long frame;
    private long lastChange = -10;
    private long lastFrame = -1;
    private bool changesOften;
    private nint? lastGpu;

    public static bool CanCache(Visual visual) => visual is { IsStatic: true, Masking: Masking.None };

    /// <summary>
    /// Whether these visuals are drawn faster as a layer. That is always true for the ground; above it, a few small visuals are faster one
    /// by one.
    /// </summary>
    public static bool IsFaster(List<SortedVisual> sorted, int start, int end)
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
        // Update only once per frame: it is drawn twice, first on a display list and then on the window.
        if (lastFrame != pictureRenderer.Frame)
        {
            lastFrame = pictureRenderer.Frame;
            frame++;
            var changedRecently = frame - lastChange <= 2;
            var isChanged = Update(sorted, start, end, behind);
            if (isChanged) lastChange = frame;
            changesOften = isChanged && changedRecently;
        }
        if (changesOften)
        {
            // A visual that should be static changes again and again, such as while it fades. Tiles would be outdated at once, so draw it
            // directly.
            canvas.ResetMatrix();
            if (canvas.TryRecord(window, HashCode.Combine(this, frame))) return;
            for (var i = start; i < end; i++) WorldRenderer.Draw(canvas, sorted[i].Visual, toPixels);
            return;
        }
        var gpu = canvas.GetGpu();
        if (gpu?.Handle != lastGpu)
        {
            // Textures of one GPU context can't be used in another.
            Clear();
            lastGpu = gpu?.Handle;
        }
        var wanted = toPixels.M11;
        // While the camera zooms, scale the tiles. Render them again when it stops, or when the scale has changed too much.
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
                if (!tiles.TryGetValue((x, y), out var tile))
                    tiles[(x, y)] = tile = new CachedTile(Paint(gpu,
                        new SKRectI(x * TileSize, y * TileSize, (x + 1) * TileSize, (y + 1) * TileSize)));
                tile.Used = frame;
                foreach (var piece in tile.Pieces)
                {
                    var to = piece.To;
                    to.Offset(x * TileSize, y * TileSize);
                    if (canvas is DisplayList displayList)
                        displayList.Record(to, HashCode.Combine(tile, piece), isSolid: stretch == 1 && piece.IsSolid);
                    else if (incrementalRenderer?.CanSkip(canvas, to) != true) canvas.DrawImage(piece.Image, piece.From, to, sampling);
                }
            }
        }
        if (frame % MaxFramesUnseen == 0) Sweep();

        int At(float pixel) => (int)MathF.Floor(pixel / stretch / TileSize);
    }

    public void Dispose() => Clear();

    private void Clear()
    {
        foreach (var tile in tiles.Values) tile.Dispose();
        tiles.Clear();
    }

    private void Sweep()
    {
        foreach (var (place, tile) in tiles)
        {
            if (tile.Used >= frame - MaxFramesUnseen) continue;
            tile.Dispose();
            unused.Add(place);
        }
        foreach (var place in unused) tiles.Remove(place);
        unused.Clear();
    }

    /// <summary>
    /// Compares the visuals with their state when the tiles were rendered, and discards outdated tiles. Returns whether anything has
    /// changed.
    /// </summary>
    private bool Update(List<SortedVisual> sorted, int start, int end, SKColor behind)
    {
        var same = states.Count == end - start && background == behind;
        var changed = !same;
        for (var i = start; i < end && same; i++)
        {
            var now = new VisualState(sorted[i].Visual);
            var before = states[i - start];
            if (now == before) continue;
            changed = true;
            same = now with { Version = before.Version } == before && now.Visual.ChangedSince(before.Version) is { } where
                && Forget(now.Visual, where);
            states[i - start] = now;
        }
        if (same) return changed;
        Clear();
        background = behind;
        states.Clear();
        for (var i = start; i < end; i++) states.Add(new VisualState(sorted[i].Visual));
        return true;
    }

    /// <summary>Discards the tiles that contain this part of a visual.</summary>
    private bool Forget(Visual visual, SKRect part)
    {
        var place = (Units.FromDrawing * visual.GameObject.WorldMatrix * Matrix3x2.CreateScale(scale, -scale)).Around(part);
        foreach (var ((x, y), tile) in tiles)
        {
            if (!place.IntersectsWith(SKRect.Create(x * TileSize - 1, y * TileSize - 1, TileSize + 2, TileSize + 2))) continue;
            tile.Dispose();
            unused.Add((x, y));
        }
        foreach (var one in unused) tiles.Remove(one);
        unused.Clear();
        return true;
    }

    private List<Piece> Paint(GRRecordingContext? gpu, SKRectI place)
    {
        var toPixels = Matrix3x2.CreateScale(scale, -scale);
        SKSurface? surface = null;
        var wasExact = pictureRenderer.IsExact;
        pictureRenderer.IsExact = true;
        foreach (var one in states)
        {
            if (!Touches(one, place)) continue;
            if (surface is null)
            {
                var info = new SKImageInfo(TileSize, TileSize, SKImageInfo.PlatformColorType,
                    background.Alpha == 255 ? SKAlphaType.Opaque : SKAlphaType.Premul);
                gpu?.Finish();
                surface = gpu is null ? SKSurface.Create(info) : SKSurface.Create(gpu, false, info);
                surface.Canvas.Clear(background);
            }
            WorldRenderer.Draw(surface.Canvas, one.Visual, toPixels * Matrix3x2.CreateTranslation(-place.Left, -place.Top));
            pictureRenderer.RefreshCover();
        }
        pictureRenderer.IsExact = wasExact;
        if (surface is null) return [];
        using var painted = surface;
        if (gpu is null)
        {
            var pixels = surface.PeekPixels();
            return SplitTile((left, top) => AlphaTypeOf(pixels, left, top), (part, alpha) =>
            {
                using var seen = pixels.ExtractSubset(part)!;
                using var all = seen.WithAlphaType(alpha);
                return new Piece(SKImage.FromPixelCopy(all), SKRect.Create(part.Width, part.Height), part, alpha == SKAlphaType.Opaque);
            });
        }
        // Reading pixels back from the GPU would take far longer than copying a few empty ones, so judge by the bounds of the visuals.
        var image = surface.Snapshot();
        gpu.Finish();
        return SplitTile((left, top) => AlphaTypeOf(SKRect.Create(place.Left + left, place.Top + top, PieceSize, PieceSize)),
            (part, alpha) => new Piece(image, part, part, alpha == SKAlphaType.Opaque));
    }

    private static List<Piece> SplitTile(Func<int, int, SKAlphaType?> alphaTypeOf, Func<SKRectI, SKAlphaType, Piece> take)
    {
        var pieces = new List<Piece>();
        for (var top = 0; top < TileSize; top += PieceSize)
        {
            for (int left = 0, right; left < TileSize; left = right)
            {
                var kind = alphaTypeOf(left, top);
                for (right = left + PieceSize; right < TileSize && alphaTypeOf(right, top) == kind;) right += PieceSize;
                if (kind is { } alpha) pieces.Add(take(new SKRectI(left, top, right, top + PieceSize), alpha));
            }
        }
        return pieces;
    }

    /// <summary>
    /// Returns whether a part of the layer is opaque or translucent, judged by the bounds of the visuals. Null if it is empty.
    /// </summary>
    private SKAlphaType? AlphaTypeOf(SKRect part)
    {
        if (background.Alpha == 255) return SKAlphaType.Opaque;
        foreach (var one in states)
        {
            if (Touches(one, part)) return SKAlphaType.Premul;
        }
        return null;
    }

    private bool Touches(in VisualState one, SKRect part)
    {
        // Snapping to whole pixels may have moved it slightly beyond its bounds.
        part.Inflate(1, 1);
        return Matrix3x2.Invert(Units.FromDrawing * one.World * Matrix3x2.CreateScale(scale, -scale), out var back) && one.Visual.Intersects(back.Around(part));
    }

    /// <summary>Returns whether a part of the pixels is opaque or translucent. Null if it is empty.</summary>
    private static SKAlphaType? AlphaTypeOf(SKPixmap pixels, int left, int top)
    {
        var all = pixels.GetPixelSpan<uint>();
        var (isEmpty, isOpaque) = (true, true);
        for (var y = top; y < top + PieceSize && (isEmpty || isOpaque); y++)
        {
            var row = all.Slice(y * TileSize + left, PieceSize);
            isEmpty = isEmpty && !row.ContainsAnyExcept(0u);
            isOpaque = isOpaque && !row.ContainsAnyExceptInRange(0xff000000, uint.MaxValue);
        }
        return isEmpty ? null : isOpaque ? SKAlphaType.Opaque : SKAlphaType.Premul;
    }

    private readonly record struct VisualState(Visual Visual, int Version, Matrix3x2 World, SKColor Tint, float Opacity)
    {
        public VisualState(Visual visual) : this(visual, visual.Version, visual.GameObject.WorldMatrix, visual.Tint, visual.Opacity)
        {
        }
    }

    /// <param name="Image">The image with the pixels. Several pieces can share it.</param>
    /// <param name="From">The part of the image.</param>
    /// <param name="To">The position in the tile.</param>
    /// <param name="IsSolid">Whether all pixels are fully opaque.</param>
    private readonly record struct Piece(SKImage Image, SKRect From, SKRect To, bool IsSolid);

    private sealed class CachedTile(List<Piece> pieces) : IDisposable
    {
        public IReadOnlyList<Piece> Pieces => pieces;

        public long Used { get; set; }

        public void Dispose()
        {
            foreach (var piece in pieces) piece.Image.Dispose();
        }
    }
}
