using System.Numerics;
using SkiaSharp;

namespace Pawnhollow.Shelf;

/// <summary>Lays a soft shadow under a picture: copies of it in one colour, each a little further away and a little larger than the one before.</summary>
public sealed class DropShadow : Element
{
    private readonly Image graphic;

    /// <param name="graphic">Lies in it from now on, and fills it.</param>
    public DropShadow(Image graphic) => Add((this.graphic = graphic).Fill());

    public SKColor EffectColor { get; set; } = new(0, 0, 0, 128);

    /// <summary>How far away the last copy would lie if there were one more, to the right and upwards.</summary>
    public Vector2 EffectDistance { get; set; } = new(1, -1);

    /// <summary>How many copies there are.</summary>
    public int Iterations { get; set; } = 5;

    /// <summary>How much larger that copy would be, as a percentage.</summary>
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

    /// <summary>It grows around the pivot, and downwards is more here.</summary>
    private SKRect Copy(SKRect box, int number)
    {
        var share = (float)number / Iterations;
        var (grown, moved) = (Vector2.One + ShadowSpread * share * 0.01f, EffectDistance * share);
        return new SKRect(box.Left * grown.X + moved.X, box.Top * grown.Y - moved.Y, box.Right * grown.X + moved.X, box.Bottom * grown.Y - moved.Y);
    }
}
