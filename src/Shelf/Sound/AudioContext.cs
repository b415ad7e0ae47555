namespace Pawnhollow.Shelf;

/// <summary>What the sounds of a scene are called there, so that its things can name them without knowing the files.</summary>
/// <param name="clips">Of two with the same name the later one counts.</param>
public sealed class AudioContext(params IEnumerable<(string Name, string Clip)> clips)
{
    private readonly Dictionary<string, string> audioMap = Map(clips);

    public bool ContainsAudioClip(string name) => audioMap.ContainsKey(name);

    /// <summary>Ask <see cref="ContainsAudioClip"/> first.</summary>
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
