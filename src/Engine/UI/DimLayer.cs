using SkiaSharp;

namespace Pawnhollow.Engine;

/// <summary>A translucent layer over the whole window. It dims everything behind it and blocks touches there.</summary>
public sealed class DimLayer : Element
{
    private readonly TouchArea touches = new();
    private SKColor? ownColour;

    /// <param name="clicked">Called on a click outside of the elements in front.</param>
    /// <param name="name">Object name, for code and tests.</param>
    public DimLayer(Action? clicked = null, string? name = null) : base(name)
    {
        this.FillWindow();
        Solid = true;
        GameObject.Add(touches);
        touches.Clicked += _ => clicked?.Invoke();
    }

    /// <summary>Colour of the layer. Until it is set, the one of the theme.</summary>
    public SKColor Colour { get => ownColour ?? Game.Theme.DimLayerColour; set => ownColour = value; }

    protected internal override void Draw(SKCanvas canvas, SKRect box, float opacity)
    {
        if (canvas.TryRecord(box, Colour.GetHashCode(), opacity)) return;
        using var paint = new SKPaint { Color = Colour.WithAlpha((byte)(Colour.Alpha * opacity + 0.5f)) };
        canvas.DrawRect(box, paint);
    }
}
