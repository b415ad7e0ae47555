using System.Text.Json;

namespace Pawnhollow.Engine;

/// <summary>Small texts by key that the whole program shares, such as the language of the last time.</summary>
public sealed class Preferences
{
    private const string FileName = "preferences.json";

    private readonly DataFolder folder;
    private readonly Dictionary<string, string> texts = [];

    /// <summary>A damaged file is kept under another name, and what can be read from it counts.</summary>
    public Preferences(DataFolder folder, Log log)
    {
        this.folder = folder;
        if (folder.Read(FileName) is not { } bytes) return;
        try
        {
            Read(bytes);
        }
        catch (Exception exception) when (exception is JsonException or InvalidOperationException)
        {
            var copy = folder.KeepCopy(FileName);
            log.Warn($"{FileName} is damaged and was kept as {copy}. {texts.Count} preferences were read. {exception.Message}");
        }
    }

    public IReadOnlyCollection<string> Keys => texts.Keys;

    public string? Find(string key) => texts.GetValueOrDefault(key);

    public string Get(string key, string otherwise = "") => texts.GetValueOrDefault(key, otherwise);

    public bool Has(string key) => texts.ContainsKey(key);

    public void Set(string key, string text)
    {
        if (texts.TryGetValue(key, out var before) && before == text) return;
        texts[key] = text;
        Write();
    }

    public void Delete(string key)
    {
        if (texts.Remove(key)) Write();
    }

    public void DeleteAll()
    {
        texts.Clear();
        Write();
    }

    /// <summary>Returns when everything is safe on the disk.</summary>
    public void Flush() => folder.Flush();

    private void Read(ReadOnlySpan<byte> bytes)
    {
        var reader = new Utf8JsonReader(bytes.StartsWith("\uFEFF"u8) ? bytes[3..] : bytes);
        reader.Read();
        if (reader.TokenType != JsonTokenType.StartObject) throw new JsonException("It does not begin with an object.");
        var others = 0;
        while (reader.Read() && reader.TokenType == JsonTokenType.PropertyName)
        {
            var key = reader.GetString()!;
            reader.Read();
            if (reader.TokenType == JsonTokenType.String) texts[key] = reader.GetString()!;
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
            foreach (var (key, text) in texts) writer.WriteString(key, text);
            writer.WriteEndObject();
        }
        folder.WriteSoon(FileName, stream.ToArray());
    }
}
