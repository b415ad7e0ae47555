/*
 * Walks the object tree recursively and paints each object in its parent's coordinates. DrawInside
 * applies an element's opacity and clipping, paints the element, then lets DrawRest paint the
 * object's visuals and children. Draw places each child and leads back to DrawInside or, for an
 * object without an element, to DrawRest. The canvas is saved and restored around each step, so
 * one object's transform or clip can't reach its siblings. Positions have y upwards but the canvas
 * has y downwards, hence the negated y and rotation.
 */
using SkiaSharp;

namespace Pawnhollow.Engine;

/// <summary>Draws the objects of a canvas from back to front, in tree order.</summary>
internal static class ElementRenderer
{
    /// <summary>Draws an element and its children, with its pivot at the origin.</summary>
    public static void DrawInside(SKCanvas canvas, Element element)
    {
        if (element.Opacity <= 0) return;
        var depth = canvas.Save();
        var displayList = canvas as DisplayList;
        var stateHash = displayList?.StateHash ?? 0;
        var opacity = Math.Min(element.Opacity, 1);
        // Fading overlapping parts one by one would let the back ones show through, so an element
        // with children is painted at full strength into a layer that is blended once. An opacity
        // of 0.5 gives the layer alpha 128. The local opacity then becomes 1, or the element
        // itself would fade twice.
        if (opacity < 1 && element.GameObject.Children.Count > 0)
        {
            using var paint = new SKPaint { Color = SKColors.White.WithAlpha((byte)(opacity * 255 + 0.5f)) };
            canvas.SaveLayer(Covered(element.GameObject), paint);
            displayList?.StateHash = HashCode.Combine(stateHash, opacity);
            opacity = 1;
        }
        if (element.Rounding > 0)
        {
            using var round = new SKRoundRect(element.Box, element.Rounding);
            canvas.ClipRoundRect(round, antialias: true);
        }
        else if (element.Clips)
        {
            canvas.ClipRect(element.Box, antialias: true);
        }
        if (element.IsWindow) displayList?.RecordRoundedClip(element.Box, element.Rounding);
        if (element.IsOn) DrawOnly(canvas, element, opacity);
        DrawRest(canvas, element.GameObject);
        // Undoes the clip and, if there is one, the layer, which is blended into the canvas at
        // this point.
        canvas.RestoreToCount(depth);
        displayList?.StateHash = stateHash;
    }

    private static void DrawRest(SKCanvas canvas, GameObject gameObject)
    {
        for (var i = 0; i < gameObject.Components.Count; i++)
        {
            if (gameObject.Components[i] is not Visual { IsOn: true, Opacity: > 0 } visual) continue;
            var depth = canvas.Save();
            canvas.Scale(1 / Units.PixelsPerUnit);
            var incrementalRenderer = visual.Game.Display.IncrementalRenderer;
            try
            {
                // A null target means that nothing is drawn now. Close still runs then, and also
                // after an exception, because the catch block doesn't leave the loop.
                if (incrementalRenderer.Open(canvas, visual, visual.IsRecordable) is { } target) visual.Draw(target);
            }
            catch (Exception exception)
            {
                visual.Log(exception, nameof(Draw));
            }
            incrementalRenderer.Close(canvas);
            canvas.RestoreToCount(depth);
        }
        for (var i = 0; i < gameObject.Children.Count; i++) Draw(canvas, gameObject.Children[i]);
    }

    private static void Draw(SKCanvas canvas, GameObject gameObject)
    {
        if (!gameObject.IsActiveInTree) return;
        var depth = canvas.Save();
        var element = gameObject.Element;
        var place = gameObject.Position + (element?.Shift ?? default);
        canvas.Translate(place.X, -place.Y);
        if (gameObject.Rotation != 0) canvas.RotateDegrees(-gameObject.Rotation);
        if (gameObject.Scale != System.Numerics.Vector2.One) canvas.Scale(gameObject.Scale.X, gameObject.Scale.Y);
        if (element is not null) DrawInside(canvas, element);
        else DrawRest(canvas, gameObject);
        canvas.RestoreToCount(depth);
    }

    /// <summary>Draws an element without its children. Logs an exception, so that the other elements are still drawn.</summary>
    private static void DrawOnly(SKCanvas canvas, Element element, float opacity)
    {
        var depth = canvas.Save();
        var incrementalRenderer = element.Game.Display.IncrementalRenderer;
        try
        {
            if (incrementalRenderer.Open(canvas, element, element.IsRecordable) is { } target) element.Draw(target, element.BoxLaidOut, opacity);
        }
        catch (Exception exception)
        {
            element.Log(exception, nameof(Draw));
        }
        incrementalRenderer.Close(canvas);
        canvas.RestoreToCount(depth);
    }

    /// <summary>Returns the area that an object and its children paint, relative to the pivot.</summary>
    private static SKRect Covered(GameObject gameObject)
    {
        var covered = gameObject.Element is { } element ? element.DrawBounds : SKRect.Empty;
        foreach (var visual in gameObject.All<Visual>())
        {
            covered = Union(covered, SKMatrix.CreateScale(1 / Units.PixelsPerUnit, 1 / Units.PixelsPerUnit).MapRect(visual.Bounds));
        }
        foreach (var child in gameObject.Children)
        {
            if (!child.IsActiveInTree) continue;
            // Builds the same transform as Draw: a point is scaled first, then rotated, then
            // moved. With a child at (10, 20) and scale 2, its point (5, 0) becomes (10, 0) and
            // then (20, -20).
            var place = SKMatrix.CreateTranslation(child.Position.X, -child.Position.Y)
                .PreConcat(SKMatrix.CreateRotationDegrees(-child.Rotation))
                .PreConcat(SKMatrix.CreateScale(child.Scale.X, child.Scale.Y));
            covered = Union(covered, place.MapRect(Covered(child)));
        }
        return covered;
    }

    /// <summary>
    /// Skips empty rectangles, because one at the origin would stretch the union to that point.
    /// </summary>
    private static SKRect Union(SKRect one, SKRect other) => one.IsEmpty ? other : other.IsEmpty ? one : SKRect.Union(one, other);
}
