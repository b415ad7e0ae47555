using System.Text.Json;

namespace Pawnhollow.Engine;

/// <summary>Small texts by key that the whole program shares, such as the language of the last time.</summary>
public sealed class Preferences
{
    private const string FileName = "preferences.json";

    private readonly DataFolder folder;
    private readonly Dictionary<string, string> texts = [];

    public Preferences(DataFolder folder, Log log)
    {
        this.folder = folder;
        if (folder.Read(FileName) is not { } bytes) return;
        try
        {
            foreach (var (key, text) in JsonSerializer.Deserialize<Dictionary<string, string?>>(bytes) ?? [])
            {
                if (text is not null) texts[key] = text;
            }
        }
        catch (JsonException exception)
        {
            log.Warn($"{FileName} can't be read ({exception.Message}). It was kept as {folder.SetAside(FileName)}, and the preferences begin anew.");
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

    private void Write() => folder.WriteSoon(FileName, JsonSerializer.SerializeToUtf8Bytes(texts));
}
