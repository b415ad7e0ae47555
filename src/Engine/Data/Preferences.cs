using System.Text.Json;

namespace Pawnhollow.Engine;

/// <summary>Small texts by key that the whole program shares, such as the language of the last time.</summary>
public sealed class Preferences(DataFolder folder, Log log)
{
    /// <summary>Where they lie in the data folder.</summary>
    public const string FileName = "preferences.json";

    public IReadOnlyCollection<string> Keys => Texts.Keys;

    /// <summary>Read at the first question. By then the log has its file, and can tell what is wrong with this one.</summary>
    private Dictionary<string, string> Texts => field ??= Read();

    public string? Find(string key) => Texts.GetValueOrDefault(key);

    public string Get(string key, string fallback = "") => Texts.GetValueOrDefault(key, fallback);

    public bool Has(string key) => Texts.ContainsKey(key);

    public void Set(string key, string text)
    {
        if (Texts.TryGetValue(key, out var before) && before == text) return;
        Texts[key] = text;
        Write();
    }

    public void Delete(string key)
    {
        if (Texts.Remove(key)) Write();
    }

    public void DeleteAll()
    {
        Texts.Clear();
        Write();
    }

    /// <summary>Returns when everything is safe on the disk.</summary>
    public void Flush() => folder.Flush();

    /// <summary>A damaged file is kept under another name, and what can be read from it counts.</summary>
    private Dictionary<string, string> Read()
    {
        var found = new Dictionary<string, string>();
        if (folder.ReadOrProtect(FileName) is not { } bytes) return found;
        try
        {
            Read(bytes, found);
        }
        catch (Exception exception) when (exception is JsonException or InvalidOperationException)
        {
            var copy = folder.BackUpDamaged(FileName);
            log.Warn($"{FileName} is damaged and was kept as {copy}. {found.Count} preferences were read. {exception.Message}");
        }
        return found;
    }

    private static void Read(ReadOnlySpan<byte> bytes, Dictionary<string, string> found)
    {
        var reader = new Utf8JsonReader(bytes.StartsWith("\uFEFF"u8) ? bytes[3..] : bytes);
        reader.Read();
        if (reader.TokenType != JsonTokenType.StartObject) throw new JsonException("It does not begin with an object.");
        var others = 0;
        while (reader.Read() && reader.TokenType == JsonTokenType.PropertyName)
        {
            var key = reader.GetString()!;
            reader.Read();
            if (reader.TokenType == JsonTokenType.String) found[key] = reader.GetString()!;
            else others++;
            reader.Skip();
        }
        // Whatever stands behind the object makes this fail.
        reader.Read();
        if (others > 0) throw new JsonException($"{others} of them are no texts.");
    }

    private void Write()
    {
        // Word by word: getting a serialiser ready would take longer than all else that happens here at the first start.
        var stream = new MemoryStream();
        using (var writer = new Utf8JsonWriter(stream))
        {
            writer.WriteStartObject();
            foreach (var (key, text) in Texts) writer.WriteString(key, text);
            writer.WriteEndObject();
        }
        folder.WriteSoon(FileName, stream.ToArray());
    }
}
