using System.Numerics;
using SkiaSharp;

namespace Pawnhollow.Engine;

/// <summary>Puts all that is seen in order, from back to front, and draws it.</summary>
internal sealed class Painter
{
    private readonly List<Entry> entries = [];
    private readonly List<IOverlay> overlays = [];

    public IReadOnlyList<IOverlay> Overlays => overlays;

    public void Collect(SceneList scenes)
    {
        entries.Clear();
        overlays.Clear();
        foreach (var root in scenes.Home.Roots) Collect(root);
        foreach (var scene in scenes.Loaded)
        {
            foreach (var root in scene.Roots) Collect(root);
        }
        entries.Sort();
        overlays.Sort((a, b) => a.Order.CompareTo(b.Order));
    }

    public void Draw(SKCanvas canvas, Matrix3x2 toPixels)
    {
        var drawing = Matrix3x2.CreateScale(1 / Units.PixelsPerUnit, -1 / Units.PixelsPerUnit);
        canvas.Save();
        foreach (var entry in entries)
        {
            var place = drawing * entry.Visual.Thing.World * toPixels;
            canvas.SetMatrix(new SKMatrix(place.M11, place.M21, place.M31, place.M12, place.M22, place.M32, 0, 0, 1));
            Draw(entry.Visual, canvas);
        }
        canvas.Restore();
    }

    private static void Draw(Visual visual, SKCanvas canvas)
    {
        var depth = canvas.SaveCount;
        try
        {
            visual.Draw(canvas);
        }
        catch (Exception exception)
        {
            visual.Log(exception, "Draw");
            canvas.RestoreToCount(depth);
        }
    }

    private void Collect(Thing thing)
    {
        if (!thing.IsAwake) return;
        foreach (var component in thing.Components)
        {
            if (!component.IsOn) continue;
            if (component is IOverlay overlay)
            {
                overlays.Add(overlay);
                return;
            }
            if (component is Visual { Opacity: > 0 } visual)
                entries.Add(new Entry(visual, Array.IndexOf(Visual.Layers, visual.Layer), visual.Order, thing.WorldPosition.Y, entries.Count));
        }
        foreach (var child in thing.Children) Collect(child);
    }

    private readonly record struct Entry(Visual Visual, int Layer, int Order, float Y, int Index) : IComparable<Entry>
    {
        public int CompareTo(Entry other)
        {
            var result = Layer.CompareTo(other.Layer);
            if (result == 0) result = Order.CompareTo(other.Order);
            if (result == 0) result = other.Y.CompareTo(Y);
            return result != 0 ? result : Index.CompareTo(other.Index);
        }
    }
}
