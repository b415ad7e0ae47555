namespace Pawnhollow.Core;

/// <summary>
/// Keeps whole objects under keys. What is set lives in memory until the storage is saved; a
/// <see cref="DataStorageManager"/> does that within a moment.
/// </summary>
public interface IFullDataStorage : IDataStorage
{
    /// <summary>After every set and delete.</summary>
    event Action<IFullDataStorage> DataChanged;

    /// <summary>Where it tells of what it can't read.</summary>
    Log Log { get; }

    void Set(string key, object? value);

    /// <summary>Fails when the key is not there; ask <see cref="IDataStorage.HasKey"/> first.</summary>
    object? Get(string key);

    /// <summary>Fails with an <see cref="InvalidCastException"/> when something else lies under the key.</summary>
    T? Get<T>(string key);

    /// <summary>Deletes what nobody may find later: with the next save it is gone from all copies of the file too.</summary>
    void DeleteWithCopies(string key) => DeleteKey(key);

    /// <inheritdoc cref="IObjectFileStorer.ForgetCopies"/>
    void ForgetCopies()
    {
    }

    /// <summary>Returns when everything is safe, and fails loudly when it can't be.</summary>
    void Save();

    /// <summary>Saves away from the frame; what can't be written at once is tried again.</summary>
    void SaveSoon() => Save();

    /// <summary>Reads everything anew, in place of what is held.</summary>
    void Load();

    /// <inheritdoc cref="IObjectFileStorer.LeaveAlone"/>
    bool LeaveAlone() => false;
}
