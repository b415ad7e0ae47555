using System.Numerics;
using SkiaSharp;

namespace Pawnhollow.Shelf;

/// <summary>
/// Shows a world object, such as a puppet, in the user interface: in its original size, or scaled to the element's bounds.
/// </summary>
public sealed class GameObjectView : Element
{
    private readonly GameObject floor = new("Floor") { Scale = new Vector2(Units.PixelsPerUnit) };

    public GameObjectView(params IEnumerable<Component> components) : this(new GameObject("Shown", components))
    {
    }

    public GameObjectView(GameObject gameObject, string? name = null) : base(name)
    {
        GameObject.Add(floor);
        floor.Add(gameObject);
    }

    protected override Vector2 Measure(float? width)
    {
        var drawn = Drawn(floor);
        return new Vector2(drawn.Width, drawn.Height) * Units.PixelsPerUnit;
    }

    protected override void Place()
    {
        var drawn = Drawn(floor);
        if (drawn.IsEmpty) return;
        var size = Math.Min(Size.X / drawn.Width, Size.Y / drawn.Height);
        floor.Scale = new Vector2(size);
        var middle = (Anchor.Middle - Pivot) * Size;
        floor.Position = middle - new Vector2(drawn.MidX, drawn.MidY) * size;
    }

    /// <summary>
    /// Returns the bounds of everything that the object and its descendants draw, in its coordinates. <c>Top</c> is the lower edge, because
    /// y points upwards.
    /// </summary>
    private static SKRect Drawn(GameObject gameObject)
    {
        var drawn = SKRect.Empty;
        foreach (var visual in gameObject.AllBelow<Visual>())
        {
            var place = Matrix3x2.Identity;
            for (var one = visual.GameObject; one != gameObject; one = one.Parent!) place *= one.LocalMatrix;
            var bounds = (Units.FromDrawing * place).Around(visual.Bounds);
            drawn = drawn.IsEmpty ? bounds : SKRect.Union(drawn, bounds);
        }
        return drawn;
    }
}
