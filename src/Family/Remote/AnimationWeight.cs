using Newtonsoft.Json.Linq;

namespace Pawnhollow.Family;

/// <summary>
/// Estimated cost of drawing a Lottie animation, used to reject files that would block the game. Even a small file can be too expensive: by
/// nested compositions, repeaters, boolean operations on shapes, stacked fills and strokes that are scaled up.
/// </summary>
/// <param name="Parts">Amount to draw. One part takes up to 0.1 ms.</param>
/// <param name="Enlargement">Total scale factor of the innermost shapes.</param>
internal readonly record struct AnimationWeight(double Parts, double Enlargement)
{
    private const double MaxParts = 3000;
    private const double MaxEnlargement = 100;

    /// <summary>Maximum depth of nested compositions and of parent layers.</summary>
    private const int MaxLevels = 30;

    /// <summary>Safety factor for an animated scale, which can overshoot its keyframes.</summary>
    private const double OvershootFactor = 3;

    /// <summary>Cost of rendering a layer to an offscreen picture first, in the unit of <see cref="Parts"/>.</summary>
    private const double Picture = 25;

    private static readonly AnimationWeight Nothing = new(0, 1);

    /// <summary>Throws a <see cref="FormatException"/> if the animation is too expensive.</summary>
    public static void Check(JObject animation)
    {
        var whole = WeighLayers(animation["layers"], WeighCompositions(animation["assets"]));
        if (!(whole.Parts <= MaxParts)) throw new FormatException($"The animation has more than {MaxParts} parts and points.");
        if (!(whole.Enlargement <= MaxEnlargement)) throw new FormatException($"The animation enlarges shapes more than {MaxEnlargement} times.");
    }

    /// <summary>Weighs all compositions, innermost first. Without recursion, deep nesting can't overflow the stack.</summary>
    private static Dictionary<string, AnimationWeight> WeighCompositions(JToken? assets)
    {
        var known = new Dictionary<string, AnimationWeight>();
        var left = (assets?.OfType<JObject>() ?? []).ToDictionary(asset => $"{asset["id"]}", asset => asset["layers"]);
        for (var level = 0; left.Count > 0; level++)
        {
            var ready = left.Where(one => LayersOf(one.Value).All(layer => !left.ContainsKey($"{layer["refId"]}"))).ToArray();
            if (level == MaxLevels || ready.Length == 0)
                throw new FormatException($"The animation nests compositions in each other more than {MaxLevels} levels deep.");
            foreach (var (id, layers) in ready) known[id] = WeighLayers(layers, known);
            foreach (var (id, _) in ready) left.Remove(id);
        }
        return known;
    }

    private static AnimationWeight WeighLayers(JToken? layers, Dictionary<string, AnimationWeight> compositions)
    {
        var all = LayersOf(layers).ToArray();
        var numbered = all.Where(layer => layer["ind"] is not null).ToLookup(layer => $"{layer["ind"]}");
        var sum = Sum(all.Select(layer => WeighLayer(layer, compositions) is var (parts, enlargement)
            ? new AnimationWeight(parts, enlargement * WithParents(layer, numbered).Aggregate(1.0, (times, one) => times * EnlargementOf(one["ks"])))
            : Nothing));
        // Track mattes can be chained, so their cost grows with the square of their number.
        var stencils = all.Count(layer => layer["tt"] is not null);
        return sum with { Parts = sum.Parts + Picture * stencils * stencils };
    }

    private static AnimationWeight WeighLayer(JObject layer, Dictionary<string, AnimationWeight> compositions)
    {
        var sum = Sum([WeighShapes(layer["shapes"]), compositions.GetValueOrDefault($"{layer["refId"]}", Nothing)]);
        var parts = sum.Parts + 1;
        if (layer["refId"] is not null) parts += Picture;
        if (layer["bm"] is { } mixed && $"{mixed}" != "0") parts += 4 * Picture;
        if (layer["masksProperties"] is JArray masks) parts += 2 * Picture * masks.Count + Cut(masks.Sum(PointsOf));
        return sum with { Parts = parts };
    }

    private static IEnumerable<JObject> WithParents(JObject layer, ILookup<string, JObject> numbered)
    {
        var followed = layer;
        for (var level = 0; followed is not null; level++)
        {
            if (level == MaxLevels) throw new FormatException($"The animation has a chain of more than {MaxLevels} parent layers.");
            yield return followed;
            followed = followed["parent"] is { } parent ? numbered[$"{parent}"].FirstOrDefault() : null;
        }
    }

    /// <summary>
    /// Fills and repeaters apply to all shapes beside them: each fill or stroke draws them again, each repeater multiplies them.
    /// </summary>
    private static AnimationWeight WeighShapes(JToken? shapes)
    {
        var all = (shapes as JArray)?.OfType<JObject>().ToArray() ?? [];
        var sum = Sum(all.Select(shape => KindOf(shape) switch
        {
            "gr" => WeighShapes(shape["it"]),
            "sh" => new AnimationWeight(1 + PointsOf(shape["ks"]), 1),
            "sr" => new AnimationWeight(1 + 2 * ConstantOf(shape["pt"], 0), 1),
            // An offset path is always rejected: its outline is drawn as a separate shape and cut out of itself.
            "op" => new AnimationWeight(double.PositiveInfinity, 1),
            _ => new AnimationWeight(1, 1),
        }));
        var (parts, enlargement) = sum;
        foreach (var shape in all)
        {
            if (KindOf(shape) == "tr") enlargement *= EnlargementOf(shape);
            if (KindOf(shape) != "rp") continue;
            var (copies, scale) = (ConstantOf(shape["c"], 1), ConstantOf(shape["tr"]?["s"], 100));
            parts *= Math.Max(1, copies);
            enlargement *= Math.Pow(Math.Max(scale / 100, 100 / scale), copies + ConstantOf(shape["o"], 0));
        }
        if (all.Any(shape => KindOf(shape) == "mm")) parts += Cut(parts);
        return new AnimationWeight(parts * Math.Max(1, all.Count(shape => KindOf(shape) is "fl" or "st" or "gf" or "gs")), enlargement);
    }

    /// <summary>Cost of boolean operations on shapes, which compare each point with every other.</summary>
    private static double Cut(double points) => points * points / 10;

    private static AnimationWeight Sum(IEnumerable<AnimationWeight> parts) =>
        parts.Aggregate(Nothing, (sum, one) => new AnimationWeight(sum.Parts + one.Parts, Math.Max(sum.Enlargement, one.Enlargement)));

    private static IEnumerable<JObject> LayersOf(JToken? layers) => (layers as JArray)?.OfType<JObject>() ?? [];

    private static string? KindOf(JObject part) => (part["ty"] as JValue)?.Value as string;

    /// <summary>Number of points in a path; for an animated path, the maximum of its keyframes.</summary>
    private static int PointsOf(JToken? path) => (path as JContainer)?.Descendants().OfType<JProperty>()
        .Where(one => one.Name == "v").Select(one => (one.Value as JArray)?.Count ?? 0).DefaultIfEmpty().Max() ?? 0;

    /// <summary>Returns a constant number, or the largest component of a constant vector. An animated value counts as infinite.</summary>
    private static double ConstantOf(JToken? value, double usual) => value is null ? usual : (value as JObject)?["k"] switch
    {
        JValue { Type: JTokenType.Integer or JTokenType.Float } number => Math.Abs((double)number),
        JArray { Count: > 0 } list when list.All(one => one is JValue) => list.Max(one => Math.Abs((double)one)),
        _ => double.PositiveInfinity,
    };

    private static double EnlargementOf(JToken? transform)
    {
        if (transform?["s"]?["k"] is not JContainer scale) return 1;
        var most = scale.Descendants().OfType<JValue>().Where(one => one.Parent is JArray).Select(one => Math.Abs((double)one)).DefaultIfEmpty().Max();
        return Math.Max(1, most / 100 * (scale.First is JObject ? OvershootFactor : 1));
    }
}
