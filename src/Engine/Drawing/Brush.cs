using SkiaSharp;

namespace Pawnhollow.Engine;

/// <summary>What all pictures of a game are painted with, and what they have to know about the frame that is drawn.</summary>
internal sealed class Brush : IDisposable
{
    private readonly Dictionary<SKColor, SKColorFilter> tints = [];
    private readonly SKPaint paint = new();
    private SKColor tint = SKColors.White;

    public long Frame { get; set; }

    /// <summary>Every size gets pixels of its own, as for a picture that will be looked at closely.</summary>
    public bool IsExact { get; set; }

    /// <summary>The paint for a picture; good until the next call.</summary>
    public SKPaint With(SKColor colour, float opacity)
    {
        var alpha = (byte)Math.Clamp(opacity * colour.Alpha + 0.5f, 0, 255);
        paint.Color = SKColors.White.WithAlpha(alpha);
        colour = colour.WithAlpha(255);
        if (colour == tint) return paint;
        tint = colour;
        paint.ColorFilter = colour == SKColors.White ? null : TintOf(colour);
        return paint;
    }

    public void Dispose()
    {
        paint.Dispose();
        foreach (var filter in tints.Values) filter.Dispose();
    }

    private SKColorFilter TintOf(SKColor colour)
    {
        if (tints.TryGetValue(colour, out var filter)) return filter;
        // A colour that glides makes a new one in each frame.
        if (tints.Count > 200) tints.Clear();
        return tints[colour] = SKColorFilter.CreateBlendMode(colour, SKBlendMode.Modulate);
    }
}
