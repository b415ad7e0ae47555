namespace Pawnhollow.Core;

/// <summary>
/// Reads that can't stop the game: where nothing or something else lies under a key, a new value takes its place, and the log
/// tells of it. A callback hears of the new value and may store it; the reads themselves never write.
/// </summary>
public static class DataStorageRecoveryExtensions
{
    /// <summary>Fails only when there is no such key.</summary>
    public static T GetSafe<T>(this IFullDataStorage storage, string key, Action<string, T>? onRecovery = null) where T : new() =>
        storage.GetSafe(key, () => new T(), onRecovery);

    public static T GetSafe<T>(this IFullDataStorage storage, string key, Func<T> activator, Action<string, T>? onRecovery)
    {
        try
        {
            if (storage.Get<T>(key) is { } found) return found;
            storage.Log.Error($"Nothing lies under \"{key}\" in {storage}, where a {typeof(T).Name} should be. A new one takes its place.");
        }
        catch (InvalidCastException exception)
        {
            storage.Log.Error(exception, $"A new {typeof(T).Name} takes the place of \"{key}\"");
        }
        var made = activator();
        onRecovery?.Invoke(key, made);
        return made;
    }

    /// <summary>Without such a key it is a new value, of which listeners do not hear.</summary>
    public static T GetOrCreateSafe<T>(this IFullDataStorage storage, string key, Action<string, T>? onRecovered = null) where T : new() =>
        storage.GetOrCreateSafe(key, () => new T(), onRecovered);

    public static T GetOrCreateSafe<T>(this IFullDataStorage storage, string key, Func<T> activator, Action<string, T>? onRecovered) =>
        storage.HasKey(key) ? storage.GetSafe(key, activator, onRecovered) : activator();

    /// <summary>True when the value is the stored one, false when it is new.</summary>
    public static bool TryGetSafe<T>(this IFullDataStorage storage, string key, out T value, Action<string, T>? onRecovery = null)
        where T : new() =>
        storage.TryGetSafe(key, out value, () => new T(), onRecovery);

    public static bool TryGetSafe<T>(
        this IFullDataStorage storage, string key, out T value, Func<T> activator, Action<string, T>? onRecovery)
    {
        var recovered = false;
        value = storage.GetSafe(key, activator, (name, made) =>
        {
            recovered = true;
            onRecovery?.Invoke(name, made);
        });
        return !recovered;
    }
}
