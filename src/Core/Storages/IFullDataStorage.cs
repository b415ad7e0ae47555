namespace Pawnhollow.Core;

/// <summary>
/// Stores objects under keys. Changes stay in memory until the storage is saved; a <see cref="DataStorageManager"/> does that within a
/// moment.
/// </summary>
public interface IFullDataStorage : IDataStorage
{
    /// <summary>Raised after each set and delete.</summary>
    event Action<IFullDataStorage> DataChanged;

    /// <summary>The log for read errors.</summary>
    Log Log { get; }

    void Set(string key, object? value);

    /// <summary>Throws if the key does not exist. Check <see cref="IDataStorage.HasKey"/> first.</summary>
    object? Get(string key);

    /// <summary>Throws an <see cref="InvalidCastException"/> if the value has another type.</summary>
    T? Get<T>(string key);

    /// <summary>Returns when the data is on the disk; throws if it can't be written.</summary>
    void Save();

    /// <summary>Saves in the background and retries failed writes.</summary>
    void SaveSoon() => Save();

    /// <summary>Reads the file again and replaces all values.</summary>
    void Load();

    /// <inheritdoc cref="IObjectFileStorer.ProtectFile"/>
    bool ProtectFile() => false;
}
