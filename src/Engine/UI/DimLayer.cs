using SkiaSharp;

namespace Pawnhollow.Engine;

/// <summary>Tracing paper over all that rests for now, to the edges of the window. Nothing under it can be touched.</summary>
public sealed class DimLayer : Element
{
    /// <summary>Farther than any notch reaches into the window.</summary>
    private const float Beyond = 400;

    private readonly TouchArea touches = new();

    /// <param name="clicked">What a touch on the bare paper does.</param>
    /// <param name="name">By which code and tests find it.</param>
    public DimLayer(Action? clicked = null, string? name = null) : base(name)
    {
        this.Fill(-Beyond, -Beyond, -Beyond, -Beyond);
        Solid = true;
        GameObject.Add(touches);
        touches.Clicked += _ => clicked?.Invoke();
    }

    public SKColor Colour { get; set; } = InterfaceColours.TracingPaper;

    protected internal override void Draw(SKCanvas canvas, SKRect box, float opacity)
    {
        if (canvas.TryRecord(box, Colour.GetHashCode(), opacity)) return;
        using var paint = new SKPaint { Color = Colour.WithAlpha((byte)(Colour.Alpha * opacity + 0.5f)) };
        canvas.DrawRect(box, paint);
    }
}
