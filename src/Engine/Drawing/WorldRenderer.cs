using System.Numerics;
using SkiaSharp;

namespace Pawnhollow.Engine;

/// <summary>Puts all that is seen in order, from back to front, and draws it.</summary>
/// <param name="pictureRenderer">What the pictures are painted with.</param>
/// <param name="keepsStill">Whether what stands still is kept as one picture from frame to frame.</param>
/// <param name="incrementalRenderer">Knows what need not be painted again, for the picture that fills the window.</param>
internal sealed class WorldRenderer(PictureRenderer pictureRenderer, bool keepsStill, IncrementalRenderer? incrementalRenderer = null) : IDisposable
{
    private static readonly SKPaint Inside = new() { BlendMode = SKBlendMode.DstIn };
    private static readonly SKPaint Outside = new() { BlendMode = SKBlendMode.DstOut };

    private readonly List<DrawGroup> groups = [];
    private readonly List<SortedVisual> sorted = [];
    private readonly List<IOverlay> overlays = [];
    private readonly List<StaticLayerCache> stillLayers = [];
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

    /// <param name="canvas">Where to draw.</param>
    /// <param name="toPixels">From the world to the pixels of the canvas.</param>
    /// <param name="window">The part of the canvas that is seen.</param>
    /// <param name="background">What lies behind everything; it is painted here.</param>
    public void Draw(SKCanvas canvas, Matrix3x2 toPixels, SKRectI window, SKColor background)
    {
        var before = canvas.TotalMatrix;
        var used = 0;
        for (var i = 0; i < sorted.Count;)
        {
            var end = i;
            if (keepsStill)
            {
                while (end < sorted.Count && StaticLayerCache.Takes(sorted[end].Visual)) end++;
            }
            if (StaticLayerCache.IsWorthIt(sorted, i, end))
            {
                pictureRenderer.Glide(moves: false);
                if (used == stillLayers.Count) stillLayers.Add(new StaticLayerCache(pictureRenderer, incrementalRenderer));
                var layer = stillLayers[used++];
                if (Open(canvas, layer, isNoted: true) is { } target)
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
        while (stillLayers.Count > used)
        {
            stillLayers[^1].Dispose();
            stillLayers.RemoveAt(stillLayers.Count - 1);
        }
        pictureRenderer.Glide(moves: false);
        canvas.SetMatrix(before);
    }

    public void Dispose()
    {
        foreach (var layer in stillLayers) layer.Dispose();
        stillLayers.Clear();
    }

    /// <summary>Draws one visual. If it can't be drawn, that is a line in the log, and the others still are.</summary>
    internal static void Draw(SKCanvas canvas, Visual visual, in Matrix3x2 toPixels)
    {
        var depth = canvas.SaveCount;
        try
        {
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
        var place = (Units.FromDrawing * visual.GameObject.WorldMatrix * toPixels).Around(visual.Bounds);
        place.Intersect(window);
        if (place.IsEmpty) return;
        var now = (visual.GameObject.WorldMatrix, visual.Version);
        pictureRenderer.Glide(visual.Drawn != now);
        if (canvas is not DisplayList) visual.Drawn = now;
        var isMasked = visual.Masking != Masking.None;
        if (Open(canvas, visual, visual.IsRecordable && !isMasked) is { } target)
        {
            if (isMasked) DrawMasked(target, sortedVisual, toPixels, place);
            else Draw(target, visual, toPixels);
        }
        incrementalRenderer?.Close(canvas);
    }

    private SKCanvas? Open(SKCanvas canvas, object who, bool isNoted) => incrementalRenderer is null ? canvas : incrementalRenderer.Open(canvas, who, isNoted);

    private static void DrawMasked(SKCanvas canvas, SortedVisual sortedVisual, in Matrix3x2 toPixels, SKRect place)
    {
        canvas.ResetMatrix();
        canvas.SaveLayer(place, null);
        Draw(canvas, sortedVisual.Visual, toPixels);
        canvas.ResetMatrix();
        canvas.SaveLayer(place, sortedVisual.Visual.Masking == Masking.Inside ? Inside : Outside);
        for (var group = sortedVisual.Group; group is not null; group = group.Parent)
        {
            foreach (var mask in group.Masks) Draw(canvas, mask, toPixels);
        }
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
        if (groupsInUse == groups.Count) groups.Add(new DrawGroup());
        var group = groups[groupsInUse++];
        group.Begin(parent);
        return group;
    }

    private void Collect(GameObject gameObject, DrawGroup group, float height)
    {
        if (!gameObject.IsActiveInTree) return;
        height += gameObject.Elevation;
        var components = gameObject.Components;
        var isMask = false;
        for (var i = 0; i < components.Count; i++)
        {
            if (!components[i].IsOn) continue;
            switch (components[i])
            {
                case IOverlay overlay:
                    overlays.Add(overlay);
                    return;
                case SortingGroup sorting:
                    var content = Group(group);
                    group.Add(sorting, content, height);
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
            if (isMask) group.Masks.Add(visual);
            else group.Add(visual, height);
        }
        var children = gameObject.Children;
        for (var i = 0; i < children.Count; i++) Collect(children[i], group, height);
    }
}
