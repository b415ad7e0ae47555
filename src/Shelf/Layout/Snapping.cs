namespace Pawnhollow.Shelf;

/// <summary>
/// Brings the list in a scroll area to rest with one of its elements in the middle: the nearest one, when a finger lets it go. So that the
/// first and the last one can come there too, the list needs as much air at its ends.
/// </summary>
/// <example><code>new ScrollArea(new Row(20) { ... }.Padded(300, 0), sideways: true, bar: false).With(new Snapping())</code></example>
public sealed class Snapping : Component
{
    /// <summary>Slower than this, in canvas units a second, a thrown list looks for its place.</summary>
    private const float Calm = 400;

    /// <summary>The part of the way that is left after a second.</summary>
    private const float Rest = 0.0001f;

    [Self] private readonly ScrollArea area = null!;

    private Element? wanted;

    /// <summary>The element that is nearest to the middle.</summary>
    public Element? Nearest { get; private set; }

    /// <summary>Another element has come to the middle, or is passing there.</summary>
    public event Action<Element?>? Changed;

    /// <summary>Brings an element to the middle, until the list is moved by hand.</summary>
    public void SnapTo(Element element) => (wanted, area.Velocity) = (element, 0);

    protected override void LateStep()
    {
        var nearest = area.Content.Elements.Where(element => element.IsActive).MinBy(element => Math.Abs(WayTo(element)));
        if (nearest != Nearest)
        {
            Nearest = nearest;
            Changed.Raise(nearest);
        }
        if (area.IsHeld || Math.Abs(area.Velocity) > Calm) wanted = null;
        else if ((wanted.Alive() ?? nearest) is { } target) Approach(target);
    }

    private void Approach(Element target)
    {
        area.Velocity = 0;
        var way = WayTo(target);
        if (Math.Abs(way) < 0.01f) return;
        area.Offset += Math.Abs(way) < 0.5f ? way : way * (1 - MathF.Pow(Rest, Game.Clock.RealDelta));
    }

    /// <summary>How much further the list has to be moved until that element lies in the middle.</summary>
    private float WayTo(Element element)
    {
        var way = area.FromScreen(element.ScreenPosition) - area.FromScreen(area.ScreenPosition);
        return area.Sideways ? way.X : -way.Y;
    }
}
