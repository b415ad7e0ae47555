using Newtonsoft.Json.Linq;

namespace Pawnhollow.Family;

/// <summary>
/// Counts what an animation consists of once all is in its place. A small file can ask for more than any memory holds: by compositions
/// inside each other, or by shapes that are repeated or painted over and over.
/// </summary>
internal sealed class AnimationWeight
{
    /// <summary>More than anybody would draw.</summary>
    public const long Most = 20_000;

    private readonly Dictionary<string, JToken> compositions = [];
    private readonly Dictionary<string, long> known = [];

    private AnimationWeight(JToken? assets)
    {
        foreach (var asset in assets?.OfType<JObject>() ?? [])
        {
            if (asset["id"] is { } id && asset["layers"] is { } layers) compositions[id.ToString()] = layers;
        }
    }

    public static long Of(JObject animation) => new AnimationWeight(animation["assets"]).Weigh(animation["layers"]);

    private long Weigh(JToken? part) => Math.Min(Most + 1, part switch
    {
        JArray list => list.Aggregate(1L, (times, one) => Math.Min(Most, times * Copies(one)))
            * Math.Clamp(list.Count(IsColour), 1, Most) * list.Sum(Weigh),
        JObject one => (one.ContainsKey("ty") ? 1 : 0) + (one["refId"] is { } id ? WeighComposition(id.ToString()) : 0)
            + one.PropertyValues().Sum(Weigh),
        _ => 0,
    });

    private long WeighComposition(string id)
    {
        if (known.TryGetValue(id, out var weight) || !compositions.TryGetValue(id, out var layers)) return weight;
        // One that lies in itself has no end.
        known[id] = Most + 1;
        return known[id] = Weigh(layers);
    }

    /// <summary>Each colour paints all shapes that lie beside it, whole or as lines.</summary>
    private static bool IsColour(JToken part) => KindOf(part) is "fl" or "st" or "gf" or "gs";

    private static string? KindOf(JToken part) => ((part as JObject)?["ty"] as JValue)?.Value as string;

    /// <summary>A repeater acts on all that lies beside it. One whose number changes counts as many.</summary>
    private static long Copies(JToken part) => part is JObject one && KindOf(part) == "rp"
        ? (one["c"] as JObject)?["k"] is JValue { Value: long or double } number ? Math.Clamp((long)number, 1, Most) : Most
        : 1;
}
