using System.Numerics;
using SkiaSharp;

namespace Pawnhollow.Engine;

/// <summary>What all pictures of a game are painted with, and what they have to know about the frame that is drawn.</summary>
internal sealed class PictureRenderer : IDisposable
{
    private readonly Dictionary<SKColor, SKColorFilter> tints = [];
    private readonly SKPaint paint = new();
    private readonly List<Task> ahead = [];
    private readonly SpriteBatch spriteBatch = new();
    private SKColor tint = SKColors.White;
    private GRContext? card;
    private TextureAtlas? textureAtlas;
    private SKCanvas? hidden;
    private SKCanvas? lastCanvas;
    private bool isLastOnCard;

    public long Frame { get; private set; }

    /// <summary>Every size gets pixels of its own, as for a picture that will be looked at closely.</summary>
    public bool IsExact { get; set; }

    /// <summary>
    /// Whether upright pictures are put on whole pixels, where they are sharpest. On a graphics card those that move are not, so
    /// that they glide; without one that would take too long.
    /// </summary>
    public bool IsOnPixels { get; private set; } = true;

    /// <summary>Whether other threads still paint what was left out of a hidden frame.</summary>
    public bool IsPaintingAhead => ahead.Exists(static work => !work.IsCompleted);

    /// <summary>Called between the pieces of a long drawing.</summary>
    public Action RefreshCover { get; set; } = static () => { };

    /// <summary>
    /// To be called before anything is drawn on a canvas. On one that is not seen yet, pictures without pixels are left out: other threads
    /// paint those for the next frames.
    /// </summary>
    public void Begin(SKCanvas canvas, long frame, bool isHidden)
    {
        hidden = isHidden ? canvas : null;
        ahead.Clear();
        Frame = frame;
        card = canvas.Card() as GRContext;
        if (card is null) return;
        if (textureAtlas is null || !textureAtlas.IsOn(card))
        {
            textureAtlas?.Dispose();
            textureAtlas = new TextureAtlas(card);
        }
        if (canvas is not DisplayList) textureAtlas.Sweep(frame, canvas.DeviceClipBounds.Size);
    }

    /// <summary>Says whether the visual that is drawn next moves. To be called before each.</summary>
    public void Glide(bool moves) => IsOnPixels = !moves || card is null;

    /// <summary>Draws a picture with its origin at that of the canvas, whose units are its pixels now.</summary>
    public void Draw(SKCanvas canvas, Raster pixels, SKSamplingOptions sampling, SKColor tint, float opacity)
    {
        if (canvas is DisplayList displayList)
        {
            displayList.Record(SKRect.Create(pixels.Left, pixels.Top, pixels.Width, pixels.Height), HashCode.Combine(pixels, tint), opacity);
            return;
        }
        if (!IsReady(canvas, pixels)) return;
        var paint = With(tint, opacity);
        if (card is not null && !IsOnCard(canvas))
        {
            // Fetching pixels back from the card would take far longer than painting them.
            pixels.Paint(canvas, paint);
            return;
        }
        if (card is null && sampling != SKSamplingOptions.Default && pixels is { IsPainted: true, Outline: { } outline })
        {
            paint.Shader = pixels.Shader;
            canvas.DrawPath(outline, paint);
            paint.Shader = null;
            return;
        }
        var region = card is null ? null : textureAtlas!.Find(pixels);
        var image = region?.Page.Image ?? pixels.Image;
        if (sampling != SKSamplingOptions.Default || pixels.Parts.Count == 0)
        {
            Copy();
            return;
        }
        var isPlain = card is null && paint is { Color.Alpha: 255, ColorFilter: null };
        foreach (var (where, isSolid) in pixels.Parts)
        {
            canvas.Save();
            canvas.ClipRect(SKRect.Create(pixels.Left + where.Left, pixels.Top + where.Top, where.Width, where.Height));
            // What hides all behind it needs not be mixed with that.
            if (isSolid && isPlain) paint.BlendMode = SKBlendMode.Src;
            Copy();
            paint.BlendMode = SKBlendMode.SrcOver;
            canvas.Restore();
        }

        void Copy()
        {
            if (region is null) canvas.DrawImage(image, pixels.Left, pixels.Top, sampling, paint);
            else canvas.DrawImage(image, region.Where, SKRect.Create(pixels.Left, pixels.Top, pixels.Width, pixels.Height), sampling, paint);
        }
    }

    /// <summary>
    /// Draws one of several pictures that lie over each other, as far as it goes together with the others. <see cref="EndBundle"/> ends them.
    /// </summary>
    public void DrawBundled(SKCanvas canvas, Raster pixels, SKSamplingOptions sampling, in Matrix3x2 toCanvas, float opacity)
    {
        if (card is not null && opacity >= 1 && IsOnCard(canvas))
        {
            // While something is painted, a cover may be drawn, with puppets on it.
            if (!pixels.IsPainted) EndBundle(canvas);
            if (!IsReady(canvas, pixels)) return;
            if (textureAtlas!.Find(pixels) is { Page.IsForOne: false } region)
            {
                spriteBatch.Add(canvas, pixels, region, toCanvas);
                return;
            }
        }
        EndBundle(canvas);
        canvas.SetMatrix(toCanvas.ToSkia());
        Draw(canvas, pixels, sampling, SKColors.White, opacity);
    }

    /// <summary>To be called before anything else is drawn.</summary>
    public void EndBundle(SKCanvas canvas) => spriteBatch.Draw(canvas);

    /// <summary>Multiplies all colours with this one, whatever its alpha. White leaves them as they are.</summary>
    public SKColorFilter? TintOf(SKColor colour)
    {
        colour = colour.WithAlpha(255);
        if (colour == SKColors.White) return null;
        if (tints.TryGetValue(colour, out var filter)) return filter;
        // A colour that glides makes a new one in each frame.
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

    /// <summary>Whether its pixels are there, or can be painted at once.</summary>
    private bool IsReady(SKCanvas canvas, Raster pixels)
    {
        if (pixels.IsPainted) return true;
        if (canvas == hidden && pixels.PaintAhead() is { IsCompleted: false } work)
        {
            ahead.Add(work);
            return false;
        }
        _ = pixels.Image;
        RefreshCover();
        return true;
    }

    private bool IsOnCard(SKCanvas canvas)
    {
        if (canvas != lastCanvas) (lastCanvas, isLastOnCard) = (canvas, canvas.Context is not null);
        return isLastOnCard;
    }

    private SKPaint With(SKColor colour, float opacity)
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
