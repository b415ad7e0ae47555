/*
 * Draws a frame in two steps: Collect walks the object trees and leaves a flat sorted list of
 * visuals, and Draw then paints that list, so Collect must run first. Objects are gathered into
 * nested groups, which also hold the masks that apply to their content. Draw splits the list into
 * runs of cacheable visuals, painted through cached layers, and single visuals painted one by one.
 * Where an incremental renderer is given, both ways ask it for the canvas to paint on and close it
 * afterwards.
 */
using System.Numerics;
using SkiaSharp;

namespace Pawnhollow.Engine;

/// <summary>Sorts all visuals from back to front and draws them.</summary>
/// <param name="pictureRenderer">Draws the pictures.</param>
/// <param name="cachesLayers">Whether static visuals are cached as layers between frames.</param>
/// <param name="incrementalRenderer">Skips what has not changed. Only for the frame that fills the window.</param>
internal sealed class WorldRenderer(PictureRenderer pictureRenderer, bool cachesLayers, IncrementalRenderer? incrementalRenderer = null)
    : IDisposable
{
    /// <summary>
    /// DstIn keeps what is already drawn only where the mask layer has alpha; DstOut keeps it only
    /// where the layer has none.
    /// </summary>
    private static readonly SKPaint Inside = new() { BlendMode = SKBlendMode.DstIn };
    private static readonly SKPaint Outside = new() { BlendMode = SKBlendMode.DstOut };

    private readonly List<DrawGroup> groups = [];
    private readonly List<SortedVisual> sorted = [];
    private readonly List<IOverlay> overlays = [];
    private readonly List<StaticLayerCache> staticLayers = [];
    /// <summary>
    /// Groups before this index belong to the current collection; those after it wait to be reused.
    /// </summary>
    private int groupsInUse;

    public IReadOnlyList<IOverlay> Overlays => overlays;

    public void Collect(SceneList scenes)
    {
        Begin();
        var world = Group(null);
        foreach (var root in scenes.PersistentScene.Roots) Collect(root, world, 0);
        foreach (var scene in scenes.Loaded)
        {
            foreach (var root in scene.Roots) Collect(root, world, 0);
        }
        world.Sort(sorted);
        if (overlays.Count > 1) overlays.Sort(static (a, b) => a.Order.CompareTo(b.Order));
    }

    /// <param name="canvas">The canvas to draw on.</param>
    /// <param name="toPixels">Transforms world positions to pixels of the canvas.</param>
    /// <param name="window">The visible part of the canvas.</param>
    /// <param name="background">The colour behind the world. It is painted into the cached ground, which is then opaque and copied
    /// faster.</param>
    public void Draw(SKCanvas canvas, Matrix3x2 toPixels, SKRectI window, SKColor background)
    {
        var before = canvas.TotalMatrix;
        var used = 0;
        for (var i = 0; i < sorted.Count;)
        {
            // Without caching the run stays empty, with end equal to i.
            var end = i;
            if (cachesLayers)
            {
                while (end < sorted.Count && StaticLayerCache.CanCache(sorted[end].Visual)) end++;
            }
            if (StaticLayerCache.IsFaster(sorted, i, end))
            {
                pictureRenderer.SetMoving(moves: false);
                if (used == staticLayers.Count) staticLayers.Add(new StaticLayerCache(pictureRenderer, incrementalRenderer));
                // Layers belong to runs by position: the first cached run of a frame takes the
                // first layer, the second run the second.
                var layer = staticLayers[used++];
                // Only a run that starts at index 0 has nothing beneath it. Later runs get a
                // transparent background, or they would cover what is already drawn.
                if (Open(canvas, layer, isRecordable: true) is { } target)
                    layer.Draw(target, sorted, i, end, toPixels, window, i == 0 ? background : SKColors.Empty);
                incrementalRenderer?.Close(canvas);
                i = end;
            }
            else
            {
                Draw(canvas, sorted[i++], toPixels, window);
            }
            pictureRenderer.RefreshCover();
        }
        // Frees layers left over from a frame with more runs: with 3 layers and 1 used, the last
        // two go.
        while (staticLayers.Count > used)
        {
            staticLayers[^1].Dispose();
            staticLayers.RemoveAt(staticLayers.Count - 1);
        }
        pictureRenderer.SetMoving(moves: false);
        canvas.SetMatrix(before);
    }

    public void Dispose()
    {
        foreach (var layer in staticLayers) layer.Dispose();
        staticLayers.Clear();
    }

    /// <summary>Draws one visual. An exception is logged, so that the other visuals are still drawn.</summary>
    internal static void Draw(SKCanvas canvas, Visual visual, in Matrix3x2 toPixels)
    {
        // Remembered so that saves left open by a visual that throws can be undone before the next
        // one draws.
        var depth = canvas.SaveCount;
        try
        {
            // Factors apply from left to right: drawing units, object, world, pixels. SetMatrix
            // replaces the old matrix, so nothing carries over from the previous visual.
            canvas.SetMatrix((Units.FromDrawing * visual.GameObject.WorldMatrix * toPixels).ToSkia());
            visual.Draw(canvas);
        }
        catch (Exception exception)
        {
            visual.Log(exception, nameof(Draw));
            canvas.RestoreToCount(depth);
        }
    }

    private void Draw(SKCanvas canvas, SortedVisual sortedVisual, in Matrix3x2 toPixels, SKRectI window)
    {
        var visual = sortedVisual.Visual;
        var bounds = (Units.FromDrawing * visual.GameObject.WorldMatrix * toPixels).Around(visual.Bounds);
        bounds.Intersect(window);
        if (bounds.IsEmpty) return;
        var now = (visual.GameObject.WorldMatrix, visual.Version);
        pictureRenderer.SetMoving(visual.Drawn != now);
        // Must follow the comparison above. Drawing into a display list leaves the remembered
        // state alone.
        if (canvas is not DisplayList) visual.Drawn = now;
        var isMasked = visual.Masking != Masking.None;
        if (Open(canvas, visual, visual.IsRecordable && !isMasked) is { } target)
        {
            if (isMasked) DrawMasked(target, sortedVisual, toPixels, bounds);
            else Draw(target, visual, toPixels);
        }
        incrementalRenderer?.Close(canvas);
    }

    /// <summary>
    /// A null result means that the caller skips drawing, but it still calls Close.
    /// </summary>
    private SKCanvas? Open(SKCanvas canvas, object owner, bool isRecordable) =>
        incrementalRenderer is null ? canvas : incrementalRenderer.Open(canvas, owner, isRecordable);

    private static void DrawMasked(SKCanvas canvas, SortedVisual sortedVisual, in Matrix3x2 toPixels, SKRect bounds)
    {
        canvas.ResetMatrix();
        // This layer holds the visual alone, so that the mask cannot erase what is already on the
        // canvas. The matrix is reset because the bounds are in pixels.
        canvas.SaveLayer(bounds, null);
        Draw(canvas, sortedVisual.Visual, toPixels);
        canvas.ResetMatrix();
        canvas.SaveLayer(bounds, sortedVisual.Visual.Masking == Masking.Inside ? Inside : Outside);
        // Masks of the visual's own group and of all enclosing groups add up in one layer: with
        // Inside, a spot stays if any of them covers it. Without masks, Inside hides the visual
        // and Outside shows it whole.
        for (var group = sortedVisual.Group; group is not null; group = group.Parent)
        {
            foreach (var mask in group.Masks) Draw(canvas, mask, toPixels);
        }
        // The first Restore blends the masks into the visual, the second puts the result on the
        // canvas.
        canvas.Restore();
        canvas.Restore();
    }

    private void Begin()
    {
        groupsInUse = 0;
        sorted.Clear();
        overlays.Clear();
    }

    private DrawGroup Group(DrawGroup? parent)
    {
        // Creates a group only when all are taken, so the list grows to the largest number ever
        // needed.
        if (groupsInUse == groups.Count) groups.Add(new DrawGroup());
        var group = groups[groupsInUse++];
        group.Begin(parent);
        return group;
    }

    private void Collect(GameObject gameObject, DrawGroup group, float height)
    {
        // Leaves out the children too.
        if (!gameObject.IsActiveInTree) return;
        // Elevations add up along the tree: a child at 1 under a parent at 2 gets 3. Siblings are
        // unaffected, since height is passed by value.
        height += gameObject.Elevation;
        var components = gameObject.Components;
        var isMask = false;
        // A pass of its own before the visuals are added, so a sorting group or mask also applies
        // to visuals listed before it.
        for (var i = 0; i < components.Count; i++)
        {
            if (!components[i].IsOn) continue;
            switch (components[i])
            {
                case IOverlay overlay:
                    overlays.Add(overlay);
                    // Neither the visuals nor the children of an overlay's object join the world
                    // list.
                    return;
                case SortingGroup sorting:
                    var content = Group(group);
                    group.Add(sorting, content, height);
                    // From here on, the object's visuals and children go into the new group, which
                    // its parent sorts as one entry.
                    group = content;
                    break;
                case Mask:
                    isMask = true;
                    break;
            }
        }
        for (var i = 0; i < components.Count; i++)
        {
            if (components[i] is not Visual { IsOn: true, Opacity: > 0 } visual) continue;
            // A mask's visuals only shape others and are not drawn themselves. The flag does not
            // pass to children.
            if (isMask) group.Masks.Add(visual);
            else group.Add(visual, height);
        }
        var children = gameObject.Children;
        for (var i = 0; i < children.Count; i++) Collect(children[i], group, height);
    }
}
