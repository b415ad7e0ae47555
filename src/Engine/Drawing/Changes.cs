using SkiaSharp;

namespace Pawnhollow.Engine;

/// <summary>Finds what differs between two sketches: the pixels, and whether anything moves so fast that an eye would follow it.</summary>
internal sealed class Changes : IDisposable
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
    public double Share { get; private set; }

    /// <summary>Whether anything goes or fades so fast that an eye would follow it.</summary>
    public bool AreFast { get; private set; }

    /// <summary>How fast the fastest of all other things goes, from 0 to 1.</summary>
    public float Haste { get; private set; }

    /// <summary>False when they can't be compared.</summary>
    public bool Find(Sketch before, Sketch now)
    {
        (AreFast, Haste) = (false, 0);
        places.Clear();
        region.SetEmpty();
        if (before.Size != now.Size) return false;
        pace = Retouch.PaceOf(now.Time - before.Time);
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
        Share = pixels / ((double)now.Size.Width * now.Size.Height);
        AddCorners(SKRectI.Create(now.Size));
        foreach (var frame in now.Frames) AddCorners(frame);
        return true;
    }

    /// <summary>Whether anything there has to be painted.</summary>
    public bool Touch(SKRectI place) => !place.IsEmpty && region.Intersects(place);

    /// <summary>Whether anything of a part has to be painted.</summary>
    public bool Touch(Sketch sketch, in SketchPart part)
    {
        if (!Touch(part.Place)) return false;
        // A shore reaches round half the window, and covers little of it.
        for (var i = 0; i < part.Count; i++)
        {
            if (Touch(sketch.Strokes[part.First + i].Place)) return true;
        }
        return !part.IsNoted;
    }

    public void Dispose() => region.Dispose();

    /// <summary>How many parts have gone and how many have come before the next one that is in both.</summary>
    private static (int Gone, int Come) FindNext(IReadOnlyList<SketchPart> old, int i, IReadOnlyList<SketchPart> now, int j)
    {
        for (var way = 1; way < Reach; way++)
        {
            if (i + way < old.Count && old[i + way].Owner == now[j].Owner) return (way, 0);
            if (i < old.Count && j + way < now.Count && old[i].Owner == now[j + way].Owner) return (0, way);
        }
        return (Math.Min(1, old.Count - i), 1);
    }

    private void Compare(Sketch before, in SketchPart old, Sketch now, in SketchPart part)
    {
        var isKnown = part.IsNoted && old.IsNoted && part.Count == old.Count;
        if (!isKnown)
        {
            Add(before, old);
            Add(now, part);
            if (part.Count != old.Count) return;
        }
        for (var i = 0; i < part.Count; i++)
        {
            var (was, stroke) = (before.Strokes[old.First + i], now.Strokes[part.First + i]);
            if (was == stroke)
            {
                // What has changed behind it can't be seen.
                if (isKnown && stroke.IsSolid && !region.IsEmpty) region.Op(stroke.Place, SKRegionOperation.Difference);
                continue;
            }
            Add(was.Place);
            Add(stroke.Place);
            if (part.Owner is Particles) continue;
            var way = Math.Max(Math.Abs(stroke.Spot.X - was.Spot.X), Math.Abs(stroke.Spot.Y - was.Spot.Y));
            var fade = Math.Abs(stroke.Opacity - was.Opacity) / (FarFade * pace);
            if (way > WayOf(stroke) || fade > 1) AreFast = true;
            else Haste = Math.Max(Haste, Math.Max(fade, (way - 1) / (stroke.Leeway * pace)));
        }
    }

    /// <summary>How far it can have gone without being seen to jump. Places are whole pixels, so that the last one may have been a short way.</summary>
    private float WayOf(in Stroke stroke) => MathF.Ceiling(stroke.Leeway * pace - 0.1f);

    private void Add(Sketch sketch, in SketchPart part)
    {
        if (!part.IsNoted) Add(part.Place);
        for (var i = 0; i < part.Count; i++) Add(sketch.Strokes[part.First + i].Place);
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
