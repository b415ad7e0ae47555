using System.Numerics;
using SkiaSharp;

namespace Pawnhollow.Shelf;

/// <summary>Draws a soft shadow under a picture: tinted copies, each with a larger offset and size than the one before.</summary>
public sealed class DropShadow : Element
{
    private readonly Image graphic;

    /// <param name="graphic">Becomes a child of this element and fills it.</param>
    public DropShadow(Image graphic) => Add((this.graphic = graphic).Fill());

    public SKColor EffectColor { get; set; } = new(0, 0, 0, 128);

    /// <summary>Maximum offset to the right and upwards. The last copy stays one step below it.</summary>
    public Vector2 EffectDistance { get; set; } = new(1, -1);

    /// <summary>Number of copies.</summary>
    public int Iterations { get; set; } = 5;

    /// <summary>Maximum growth in percent. The last copy stays one step below it.</summary>
    public Vector2 ShadowSpread { get; set; } = Vector2.One;

    protected override bool IsRecordable => true;

    protected override SKRect DrawBounds =>
        Enumerable.Range(0, Iterations).Select(i => Copy(base.DrawBounds, i)).Aggregate(base.DrawBounds, SKRect.Union);

    protected override Vector2 Measure(float? width) =>
        graphic.Picture is { } picture ? new Vector2(picture.Box.Width, picture.Box.Height) : Vector2.Zero;

    protected override void Draw(SKCanvas canvas, SKRect box, float opacity)
    {
        if (Iterations <= 0) return;
        var colour = EffectColor.WithAlpha((byte)(EffectColor.Alpha / Iterations));
        for (var i = 0; i < Iterations; i++) graphic.Picture?.Draw(canvas, Copy(box, i), colour, opacity);
    }

    /// <summary>Scales the box around the pivot and moves it. The y-axis points down here.</summary>
    private SKRect Copy(SKRect box, int number)
    {
        var share = (float)number / Iterations;
        var (grown, moved) = (Vector2.One + ShadowSpread * share * 0.01f, EffectDistance * share);
        return new SKRect(box.Left * grown.X + moved.X, box.Top * grown.Y - moved.Y, box.Right * grown.X + moved.X, box.Bottom * grown.Y - moved.Y);
    }
}
