using System.Numerics;
using SkiaSharp;

namespace Pawnhollow;

/// <summary>The HUD controls in front of the boards. A touch on one of them never reaches the cells behind it.</summary>
public sealed class HudObstacles
{
    public List<Element> Elements { get; init; } = [];

    /// <summary>The controls that are visible now.</summary>
    public IEnumerable<Element> Shown => Elements.Where(element => element is { IsActive: true, Opacity: > 0 });

    /// <summary>
    /// Returns the areas that the controls cover in a view of the world that fills the window. <c>Top</c> is the smaller number.
    /// </summary>
    public IEnumerable<SKRect> GetBounds(SKRect view) => Shown.Select(element => BoxIn(view, element));

    /// <summary>Returns whether a control covers a point of the world.</summary>
    public bool Covers(Vector2 point) => Shown.FirstOrDefault()?.Game.Display.Camera is { } camera
        && GetBounds(camera.View).Any(box => box.Contains(point.X, point.Y));

    private static SKRect BoxIn(SKRect view, Element element)
    {
        var pixel = view.Height / element.Game.Display.Size.Height;
        // Small controls also receive touches beside their edge.
        var margin = element.GameObject.FindBelow<TouchArea>()?.Margin ?? 0;
        var (middle, size) = (element.ScreenPosition * pixel, (element.Size + new Vector2(2 * margin)) * element.Canvas!.PixelsPerUnit * pixel);
        return SKRect.Create(view.Left + middle.X - size.X / 2, view.Bottom - middle.Y - size.Y / 2, size.X, size.Y);
    }
}
