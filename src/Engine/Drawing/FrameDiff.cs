using SkiaSharp;

namespace Pawnhollow.Engine;

/// <summary>Finds what differs between two sketches: the pixels, and whether anything moves so fast that an eye would follow it.</summary>
internal sealed class FrameDiff : IDisposable
{
    /// <summary>Places are rounded up to whole squares with sides of so many pixels, so that there are few of them.</summary>
    private const int Grain = 16;

    /// <summary>How many parts are looked through to find one again when others before it have come or gone.</summary>
    private const int Reach = 64;

    /// <summary>How much the opacity of something may change from one picture to the next without being seen to flicker, of 255.</summary>
    private const int FarFade = 12;

    private readonly SKRegion region = new();
    private readonly List<SKRectI> places = [];
    private float pace;

    /// <summary>
    /// The pixels that have to be painted again. Single ones in the corners are added, so that the region has the same bounds as the
    /// canvas: some things are drawn by those.
    /// </summary>
    public SKRegion Region => region;

    /// <summary>The places that have to be painted again, without the added corners.</summary>
    public IReadOnlyList<SKRectI> Places => places;

    /// <summary>Which part of the canvas they cover, from 0 to 1.</summary>
    public double Coverage { get; private set; }

    /// <summary>Whether anything goes or fades so fast that an eye would follow it.</summary>
    public bool HasFastMotion { get; private set; }

    /// <summary>How fast the fastest of all other things goes, from 0 to 1.</summary>
    public float Speed { get; private set; }

    /// <summary>False when they can't be compared.</summary>
    public bool Find(DisplayList before, DisplayList now)
    {
        (HasFastMotion, Speed) = (false, 0);
        places.Clear();
        region.SetEmpty();
        if (before.Size != now.Size) return false;
        pace = IncrementalRenderer.PaceOf(now.Time - before.Time);
        var (old, i) = (before.Parts, 0);
        for (var j = 0; j < now.Parts.Count;)
        {
            if (i < old.Count && old[i].Owner == now.Parts[j].Owner)
            {
                Compare(before, old[i++], now, now.Parts[j++]);
                continue;
            }
            var (gone, come) = FindNext(old, i, now.Parts, j);
            for (; gone > 0; gone--) Add(before, old[i++]);
            for (; come > 0; come--) Add(now, now.Parts[j++]);
        }
        while (i < old.Count) Add(before, old[i++]);
        var pixels = 0L;
        using (var all = region.CreateRectIterator())
        {
            while (all.Next(out var place))
            {
                places.Add(SKRectI.Intersect(place, SKRectI.Create(now.Size)));
                pixels += places[^1].Width * places[^1].Height;
            }
        }
        Coverage = pixels / ((double)now.Size.Width * now.Size.Height);
        AddCorners(SKRectI.Create(now.Size));
        foreach (var frame in now.Frames) AddCorners(frame);
        return true;
    }

    /// <summary>Whether anything there has to be painted.</summary>
    public bool Intersects(SKRectI place) => !place.IsEmpty && region.Intersects(place);

    /// <summary>Whether anything of a part has to be painted.</summary>
    public bool Intersects(DisplayList displayList, in DisplayListItem item)
    {
        if (!Intersects(item.Place)) return false;
        // A shore reaches round half the window, and covers little of it.
        for (var i = 0; i < item.Count; i++)
        {
            if (Intersects(displayList.Strokes[item.First + i].Bounds)) return true;
        }
        return !item.IsNoted;
    }

    public void Dispose() => region.Dispose();

    /// <summary>How many parts have gone and how many have come before the next one that is in both.</summary>
    private static (int Gone, int Come) FindNext(IReadOnlyList<DisplayListItem> old, int i, IReadOnlyList<DisplayListItem> now, int j)
    {
        for (var way = 1; way < Reach; way++)
        {
            if (i + way < old.Count && old[i + way].Owner == now[j].Owner) return (way, 0);
            if (i < old.Count && j + way < now.Count && old[i].Owner == now[j + way].Owner) return (0, way);
        }
        return (Math.Min(1, old.Count - i), 1);
    }

    private void Compare(DisplayList before, in DisplayListItem old, DisplayList now, in DisplayListItem item)
    {
        var isKnown = item.IsNoted && old.IsNoted && item.Count == old.Count;
        if (!isKnown)
        {
            Add(before, old);
            Add(now, item);
            if (item.Count != old.Count) return;
        }
        for (var i = 0; i < item.Count; i++)
        {
            var (was, drawCommand) = (before.Strokes[old.First + i], now.Strokes[item.First + i]);
            if (was == drawCommand)
            {
                // What has changed behind it can't be seen.
                if (isKnown && drawCommand.IsSolid && !region.IsEmpty) region.Op(drawCommand.Bounds, SKRegionOperation.Difference);
                continue;
            }
            Add(was.Bounds);
            Add(drawCommand.Bounds);
            if (item.Owner is Particles) continue;
            var way = Math.Max(Math.Abs(drawCommand.Position.X - was.Position.X), Math.Abs(drawCommand.Position.Y - was.Position.Y));
            var fade = Math.Abs(drawCommand.Opacity - was.Opacity) / (FarFade * pace);
            if (way > WayOf(drawCommand) || fade > 1) HasFastMotion = true;
            else Speed = Math.Max(Speed, Math.Max(fade, (way - 1) / (drawCommand.MotionTolerance * pace)));
        }
    }

    /// <summary>How far it can have gone without being seen to jump. Places are whole pixels, so that the last one may have been a short way.</summary>
    private float WayOf(in DrawCommand drawCommand) => MathF.Ceiling(drawCommand.MotionTolerance * pace - 0.1f);

    private void Add(DisplayList displayList, in DisplayListItem item)
    {
        if (!item.IsNoted) Add(item.Place);
        for (var i = 0; i < item.Count; i++) Add(displayList.Strokes[item.First + i].Bounds);
    }

    private void Add(SKRectI place)
    {
        if (place.IsEmpty) return;
        region.Op(new SKRectI(place.Left / Grain * Grain, place.Top / Grain * Grain,
            (place.Right + Grain - 1) / Grain * Grain, (place.Bottom + Grain - 1) / Grain * Grain), SKRegionOperation.Union);
    }

    private void AddCorners(SKRectI frame)
    {
        if (frame.IsEmpty) return;
        region.Op(SKRectI.Create(frame.Left, frame.Top, 1, 1), SKRegionOperation.Union);
        region.Op(SKRectI.Create(frame.Right - 1, frame.Bottom - 1, 1, 1), SKRegionOperation.Union);
    }
}
