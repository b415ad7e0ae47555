using SkiaSharp;

namespace Pawnhollow;

/// <summary>
/// What the sea leaves where it meets the land: a thick white band that swells and thins. Its bows bulge over the sand, and none is as
/// large as the next.
/// </summary>
internal static class Foam
{
    private const float MinBow = 18;

    private const float BowSpread = 42;

    /// <summary>How far a bow bulges, for its length.</summary>
    private const float Bulge = 0.19f;

    /// <summary>The thinnest foam, to either side of the edge of the land.</summary>
    private const float Least = 3.5f;

    /// <summary>How much further it can reach into the water.</summary>
    private const float MaxSwell = 7;

    /// <summary>The foam around a piece of land.</summary>
    public static SKPath Around(SKPath land)
    {
        using var band = new SKPathBuilder { FillType = SKPathFillType.Winding };
        using var measure = new SKPathMeasure(land, true);
        do
        {
            var bows = Bows(measure);
            if (bows.Count < 3) continue;
            var toWater = IsLandOnRight(measure, land) ? 1 : -1;
            var ends = bows.ConvertAll(bow => new Place(measure, bow.Start, toWater));
            var middles = bows.ConvertAll(bow => new Place(measure, bow.Start + bow.Length / 2, toWater));
            AddSide(band, ends, middles, place => Least + MaxSwell * place.Swell / 2, (place, _) => Least + MaxSwell * place.Swell);
            ends.Reverse();
            middles.Reverse();
            bows.Reverse();
            // This side runs the other way, so the middle of a bow comes before its end.
            AddSide(band, ends, [.. middles.Skip(1), middles[0]], _ => -Least, (_, i) => -Least - Bulge * bows[(i + 1) % bows.Count].Length);
        }
        while (measure.NextContour());
        return band.Detach();
    }

    private static List<(float Start, float Length)> Bows(SKPathMeasure measure)
    {
        var bows = new List<(float Start, float Length)>();
        for (var at = 0f; at < measure.Length;)
        {
            var place = measure.GetPosition(at);
            var length = MinBow + BowSpread * Noise.At(place.X / 23, place.Y / 23);
            if (measure.Length - at - length < MinBow) length = measure.Length - at;
            bows.Add((at, length));
            at += length;
        }
        return bows;
    }

    /// <summary>A closed line of bows, each through its middle.</summary>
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

    /// <summary>A point of the edge, and the way from there into the water.</summary>
    private readonly struct Place
    {
        private readonly SKPoint point;
        private readonly SKPoint way;

        public Place(SKPathMeasure measure, float distance, int toWater)
        {
            measure.GetPositionAndTangent(distance, out point, out var along);
            way = new SKPoint(along.Y * toWater, -along.X * toWater);
        }

        /// <summary>From 0 to 1.</summary>
        public float Swell => Noise.At(point.X / 70, point.Y / 70);

        public SKPoint At(float reach) => new(point.X + way.X * reach, point.Y + way.Y * reach);
    }
}
