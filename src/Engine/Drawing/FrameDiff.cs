using SkiaSharp;

namespace Pawnhollow.Engine;

/// <summary>
/// Compares two display lists. Finds the pixels that differ, and whether anything moves so fast that it needs the full frame rate.
/// </summary>
internal sealed class FrameDiff : IDisposable
{
    /// <summary>Changed areas are rounded up to a grid of this many pixels, so that there are fewer of them.</summary>
    private const int GridSize = 16;

    /// <summary>Number of items that are searched for the next match when items were added or removed.</summary>
    private const int SearchRange = 64;

    /// <summary>Largest change of opacity (0 to 255) between two frames that does not look like flickering.</summary>
    private const int MaxFadeStep = 12;

    private readonly SKRegion region = new();
    private readonly List<SKRectI> areas = [];
    private float motionScale;

    /// <summary>
    /// The pixels to repaint. Includes single pixels in the corners of the frame and of its clips: clipping to this region then leaves the
    /// clip bounds of the canvas as they are, on which some drawing code depends.
    /// </summary>
    public SKRegion Region => region;

    /// <summary>The areas to repaint, without the added corner pixels.</summary>
    public IReadOnlyList<SKRectI> Areas => areas;

    /// <summary>The share of the frame that the <see cref="Areas"/> cover, from 0 to 1.</summary>
    public double Coverage { get; private set; }

    /// <summary>Whether anything moves or fades so fast that it needs the full frame rate.</summary>
    public bool HasFastMotion { get; private set; }

    /// <summary>The highest speed of everything that does not need the full frame rate, from 0 to 1.</summary>
    public float Speed { get; private set; }

    /// <summary>Compares two recordings. Returns false if their sizes differ.</summary>
    public bool Find(DisplayList before, DisplayList now)
    {
        (HasFastMotion, Speed) = (false, 0);
        areas.Clear();
        region.SetEmpty();
        if (before.Size != now.Size) return false;
        motionScale = IncrementalRenderer.MotionScaleFor(now.Time - before.Time);
        var (old, i) = (before.Items, 0);
        for (var j = 0; j < now.Items.Count;)
        {
            if (i < old.Count && old[i].Owner == now.Items[j].Owner)
            {
                Compare(before, old[i++], now, now.Items[j++]);
                continue;
            }
            var (removed, added) = FindNext(old, i, now.Items, j);
            for (; removed > 0; removed--) Add(before, old[i++]);
            for (; added > 0; added--) Add(now, now.Items[j++]);
        }
        while (i < old.Count) Add(before, old[i++]);
        var pixels = 0L;
        using (var all = region.CreateRectIterator())
        {
            while (all.Next(out var area))
            {
                areas.Add(SKRectI.Intersect(area, SKRectI.Create(now.Size)));
                pixels += areas[^1].Width * areas[^1].Height;
            }
        }
        Coverage = pixels / ((double)now.Size.Width * now.Size.Height);
        AddCorners(SKRectI.Create(now.Size));
        foreach (var frame in now.Clips) AddCorners(frame);
        return true;
    }

    /// <summary>Whether anything in this area has to be repainted.</summary>
    public bool Intersects(SKRectI area) => !area.IsEmpty && region.Intersects(area);

    /// <summary>Whether any part of an item has to be repainted.</summary>
    public bool Intersects(DisplayList displayList, in DisplayListItem item)
    {
        if (!Intersects(item.Bounds)) return false;
        // Check each command: an item can have large bounds and cover little of them, such as a shore around half the window.
        for (var i = 0; i < item.Count; i++)
        {
            if (Intersects(displayList.Commands[item.First + i].Bounds)) return true;
        }
        return !item.IsRecorded;
    }

    public void Dispose() => region.Dispose();

    /// <summary>Counts the items that were removed and added before the next one that is in both lists.</summary>
    private static (int Removed, int Added) FindNext(IReadOnlyList<DisplayListItem> old, int i, IReadOnlyList<DisplayListItem> now, int j)
    {
        for (var distance = 1; distance < SearchRange; distance++)
        {
            if (i + distance < old.Count && old[i + distance].Owner == now[j].Owner) return (distance, 0);
            if (i < old.Count && j + distance < now.Count && old[i].Owner == now[j + distance].Owner) return (0, distance);
        }
        return (Math.Min(1, old.Count - i), 1);
    }

    private void Compare(DisplayList before, in DisplayListItem old, DisplayList now, in DisplayListItem item)
    {
        var isComparable = item.IsRecorded && old.IsRecorded && item.Count == old.Count;
        if (!isComparable)
        {
            Add(before, old);
            Add(now, item);
            if (item.Count != old.Count) return;
        }
        for (var i = 0; i < item.Count; i++)
        {
            var (previous, drawCommand) = (before.Commands[old.First + i], now.Commands[item.First + i]);
            if (previous == drawCommand)
            {
                // Nothing that has changed behind an unchanged opaque command is visible.
                if (isComparable && drawCommand.IsSolid && !region.IsEmpty) region.Op(drawCommand.Bounds, SKRegionOperation.Difference);
                continue;
            }
            Add(previous.Bounds);
            Add(drawCommand.Bounds);
            if (item.Owner is Particles) continue;
            var distance = Math.Max(
                Math.Abs(drawCommand.Position.X - previous.Position.X), Math.Abs(drawCommand.Position.Y - previous.Position.Y));
            var fade = Math.Abs(drawCommand.Opacity - previous.Opacity) / (MaxFadeStep * motionScale);
            if (distance > MaxDistanceOf(drawCommand) || fade > 1) HasFastMotion = true;
            else Speed = Math.Max(Speed, Math.Max(fade, (distance - 1) / (drawCommand.MotionTolerance * motionScale)));
        }
    }

    /// <summary>
    /// Number of pixels by which a command may have moved without a visible jump. Rounded up, because positions are whole pixels.
    /// </summary>
    private float MaxDistanceOf(in DrawCommand drawCommand) => MathF.Ceiling(drawCommand.MotionTolerance * motionScale - 0.1f);

    private void Add(DisplayList displayList, in DisplayListItem item)
    {
        if (!item.IsRecorded) Add(item.Bounds);
        for (var i = 0; i < item.Count; i++) Add(displayList.Commands[item.First + i].Bounds);
    }

    private void Add(SKRectI area)
    {
        if (area.IsEmpty) return;
        region.Op(new SKRectI(area.Left / GridSize * GridSize, area.Top / GridSize * GridSize,
            (area.Right + GridSize - 1) / GridSize * GridSize, (area.Bottom + GridSize - 1) / GridSize * GridSize),
            SKRegionOperation.Union);
    }

    private void AddCorners(SKRectI frame)
    {
        if (frame.IsEmpty) return;
        region.Op(SKRectI.Create(frame.Left, frame.Top, 1, 1), SKRegionOperation.Union);
        region.Op(SKRectI.Create(frame.Right - 1, frame.Bottom - 1, 1, 1), SKRegionOperation.Union);
    }
}
