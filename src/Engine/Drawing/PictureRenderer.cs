using System.Numerics;
using SkiaSharp;

namespace Pawnhollow.Engine;

/// <summary>Draws the pixels of all pictures of a game, and holds the settings for the frame that is being drawn.</summary>
internal sealed class PictureRenderer : IDisposable
{
    private readonly Dictionary<SKColor, SKColorFilter> tints = [];
    private readonly SKPaint paint = new();
    private readonly List<Task> renderingAhead = [];
    private readonly SpriteBatch spriteBatch = new();
    private SKColor tint = SKColors.White;
    private GRContext? gpu;
    private TextureAtlas? textureAtlas;
    private SKCanvas? hiddenCanvas;
    private SKCanvas? lastCanvas;
    private bool isLastOnGpu;

    public long Frame { get; private set; }

    /// <summary>
    /// Whether pixels are rendered for every exact scale, instead of scaling similar ones. For snapshots and cached layers.
    /// </summary>
    public bool IsExact { get; set; }

    /// <summary>
    /// Whether pictures that are not rotated are aligned to whole pixels, where they are sharpest. With a GPU this excludes those that
    /// move, so that they move smoothly; software rendering would be too slow for that.
    /// </summary>
    public bool SnapsToPixels { get; private set; } = true;

    /// <summary>Whether background threads still render pictures that were left out of a hidden frame.</summary>
    public bool IsPaintingAhead => renderingAhead.Exists(static work => !work.IsCompleted);

    /// <summary>Called between the steps of long drawing, to keep the cover moving.</summary>
    public Action RefreshCover { get; set; } = static () => { };

    /// <summary>
    /// Prepares for drawing on a canvas. If the canvas is hidden, pictures without pixels are left out, and background threads render them
    /// for the next frames.
    /// </summary>
    public void Begin(SKCanvas canvas, long frame, bool isHidden)
    {
        hiddenCanvas = isHidden ? canvas : null;
        renderingAhead.Clear();
        Frame = frame;
        gpu = canvas.GetGpu() as GRContext;
        if (gpu is null) return;
        if (textureAtlas is null || !textureAtlas.IsOn(gpu))
        {
            textureAtlas?.Dispose();
            textureAtlas = new TextureAtlas(gpu);
        }
        if (canvas is not DisplayList) textureAtlas.Sweep(frame, canvas.DeviceClipBounds.Size);
    }

    /// <summary>Sets whether the next visual moves. Must be called before each one; see <see cref="SnapsToPixels"/>.</summary>
    public void SetMoving(bool moves) => SnapsToPixels = !moves || gpu is null;

    /// <summary>Draws a raster with its origin at the origin of the canvas, whose units must be the pixels of the raster.</summary>
    public void Draw(SKCanvas canvas, Raster pixels, SKSamplingOptions sampling, SKColor tint, float opacity)
    {
        if (canvas is DisplayList displayList)
        {
            displayList.Record(SKRect.Create(pixels.Left, pixels.Top, pixels.Width, pixels.Height), HashCode.Combine(pixels, tint), opacity);
            return;
        }
        if (!IsReady(canvas, pixels)) return;
        var paint = ConfigurePaint(tint, opacity);
        if (gpu is not null && !IsOnGpu(canvas))
        {
            // Reading pixels back from the GPU would take far longer than rendering them again.
            pixels.Paint(canvas, paint);
            return;
        }
        if (gpu is null && sampling != SKSamplingOptions.Default && pixels is { IsPainted: true, Outline: { } outline })
        {
            paint.Shader = pixels.Shader;
            canvas.DrawPath(outline, paint);
            paint.Shader = null;
            return;
        }
        var region = gpu is null ? null : textureAtlas!.Find(pixels);
        var image = region?.Page.Image ?? pixels.Image;
        if (sampling != SKSamplingOptions.Default || pixels.Parts.Count == 0)
        {
            Copy();
            return;
        }
        var isPlain = gpu is null && paint is { Color.Alpha: 255, ColorFilter: null };
        foreach (var (where, isSolid) in pixels.Parts)
        {
            canvas.Save();
            canvas.ClipRect(SKRect.Create(pixels.Left + where.Left, pixels.Top + where.Top, where.Width, where.Height));
            // Opaque parts are copied without blending, which is faster.
            if (isSolid && isPlain) paint.BlendMode = SKBlendMode.Src;
            Copy();
            paint.BlendMode = SKBlendMode.SrcOver;
            canvas.Restore();
        }

        void Copy()
        {
            if (region is null) canvas.DrawImage(image, pixels.Left, pixels.Top, sampling, paint);
            else canvas.DrawImage(image, region.Bounds, SKRect.Create(pixels.Left, pixels.Top, pixels.Width, pixels.Height), sampling, paint);
        }
    }

