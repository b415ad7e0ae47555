namespace Pawnhollow.Shelf;

/// <summary>Maps sound names to clips for a scene, so that its objects don't need to know the files.</summary>
/// <param name="clips">If a name occurs twice, the later clip is used.</param>
public sealed class AudioContext(params IEnumerable<(string Name, string Clip)> clips)
{
    private readonly Dictionary<string, string> audioMap = Map(clips);

    public bool ContainsAudioClip(string name) => audioMap.ContainsKey(name);

    /// <summary>Throws if the name is unknown; check <see cref="ContainsAudioClip"/> first.</summary>
    public string GetAudioClip(string name) => audioMap.TryGetValue(name, out var clip)
        ? clip
        : throw new KeyNotFoundException($"The scene has no sound \"{name}\". It has: {string.Join(", ", audioMap.Keys)}.");

    private static Dictionary<string, string> Map(IEnumerable<(string Name, string Clip)> clips)
    {
        var map = new Dictionary<string, string>();
        foreach (var (name, clip) in clips) map[name] = clip;
        return map;
    }
}
