using System.Text.Json;

namespace Pawnhollow.Engine;

/// <summary>
/// Animation clips from a JSON file, and the properties of each kind of puppet that adapt shared clips to it, such as its speed. The first
/// lines of pieces/clips.json explain the format.
/// </summary>
internal sealed class ClipLibrary
{
    private readonly JsonElement clips;
    private readonly JsonElement kinds;
    private readonly Dictionary<(string Clip, string Kind, ClipLibrary KindLibrary), Clip?> read = [];

    public ClipLibrary(string name, ReadOnlyMemory<byte> json)
    {
        Name = name;
        using var document = JsonDocument.Parse(json);
        var root = document.RootElement.Clone();
        clips = root.GetProperty("clips");
        kinds = ClipReader.Get(root, "kinds");
    }

    public string Name { get; }

    /// <summary>Whether the file has the properties of this kind of puppet.</summary>
    public bool Knows(string kind) => ClipReader.Get(kinds, kind).ValueKind == JsonValueKind.Object;

    /// <summary>Whether this kind of puppet is drawn facing left.</summary>
    public bool LooksLeft(string kind) => ClipReader.LooksLeft(ClipReader.Get(kinds, kind));

    /// <summary>Returns a clip adapted to this kind of puppet; null if the file has none.</summary>
    /// <param name="name">Name of the clip.</param>
    /// <param name="kind">The kind of puppet.</param>
    /// <param name="kindLibrary">The library with the kind's properties, if it is not this one.</param>
    public Clip? Find(string name, string kind, ClipLibrary? kindLibrary = null)
    {
        kindLibrary ??= this;
        lock (read)
        {
            if (read.TryGetValue((name, kind, kindLibrary), out var known)) return known;
            return read[(name, kind, kindLibrary)] = Read(name, kind, kindLibrary);
        }
    }

    private Clip? Read(string name, string kind, ClipLibrary kindLibrary)
    {
        var shared = ClipReader.Get(clips, name);
        if (shared.ValueKind != JsonValueKind.Object) return null;
        try
        {
            var clip = new ClipReader(shared, kind, ClipReader.Get(kindLibrary.kinds, kind)).Read();
            return clip.IsEmpty ? null : clip;
        }
        catch (Exception exception)
        {
            throw new FormatException($"The clip \"{name}\" of the puppet \"{kind}\" in {Name} is damaged: {exception.Message}", exception);
        }
    }
}
