namespace Pawnhollow.Core;

/// <summary>
/// Stores texts in the preferences, under keys with a prefix. The list of its keys is stored there too, joined with "+", so a key must not
/// contain that character.
/// </summary>
public sealed class DataPersistence : IDataStorage
{
    private const string KeyList = "KEYS_DATA";

    private readonly Preferences preferences;
    private readonly string prefix;
    private readonly List<string> keys;

    public DataPersistence(Preferences preferences, string prefix = "")
    {
        this.preferences = preferences;
        this.prefix = prefix;
        keys = [.. preferences.Get(prefix + KeyList).Split('+', StringSplitOptions.RemoveEmptyEntries)];
    }

    public void SetString(string key, string value)
    {
        preferences.Set(prefix + key, value);
        if (keys.Contains(key)) return;
        keys.Add(key);
        WriteKeys();
    }

    public string GetString(string key, string fallback = "") => preferences.Get(prefix + key, fallback);

    public bool HasKey(string key) => preferences.Has(prefix + key);

    public void DeleteKey(string key)
    {
        if (!HasKey(key)) return;
        preferences.Delete(prefix + key);
        keys.Remove(key);
        WriteKeys();
    }

    /// <summary>Deletes only the keys of this storage, since others share the same preferences.</summary>
    public void DeleteAll()
    {
        foreach (var key in keys) preferences.Delete(prefix + key);
        keys.Clear();
        WriteKeys();
    }

    public List<string> GetAllKeys() => [.. keys];

    private void WriteKeys() => preferences.Set(prefix + KeyList, string.Join('+', keys));
}