    /// <summary>
    /// Draws one of several overlapping pictures, if possible in one batch with the others. Call <see cref="DrawBatch"/> after the last
    /// one.
    /// </summary>
    public void DrawBatched(SKCanvas canvas, Raster pixels, SKSamplingOptions sampling, in Matrix3x2 toCanvas, float opacity)
    {
        if (gpu is not null && opacity >= 1 && IsOnGpu(canvas))
        {
            // Rendering the pixels may redraw the cover, whose puppets use the same batch. So draw the batch first.
            if (!pixels.IsPainted) DrawBatch(canvas);
            if (!IsReady(canvas, pixels)) return;
            if (textureAtlas!.Find(pixels) is { Page.HasSinglePicture: false } region)
            {
                spriteBatch.Add(canvas, pixels, region, toCanvas);
                return;
            }
        }
        DrawBatch(canvas);
        canvas.SetMatrix(toCanvas.ToSkia());
        Draw(canvas, pixels, sampling, SKColors.White, opacity);
    }

    /// <summary>Draws the current batch. Must be called before anything else is drawn.</summary>
    public void DrawBatch(SKCanvas canvas) => spriteBatch.Draw(canvas);

    /// <summary>
    /// Returns a filter that multiplies all colours by this one, ignoring its alpha. Null for white, which changes nothing.
    /// </summary>
    public SKColorFilter? TintOf(SKColor colour)
    {
        colour = colour.WithAlpha(255);
        if (colour == SKColors.White) return null;
        if (tints.TryGetValue(colour, out var filter)) return filter;
        // An animated colour adds a filter in each frame.
        if (tints.Count > 200) tints.Clear();
        return tints[colour] = SKColorFilter.CreateBlendMode(colour, SKBlendMode.Modulate);
    }

    public void Dispose()
    {
        lastCanvas = null;
        textureAtlas?.Dispose();
        spriteBatch.Dispose();
        paint.Dispose();
        foreach (var filter in tints.Values) filter.Dispose();
    }

    /// <summary>
    /// Returns whether the pixels can be drawn now, and renders them if necessary. On a hidden canvas, a background thread does that.
    /// </summary>
    private bool IsReady(SKCanvas canvas, Raster pixels)
    {
        if (pixels.IsPainted) return true;
        if (canvas == hiddenCanvas && pixels.PaintAhead() is { IsCompleted: false } work)
        {
            renderingAhead.Add(work);
            return false;
        }
        _ = pixels.Image;
        RefreshCover();
        return true;
    }

    private bool IsOnGpu(SKCanvas canvas)
    {
        if (canvas != lastCanvas) (lastCanvas, isLastOnGpu) = (canvas, canvas.Context is not null);
        return isLastOnGpu;
    }

    private SKPaint ConfigurePaint(SKColor colour, float opacity)
    {
        var alpha = (byte)Math.Clamp(opacity * colour.Alpha + 0.5f, 0, 255);
        paint.Color = SKColors.White.WithAlpha(alpha);
        colour = colour.WithAlpha(255);
        if (colour == tint) return paint;
        tint = colour;
        paint.ColorFilter = TintOf(colour);
        return paint;
    }
}
