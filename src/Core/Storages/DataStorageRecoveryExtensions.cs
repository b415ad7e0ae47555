namespace Pawnhollow.Core;

/// <summary>
/// Reads values without failing on invalid data: if a value is null or has another type, returns a new one and logs an error. The callback
/// receives the new value and may store it; these methods never write.
/// </summary>
public static class DataStorageRecoveryExtensions
{
    /// <summary>Throws only if the key does not exist.</summary>
    public static T GetSafe<T>(this IFullDataStorage storage, string key, Action<string, T>? onRecovery = null) where T : new() =>
        storage.GetSafe(key, () => new T(), onRecovery);

    public static T GetSafe<T>(this IFullDataStorage storage, string key, Func<T> activator, Action<string, T>? onRecovery)
    {
        try
        {
            if (storage.Get<T>(key) is { } found) return found;
            storage.Log.Error($"The value \"{key}\" in {storage} is null instead of a {typeof(T).Name}. A new one replaces it.");
        }
        catch (InvalidCastException exception)
        {
            storage.Log.Error(exception, $"A new {typeof(T).Name} replaces the invalid value \"{key}\"");
        }
        var created = activator();
        onRecovery?.Invoke(key, created);
        return created;
    }

    /// <summary>If the key does not exist, returns a new value without calling `onRecovered`.</summary>
    public static T GetOrCreateSafe<T>(this IFullDataStorage storage, string key, Action<string, T>? onRecovered = null) where T : new() =>
        storage.GetOrCreateSafe(key, () => new T(), onRecovered);

    public static T GetOrCreateSafe<T>(this IFullDataStorage storage, string key, Func<T> activator, Action<string, T>? onRecovered) =>
        storage.HasKey(key) ? storage.GetSafe(key, activator, onRecovered) : activator();

    /// <summary>Returns an empty text if the key does not exist or its value is not a text.</summary>
    public static string GetStringSafe(this IFullDataStorage storage, string key) => storage.GetOrCreateSafe<StringWrapper>(key).Wrapped;

    /// <summary>Returns true if the value is the stored one, false if it is new.</summary>
    public static bool TryGetSafe<T>(this IFullDataStorage storage, string key, out T value, Action<string, T>? onRecovery = null)
        where T : new() =>
        storage.TryGetSafe(key, out value, () => new T(), onRecovery);

    public static bool TryGetSafe<T>(
        this IFullDataStorage storage, string key, out T value, Func<T> activator, Action<string, T>? onRecovery)
    {
        var recovered = false;
        value = storage.GetSafe(key, activator, (name, created) =>
        {
            recovered = true;
            onRecovery?.Invoke(name, created);
        });
        return !recovered;
    }
}
