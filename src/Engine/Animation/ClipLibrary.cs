using System.Text.Json;

namespace Pawnhollow.Engine;

/// <summary>
/// The movements of puppets from a file: shared clips, and for each kind of puppet its pace, its weight and its own tracks. The
/// first lines of the file explain its form.
/// </summary>
internal sealed class ClipLibrary
{
    private readonly JsonElement clips;
    private readonly JsonElement kinds;
    private readonly Dictionary<(string Clip, string Kind, ClipLibrary Nature), Clip?> read = [];

    public ClipLibrary(string name, ReadOnlyMemory<byte> json)
    {
        Name = name;
        using var document = JsonDocument.Parse(json);
        var root = document.RootElement.Clone();
        clips = root.GetProperty("clips");
        kinds = ClipReader.Get(root, "kinds");
    }

    public string Name { get; }

    /// <summary>Whether the file tells the nature of this kind of puppet.</summary>
    public bool Knows(string kind) => ClipReader.Get(kinds, kind).ValueKind == JsonValueKind.Object;

    /// <summary>Whether this kind was drawn looking to the left.</summary>
    public bool LooksLeft(string kind) => ClipReader.LooksLeft(ClipReader.Get(kinds, kind));

    /// <summary>A clip as this kind of puppet plays it; null when the file has nothing for it.</summary>
    /// <param name="name">The clip.</param>
    /// <param name="kind">The puppet.</param>
    /// <param name="nature">The book that knows the kind, when it is another one.</param>
    public Clip? Find(string name, string kind, ClipLibrary? nature = null)
    {
        nature ??= this;
        lock (read)
        {
            if (read.TryGetValue((name, kind, nature), out var known)) return known;
            return read[(name, kind, nature)] = Read(name, kind, nature);
        }
    }

    private Clip? Read(string name, string kind, ClipLibrary nature)
    {
        var shared = ClipReader.Get(clips, name);
        if (shared.ValueKind != JsonValueKind.Object) return null;
        try
        {
            var clip = new ClipReader(shared, kind, ClipReader.Get(nature.kinds, kind)).Read(name);
            return clip.IsEmpty ? null : clip;
        }
        catch (Exception exception)
        {
            throw new FormatException($"The clip \"{name}\" of the puppet \"{kind}\" in {Name} is damaged: {exception.Message}", exception);
        }
    }
}
