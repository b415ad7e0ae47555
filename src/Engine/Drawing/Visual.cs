using SkiaSharp;

namespace Pawnhollow.Engine;

/// <summary>
/// Something that is drawn. It draws around the place of its object in the units of the drawings: 80 to a unit of the
/// world, y downwards, as in an SVG.
/// </summary>
public abstract class Visual : Component
{
    /// <summary>The sorting layers from back to front.</summary>
    internal static readonly string[] Layers = ["Default", "Gameplay", "UI"];

    /// <summary>The sorting layer: "Default", "Gameplay" or "UI". Within one, the order decides, then who stands lower on the screen is in front.</summary>
    public string Layer
    {
        get;
        set => field = Layers.Contains(value) ? value : throw new ArgumentException(
            $"There is no sorting layer \"{value}\". There are, from back to front: {string.Join(", ", Layers)}.", nameof(value));
    } = "Default";

    public int Order { get; set; }

    /// <summary>Multiplied with its colours.</summary>
    public SKColor Tint { get; set; } = SKColors.White;

    /// <summary>From 0, unseen, to 1.</summary>
    public float Opacity { get; set; } = 1;

    /// <summary>What it covers, in the units in which it draws.</summary>
    public abstract SKRect Bounds { get; }

    protected internal abstract void Draw(SKCanvas canvas);
}
