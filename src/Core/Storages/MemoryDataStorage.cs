namespace Pawnhollow.Core;

/// <summary>Keeps objects in memory only. Never raises <see cref="DataChanged"/>.</summary>
public sealed class MemoryDataStorage(Log log) : IAppDataStorage, IDisposable
{
    private readonly Dictionary<string, object?> memory = [];

    public event Action<IFullDataStorage> DataChanged
    {
        add { }
        remove { }
    }

    public Log Log => log;

    public void Set(string key, object? value) => memory[key] = value;

    public void SetString(string key, string value) => Set(key, new StringWrapper { Wrapped = value });

    public object? Get(string key) => memory.TryGetValue(key, out var value)
        ? value
        : throw new KeyNotFoundException($"The storage does not contain \"{key}\".");

    public T? Get<T>(string key) => (T?)(Get(key) ?? default(T));

    public string GetString(string key, string fallback = "") => memory.GetValueOrDefault(key) switch
    {
        null => fallback,
        StringWrapper text => text.Wrapped,
        var value => value.ToString() ?? fallback,
    };

    public bool HasKey(string key) => memory.ContainsKey(key);

    public List<string> GetAllKeys() => [.. memory.Keys];

    public void DeleteKey(string key) => memory.Remove(key);

    public void DeleteAll() => memory.Clear();

    public void Save()
    {
    }

    public void Load()
    {
    }

    public void Dispose() => memory.Clear();
}
