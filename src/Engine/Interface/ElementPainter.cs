/*
 * Paints by recursion: DrawInside handles an element, DrawRest the visuals and children of a
 * thing, and Draw places a child before passing it to one of the two. Each level restores the
 * canvas to the depth it found, so that no move, clip or layer reaches a sibling. Positions count
 * y upwards and the canvas downwards, hence the negated y and angles.
 */
using SkiaSharp;

namespace Pawnhollow.Engine;

/// <summary>Draws the objects of a canvas from back to front, in the order of the tree.</summary>
internal static class ElementPainter
{
    /// <summary>Draws an element and all that lies in it, with its pivot at the origin.</summary>
    public static void DrawInside(SKCanvas canvas, Element element)
    {
        if (element.Opacity <= 0) return;
        var depth = canvas.Save();
        var opacity = Math.Min(element.Opacity, 1);
        // With children, all is painted into a layer that fades as one when restored, or
        // overlapping parts would show through each other; 0.5 becomes alpha 128. Opacity is then
        // 1, so that the element doesn't fade twice.
        if (opacity < 1 && element.Thing.Children.Count > 0)
        {
            using var paint = new SKPaint { Color = SKColors.White.WithAlpha((byte)(opacity * 255 + 0.5f)) };
            canvas.SaveLayer(Covered(element.Thing), paint);
            opacity = 1;
        }
        if (element.Shift != default) canvas.Translate(element.Shift.X, -element.Shift.Y);
        if (element.Clips) canvas.ClipRect(element.Box, antialias: true);
        // An element that is off skips only its own drawing; its children still follow.
        if (element.IsOn) Try(canvas, element, () => element.Draw(canvas, element.Box, opacity));
        DrawRest(canvas, element.Thing);
        canvas.RestoreToCount(depth);
    }

    private static void DrawRest(SKCanvas canvas, Thing thing)
    {
        foreach (var component in thing.Components)
        {
            if (component is not Visual { IsOn: true, Opacity: > 0 } visual) continue;
            var depth = canvas.Save();
            canvas.Scale(1 / Units.PixelsPerUnit);
            Try(canvas, visual, () => visual.Draw(canvas));
            canvas.RestoreToCount(depth);
        }
        foreach (var child in thing.Children) Draw(canvas, child);
    }

    private static void Draw(SKCanvas canvas, Thing thing)
    {
        if (!thing.IsAwake) return;
        var depth = canvas.Save();
        canvas.Translate(thing.Position.X, -thing.Position.Y);
        if (thing.Turn != 0) canvas.RotateDegrees(-thing.Turn);
        if (thing.Scale != System.Numerics.Vector2.One) canvas.Scale(thing.Scale.X, thing.Scale.Y);
        if (thing.Find<Element>() is { } element) DrawInside(canvas, element);
        else DrawRest(canvas, thing);
        canvas.RestoreToCount(depth);
    }

    private static void Try(SKCanvas canvas, Component component, Action draw)
    {
        var depth = canvas.SaveCount;
        try
        {
            draw();
        }
        catch (Exception exception)
        {
            component.Log(exception, "Draw");
            // Drops saves that the failed drawing left open, so that the next one starts from the
            // right state.
            canvas.RestoreToCount(depth);
        }
    }

    /// <summary>All that an object and what lies below it draw on, around its pivot.</summary>
    private static SKRect Covered(Thing thing)
    {
        var covered = thing.Find<Element>() is { } element ? element.Covers : SKRect.Empty;
        foreach (var visual in thing.All<Visual>())
        {
            covered = Union(covered, SKMatrix.CreateScale(1 / Units.PixelsPerUnit, 1 / Units.PixelsPerUnit).MapRect(visual.Bounds));
        }
        foreach (var child in thing.Children)
        {
            if (!child.IsAwake) continue;
            // The last factor applies first: an edge at x 10, in a child at x 100 with scale 2,
            // lands at 120.
            var place = SKMatrix.CreateTranslation(child.Position.X, -child.Position.Y)
                .PreConcat(SKMatrix.CreateRotationDegrees(-child.Turn))
                .PreConcat(SKMatrix.CreateScale(child.Scale.X, child.Scale.Y));
            covered = Union(covered, place.MapRect(Covered(child)));
        }
        return covered;
    }

    /// <summary>
    /// Joining an empty rectangle would stretch the result to the pivot: 100 to 120 would become 0
    /// to 120.
    /// </summary>
    private static SKRect Union(SKRect one, SKRect other) => one.IsEmpty ? other : other.IsEmpty ? one : SKRect.Union(one, other);
}
