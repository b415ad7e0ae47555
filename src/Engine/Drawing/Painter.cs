/*
 * Flattens the awake things of the scenes into one list of visuals from back to front, then paints
 * it. Collect walks the trees, puts visuals, masks and nested groups into pooled PaintGroups and
 * sorts them into that list; overlays are only listed, not painted. Draw paints what the last
 * Collect left, so Collect has to run first. Runs of still visuals go through StillLayers that are
 * kept between calls; the others are drawn one by one.
 */
using System.Numerics;
using SkiaSharp;

namespace Pawnhollow.Engine;

/// <summary>Puts all that is seen in order, from back to front, and draws it.</summary>
/// <param name="brush">What the pictures are painted with.</param>
/// <param name="keepsStill">Whether what stands still is kept as one picture from frame to frame.</param>
/// <param name="retouch">Knows what need not be painted again, for the picture that fills the window.</param>
internal sealed class Painter(Brush brush, bool keepsStill, Retouch? retouch = null) : IDisposable
{
    /// <summary>
    /// Merges the layer of masks into the layer of the visual: DstIn multiplies the visual by the
    /// alpha of the masks, DstOut by one minus that alpha.
    /// </summary>
    private static readonly SKPaint Inside = new() { BlendMode = SKBlendMode.DstIn };
    private static readonly SKPaint Outside = new() { BlendMode = SKBlendMode.DstOut };

    private readonly List<PaintGroup> groups = [];
    private readonly List<Painted> sorted = [];
    private readonly List<IOverlay> overlays = [];
    private readonly List<StillLayer> stillLayers = [];
    private int groupsInUse;

    public IReadOnlyList<IOverlay> Overlays => overlays;

    public void Collect(SceneList scenes)
    {
        Begin();
        var world = Group(null);
        foreach (var root in scenes.Home.Roots) Collect(root, world, 0);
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
        // Each branch advances i itself. A run that isn't worth a layer gives up only its first
        // visual, and the rest is measured again. An empty run must not count as worth it, or i
        // would stand still.
        for (var i = 0; i < sorted.Count;)
        {
            var end = i;
            if (keepsStill)
            {
                while (end < sorted.Count && StillLayer.Takes(sorted[end].Visual)) end++;
            }
            if (StillLayer.IsWorthIt(sorted, i, end))
            {
                brush.Glide(moves: false);
                if (used == stillLayers.Count) stillLayers.Add(new StillLayer(brush, retouch));
                // Layers are matched by position: the second run of this call gets the second
                // layer, whatever it held before.
                var layer = stillLayers[used++];
                // Only a run that starts at the very back gets the background. A later one gets a
                // transparent colour, or it would cover what is already painted.
                if (Open(canvas, layer, isNoted: true) is { } target)
                    layer.Draw(target, sorted, i, end, toPixels, window, i == 0 ? background : SKColors.Empty);
                retouch?.Close(canvas);
                i = end;
            }
            else
            {
                Draw(canvas, sorted[i++], toPixels, window);
            }
            brush.Breathe();
        }
        while (stillLayers.Count > used)
        {
            stillLayers[^1].Dispose();
            stillLayers.RemoveAt(stillLayers.Count - 1);
        }
        brush.Glide(moves: false);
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
        // A visual that throws between Save and Restore would leave its clips and layers to the
        // next one, so the depth is noted for the catch block.
        var depth = canvas.SaveCount;
        try
        {
            // Replaces the matrix instead of adding to it, so toPixels must hold the whole way to
            // the pixels. The leftmost factor applies first.
            canvas.SetMatrix((Units.FromDrawing * visual.Thing.World * toPixels).ToSkia());
            visual.Draw(canvas);
        }
        catch (Exception exception)
        {
            visual.Log(exception, nameof(Draw));
            canvas.RestoreToCount(depth);
        }
    }

    private void Draw(SKCanvas canvas, Painted painted, in Matrix3x2 toPixels, SKRectI window)
    {
        var visual = painted.Visual;
        var place = (Units.FromDrawing * visual.Thing.World * toPixels).Around(visual.Bounds);
        place.Intersect(window);
        if (place.IsEmpty) return;
        var now = (visual.Thing.World, visual.Version);
        brush.Glide(visual.Drawn != now);
        // A Sketch leaves Drawn alone, so a later pass on another canvas still sees that the
        // visual has changed.
        if (canvas is not Sketch) visual.Drawn = now;
        var isMasked = visual.Masking != Masking.None;
        if (Open(canvas, visual, visual.IsNoted && !isMasked) is { } target)
        {
            if (isMasked) DrawMasked(target, painted, toPixels, place);
            else Draw(target, visual, toPixels);
        }
        retouch?.Close(canvas);
    }

    private SKCanvas? Open(SKCanvas canvas, object who, bool isNoted) => retouch is null ? canvas : retouch.Open(canvas, who, isNoted);

    /// <summary>
    /// The outer layer holds the visual, the inner one all masks of its group and the groups around
    /// it. The first Restore blends the masks into the visual, the second puts the result on the
    /// canvas. Under a mask of alpha 0.25, Inside keeps a quarter of the visual and Outside three
    /// quarters. Without masks, Inside shows nothing and Outside everything. The matrix is reset
    /// before each layer because place is in pixels.
    /// </summary>
    private static void DrawMasked(SKCanvas canvas, Painted painted, in Matrix3x2 toPixels, SKRect place)
    {
        canvas.ResetMatrix();
        canvas.SaveLayer(place, null);
        Draw(canvas, painted.Visual, toPixels);
        canvas.ResetMatrix();
        canvas.SaveLayer(place, painted.Visual.Masking == Masking.Inside ? Inside : Outside);
        for (var group = painted.Group; group is not null; group = group.Parent)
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

    private PaintGroup Group(PaintGroup? parent)
    {
        if (groupsInUse == groups.Count) groups.Add(new PaintGroup());
        var group = groups[groupsInUse++];
        group.Begin(parent);
        return group;
    }

    /// <summary>
    /// Height adds up down the tree: a child with Z 0.5 below a root with Z 1 is sorted at 1.5. A
    /// sleeping thing hides its whole subtree.
    /// </summary>
    private void Collect(Thing thing, PaintGroup group, float height)
    {
        if (!thing.IsAwake) return;
        height += thing.Z;
        var components = thing.Components;
        var isMask = false;
        for (var i = 0; i < components.Count; i++)
        {
            if (!components[i].IsOn) continue;
            switch (components[i])
            {
                case IOverlay overlay:
                    overlays.Add(overlay);
                    // The overlay draws everything below its object itself, so neither visuals nor
                    // children are collected here.
                    return;
                case SortingGroup sorting:
                    var content = Group(group);
                    group.Add(sorting, content, height);
                    // From here on, the visuals and children of this thing go into the new group,
                    // which takes a single place in its parent.
                    group = content;
                    break;
                case Mask:
                    isMask = true;
                    break;
            }
        }
        // Needs a second pass, because a SortingGroup or Mask may come after the visuals it
        // affects in the component list.
        for (var i = 0; i < components.Count; i++)
        {
            if (components[i] is not Visual { IsOn: true, Opacity: > 0 } visual) continue;
            if (isMask) group.Masks.Add(visual);
            else group.Add(visual, height);
        }
        var children = thing.Children;
        for (var i = 0; i < children.Count; i++) Collect(children[i], group, height);
    }
}
