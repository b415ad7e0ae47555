using System.Text.Json;

namespace Pawnhollow.Engine;

/// <summary>Settings of the whole program as key-value pairs, such as the last language.</summary>
public sealed class Preferences(DataFolder folder, Log log)
{
    public const string FileName = "preferences.json";

    private readonly MirroredFile file = new(folder, FileName, log);

    /// <summary>Loaded on first use. By then the log has its file and can report a damaged one.</summary>
    private Dictionary<string, string> Entries => field ??= Read();

    public string? Find(string key) => Entries.GetValueOrDefault(key);

    public string Get(string key, string fallback = "") => Entries.GetValueOrDefault(key, fallback);

    public bool Has(string key) => Entries.ContainsKey(key);

    public void Set(string key, string text)
    {
        if (Entries.TryGetValue(key, out var before) && before == text) return;
        Entries[key] = text;
        Write();
    }

    public void Delete(string key)
    {
        if (Entries.Remove(key)) Write();
    }

    public void DeleteAll()
    {
        Entries.Clear();
        Write();
    }

    private Dictionary<string, string> Read() =>
        file.Read<Dictionary<string, string>>(folder.ReadOrProtect, Parse, found => found.Count).Value ?? [];

    private static Dictionary<string, string> Parse(byte[] bytes, out string? damage)
    {
        var found = new Dictionary<string, string>();
        damage = null;
        try
        {
            Read(bytes, found);
        }
        catch (Exception exception) when (exception is JsonException or InvalidOperationException)
        {
            damage = $"{found.Count} preferences were read. {exception.Message}";
        }
        return found;
    }

    private static void Read(ReadOnlySpan<byte> bytes, Dictionary<string, string> found)
    {
        var reader = new Utf8JsonReader(bytes.StartsWith("\uFEFF"u8) ? bytes[3..] : bytes);
        reader.Read();
        if (reader.TokenType != JsonTokenType.StartObject) throw new JsonException("The root is not an object.");
        var invalidCount = 0;
        while (reader.Read() && reader.TokenType == JsonTokenType.PropertyName)
        {
            var key = reader.GetString()!;
            reader.Read();
            if (reader.TokenType == JsonTokenType.String) found[key] = reader.GetString()!;
            else invalidCount++;
            reader.Skip();
        }
        // Throws if anything follows the object.
        reader.Read();
        if (invalidCount > 0) throw new JsonException($"{invalidCount} values are not strings.");
    }

    private void Write()
    {
        // Write token by token: initialising a serialiser would take longer than the rest of this method at the first start.
        var stream = new MemoryStream();
        using (var writer = new Utf8JsonWriter(stream))
        {
            writer.WriteStartObject();
            foreach (var (key, text) in Entries) writer.WriteString(key, text);
            writer.WriteEndObject();
        }
        file.WriteSoon(stream.ToArray());
    }
}
