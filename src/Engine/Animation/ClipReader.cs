using System.Globalization;
using System.Text.Json;

namespace Pawnhollow.Engine;

/// <summary>
/// Reads a clip for one kind of puppet: the kind's own tracks replace the shared ones, and its speed and strength of movement are applied.
/// </summary>
/// <param name="shared">The clip's JSON, with the tracks shared by all kinds.</param>
/// <param name="kind">The kind of puppet, such as "king".</param>
/// <param name="traits">JSON with the kind's properties: pace, height, squash, reach and the side it faces.</param>
internal sealed class ClipReader(JsonElement shared, string kind, JsonElement traits)
{
    private readonly JsonElement own = Get(shared, kind);
    private readonly bool looksLeft = LooksLeft(traits);
    private float timeScale = 1;

    public static JsonElement Get(JsonElement parent, string name) =>
        parent.ValueKind == JsonValueKind.Object && parent.TryGetProperty(name, out var found) ? found : default;

    public static bool LooksLeft(JsonElement traits) =>
        Get(traits, "looks") is { ValueKind: JsonValueKind.String } side && side.GetString() == "left";

    public Clip Read()
    {
        if (!Says("together")) timeScale = Number(traits, "pace") * Number(own, "pace");
        var loop = Either("loop");
        return new Clip(Time(Either("length")))
        {
            Loop = loop.ValueKind == JsonValueKind.Number ? Time(loop) : null,
            JumpTiming = ReadTravel(Either("travel"), Either("repeat")),
            Parts = [.. ReadParts()],
            Moods = [.. ReadTimed("moods")],
            Events =
            [
                .. ReadTimed("sounds").Select(sound => sound.Text.Split(' ') is [var quiet, var volume]
                    ? new ClipSoundEvent(sound.Time, quiet, float.Parse(volume, CultureInfo.InvariantCulture))
                    : new ClipSoundEvent(sound.Time, sound.Text)),
                .. ReadTimed("moments").Select(moment => moment.Text.Split(' ', 2) is [var method, var text]
                    ? new ClipEvent(moment.Time, method, text)
                    : new ClipEvent(moment.Time, moment.Text)),
            ],
        };
    }

    private static float Number(JsonElement parent, string word) =>
        Get(parent, word) is { ValueKind: JsonValueKind.Number } found ? found.GetSingle() : 1;

    private static string OtherSide(string part) => part.EndsWith("left", StringComparison.Ordinal) ? part[..^4] + "right"
        : part.EndsWith("right", StringComparison.Ordinal) ? part[..^5] + "left" : part;

    private JsonElement Either(string word) =>
        Get(own, word) is { ValueKind: not JsonValueKind.Undefined } found ? found : Get(shared, word);

    private bool Says(string word) => Either(word).ValueKind == JsonValueKind.True;

    private float Time(JsonElement seconds) => seconds.GetSingle() * timeScale;

    private IEnumerable<(float Time, string Text)> ReadTimed(string word) => Either(word) is { ValueKind: JsonValueKind.Object } found
        ? found.EnumerateObject()
            .Select(entry => (Time: float.Parse(entry.Name, CultureInfo.InvariantCulture) * timeScale, Text: entry.Value.GetString()!))
            .OrderBy(entry => entry.Time)
        : [];

    private JumpTiming? ReadTravel(JsonElement travel, JsonElement repeat) => !IsFilled(travel) ? null
        : new JumpTiming(Time(travel[0]), Time(travel[1]), Enum.Parse<Ease>(travel[2].GetString()!))
        {
            Repeat = IsFilled(repeat) ? (Time(repeat[0]), Time(repeat[1])) : null,
        };

    /// <summary>Whether the list exists and has entries. A kind of puppet uses an empty list to remove a shared value.</summary>
    private static bool IsFilled(JsonElement list) => list.ValueKind == JsonValueKind.Array && list.GetArrayLength() > 0;

    private IEnumerable<PartTrack> ReadParts()
    {
        var parts = new Dictionary<string, JsonElement>();
        foreach (var source in new[] { Get(shared, "parts"), Get(own, "parts") })
        {
            if (source.ValueKind != JsonValueKind.Object) continue;
            foreach (var part in source.EnumerateObject()) parts[part.Name] = part.Value;
        }
        foreach (var (part, keys) in parts)
        {
            if (keys.GetArrayLength() == 0) continue;
            if (part.EndsWith("-both", StringComparison.Ordinal))
            {
                // Use the keys for the left part, and mirror them for the right one.
                yield return ReadPart(part[..^4] + "left", keys, false);
                yield return ReadPart(part[..^4] + "right", keys, true);
            }
            else
            {
                yield return ReadPart(part, keys, false);
            }
        }
    }

    /// <summary>Clips are written for puppets that face right; for others they are mirrored.</summary>
    private PartTrack ReadPart(string part, JsonElement keys, bool mirrored)
    {
        var side = mirrored != looksLeft ? -1 : 1;
        var isWeight = part == "all" && Says("weight");
        var squash = isWeight ? Number(traits, "squash") : 1;
        return new PartTrack(looksLeft ? OtherSide(part) : part)
        {
            X = ReadCurve(keys, "x", 0, side),
            Y = ReadCurve(keys, "y", 0, isWeight ? Number(traits, "height") : 1),
            Turn = ReadCurve(keys, "turn", 0, part.StartsWith("arm-", StringComparison.Ordinal) ? side * Number(traits, "reach") : side),
            Width = ReadCurve(keys, "sx", 1, squash),
            Height = ReadCurve(keys, "sy", 1, squash),
            Opacity = ReadCurve(keys, "opacity", 1, 1),
        };
    }

    /// <param name="keys">All keyframes of the part.</param>
    /// <param name="word">Name of the value. Keyframes without it are skipped.</param>
    /// <param name="rest">The value in the rest pose.</param>
    /// <param name="strength">Factor for the distance from the rest pose.</param>
    private KeyframeCurve? ReadCurve(JsonElement keys, string word, float rest, float strength)
    {
        var found = new List<Keyframe>();
        foreach (var key in keys.EnumerateArray())
        {
            if (!key.TryGetProperty(word, out var value)) continue;
            found.Add(new Keyframe(Time(key.GetProperty("t")), rest + (value.GetSingle() - rest) * strength,
                Enum.Parse<Ease>(key.GetProperty("ease").GetString()!)));
        }
        return found.Count == 0 ? null : new KeyframeCurve(found, rest);
    }
}
