using Newtonsoft.Json.Linq;

namespace Pawnhollow.Family;

/// <summary>
/// What drawing an animation can cost once all is in its place. A small file can ask for more than any computer draws: by compositions inside
/// each other, shapes that are repeated, cut out of each other or painted over and over, and lines that are enlarged without end.
/// </summary>
/// <param name="Parts">How much there is to draw. One part takes up to a tenth of a millisecond.</param>
/// <param name="Enlargement">How many times larger the innermost shapes are drawn than they are.</param>
internal readonly record struct AnimationWeight(double Parts, double Enlargement)
{
    private const double MaxParts = 3000;
    private const double MaxEnlargement = 100;

    /// <summary>So many compositions may lie in each other, or layers follow each other.</summary>
    private const int MaxLevels = 30;

    /// <summary>How many times larger something that moves may become than its numbers say.</summary>
    private const double Swing = 3;

    /// <summary>The weight of something that fills a whole picture before it is seen, in parts.</summary>
    private const double Picture = 25;

    private static readonly AnimationWeight Nothing = new(0, 1);

    /// <summary>Fails when it is too much.</summary>
    public static void Check(JObject animation)
    {
        var whole = WeighLayers(animation["layers"], WeighCompositions(animation["assets"]));
        if (!(whole.Parts <= MaxParts)) throw new FormatException($"The animation has more than {MaxParts} parts and points.");
        if (!(whole.Enlargement <= MaxEnlargement)) throw new FormatException($"The animation enlarges shapes more than {MaxEnlargement} times.");
    }

    /// <summary>
    /// Weighs all compositions, beginning with those that hold no others, so that no number of levels is too deep for the stack.
    /// </summary>
    private static Dictionary<string, AnimationWeight> WeighCompositions(JToken? assets)
    {
        var known = new Dictionary<string, AnimationWeight>();
        var left = (assets?.OfType<JObject>() ?? []).ToDictionary(asset => $"{asset["id"]}", asset => asset["layers"]);
        for (var level = 0; left.Count > 0; level++)
        {
            var ready = left.Where(one => LayersOf(one.Value).All(layer => !left.ContainsKey($"{layer["refId"]}"))).ToArray();
            if (level == MaxLevels || ready.Length == 0)
                throw new FormatException($"The animation has compositions in each other, more than {MaxLevels} deep.");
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
            ? new AnimationWeight(parts, enlargement * WithThoseItFollows(layer, numbered).Aggregate(1.0, (times, one) => times * EnlargementOf(one["ks"])))
            : Nothing));
        // Each may be seen through the one before it.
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

    private static IEnumerable<JObject> WithThoseItFollows(JObject layer, ILookup<string, JObject> numbered)
    {
        var followed = layer;
        for (var level = 0; followed is not null; level++)
        {
            if (level == MaxLevels) throw new FormatException($"The animation has more than {MaxLevels} layers that follow each other.");
            yield return followed;
            followed = followed["parent"] is { } parent ? numbered[$"{parent}"].FirstOrDefault() : null;
        }
    }

    /// <summary>Whatever lies beside shapes acts on all of them: each colour paints them, each repeater doubles them.</summary>
    private static AnimationWeight WeighShapes(JToken? shapes)
    {
        var all = (shapes as JArray)?.OfType<JObject>().ToArray() ?? [];
        var sum = Sum(all.Select(shape => KindOf(shape) switch
        {
            "gr" => WeighShapes(shape["it"]),
            "sh" => new AnimationWeight(1 + PointsOf(shape["ks"]), 1),
            "sr" => new AnimationWeight(1 + 2 * Still(shape["pt"], 0), 1),
            // The edge of a shape is drawn as a shape of its own, and cut out of itself.
            "op" => new AnimationWeight(double.PositiveInfinity, 1),
            _ => new AnimationWeight(1, 1),
        }));
        var (parts, enlargement) = sum;
        foreach (var shape in all)
        {
            if (KindOf(shape) == "tr") enlargement *= EnlargementOf(shape);
            if (KindOf(shape) != "rp") continue;
            var (copies, scale) = (Still(shape["c"], 1), Still(shape["tr"]?["s"], 100));
            parts *= Math.Max(1, copies);
            enlargement *= Math.Pow(Math.Max(scale / 100, 100 / scale), copies + Still(shape["o"], 0));
        }
        if (all.Any(shape => KindOf(shape) == "mm")) parts += Cut(parts);
        return new AnimationWeight(parts * Math.Max(1, all.Count(shape => KindOf(shape) is "fl" or "st" or "gf" or "gs")), enlargement);
    }

    /// <summary>Where shapes are cut out of each other, each point is compared with each.</summary>
    private static double Cut(double points) => points * points / 10;

    private static AnimationWeight Sum(IEnumerable<AnimationWeight> parts) =>
        parts.Aggregate(Nothing, (sum, one) => new AnimationWeight(sum.Parts + one.Parts, Math.Max(sum.Enlargement, one.Enlargement)));

    private static IEnumerable<JObject> LayersOf(JToken? layers) => (layers as JArray)?.OfType<JObject>() ?? [];

    private static string? KindOf(JObject part) => (part["ty"] as JValue)?.Value as string;

    /// <summary>How many points a path has; if it changes, when it has most.</summary>
    private static int PointsOf(JToken? path) => (path as JContainer)?.Descendants().OfType<JProperty>()
        .Where(one => one.Name == "v").Select(one => (one.Value as JArray)?.Count ?? 0).DefaultIfEmpty().Max() ?? 0;

    /// <summary>A number that never changes, or the larger one of two. One that moves counts as endless.</summary>
    private static double Still(JToken? value, double usual) => value is null ? usual : (value as JObject)?["k"] switch
    {
        JValue { Type: JTokenType.Integer or JTokenType.Float } number => Math.Abs((double)number),
        JArray { Count: > 0 } list when list.All(one => one is JValue) => list.Max(one => Math.Abs((double)one)),
        _ => double.PositiveInfinity,
    };

    private static double EnlargementOf(JToken? transform)
    {
        if (transform?["s"]?["k"] is not JContainer scale) return 1;
        var most = scale.Descendants().OfType<JValue>().Where(one => one.Parent is JArray).Select(one => Math.Abs((double)one)).DefaultIfEmpty().Max();
        return Math.Max(1, most / 100 * (scale.First is JObject ? Swing : 1));
    }
}
