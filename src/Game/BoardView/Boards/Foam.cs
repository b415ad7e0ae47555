using SkiaSharp;

namespace Pawnhollow;

/// <summary>Creates the foam along a shore: a white band of varying width, whose irregular arcs bulge over the sand.</summary>
internal static class Foam
{
    private const float MinArc = 18;

    private const float ArcSpread = 42;

    /// <summary>Height of an arc relative to its length.</summary>
    private const float Bulge = 0.19f;

    /// <summary>Minimum width of the foam on each side of the shoreline.</summary>
    private const float Least = 3.5f;

    /// <summary>Maximum additional width on the side of the water.</summary>
    private const float MaxSwell = 7;

    /// <summary>Returns the outline of the foam around a piece of land.</summary>
    public static SKPath Around(SKPath land)
    {
        using var band = new SKPathBuilder { FillType = SKPathFillType.Winding };
        using var measure = new SKPathMeasure(land, true);
        do
        {
            var arcs = FindArcs(measure);
            if (arcs.Count < 3) continue;
            var toWater = IsLandOnRight(measure, land) ? 1 : -1;
            var ends = arcs.ConvertAll(arc => new Place(measure, arc.Start, toWater));
            var middles = arcs.ConvertAll(arc => new Place(measure, arc.Start + arc.Length / 2, toWater));
            AddSide(band, ends, middles, place => Least + MaxSwell * place.Swell / 2, (place, _) => Least + MaxSwell * place.Swell);
            ends.Reverse();
            middles.Reverse();
            arcs.Reverse();
            // This side runs backwards, so the middle of an arc comes before its end.
            AddSide(band, ends, [.. middles.Skip(1), middles[0]], _ => -Least, (_, i) => -Least - Bulge * arcs[(i + 1) % arcs.Count].Length);
        }
        while (measure.NextContour());
        return band.Detach();
    }

    private static List<(float Start, float Length)> FindArcs(SKPathMeasure measure)
    {
        var arcs = new List<(float Start, float Length)>();
        for (var at = 0f; at < measure.Length;)
        {
            var place = measure.GetPosition(at);
            var length = MinArc + ArcSpread * Noise.At(place.X / 23, place.Y / 23);
            if (measure.Length - at - length < MinArc) length = measure.Length - at;
            arcs.Add((at, length));
            at += length;
        }
        return arcs;
    }

    /// <summary>Adds a closed contour of arcs, each through its middle point.</summary>
    private static void AddSide(SKPathBuilder band, List<Place> ends, List<Place> middles, Func<Place, float> reach, Func<Place, int, float> bulge)
    {
        var start = ends[0].At(reach(ends[0]));
        band.MoveTo(start);
        for (var i = 0; i < ends.Count; i++)
        {
            var next = ends[(i + 1) % ends.Count];
            var end = next.At(reach(next));
            var middle = middles[i].At(bulge(middles[i], i));
            band.QuadTo(new SKPoint(2 * middle.X - (start.X + end.X) / 2, 2 * middle.Y - (start.Y + end.Y) / 2), end);
            start = end;
        }
        band.Close();
    }

    private static bool IsLandOnRight(SKPathMeasure measure, SKPath land)
    {
        var votes = 0;
        for (var i = 0; i < 9; i++)
        {
            var place = new Place(measure, measure.Length * i / 9, 1).At(-2);
            votes += land.Contains(place.X, place.Y) ? 1 : -1;
        }
        return votes > 0;
    }

    /// <summary>A point of the shoreline, with the direction into the water.</summary>
    private readonly struct Place
    {
        private readonly SKPoint point;
        private readonly SKPoint direction;

        public Place(SKPathMeasure measure, float distance, int toWater)
        {
            measure.GetPositionAndTangent(distance, out point, out var along);
            direction = new SKPoint(along.Y * toWater, -along.X * toWater);
        }

        /// <summary>Relative width of the foam at this point, 0 to 1.</summary>
        public float Swell => Noise.At(point.X / 70, point.Y / 70);

        public SKPoint At(float reach) => new(point.X + direction.X * reach, point.Y + direction.Y * reach);
    }
}
