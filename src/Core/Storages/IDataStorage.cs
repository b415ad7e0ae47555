namespace Pawnhollow.Core;

/// <summary>Stores texts under keys, in most implementations also for the next start.</summary>
public interface IDataStorage
{
    void SetString(string key, string value);

    /// <summary>Returns `fallback` if the key does not exist.</summary>
    string GetString(string key, string fallback = "");

    bool HasKey(string key);

    void DeleteKey(string key);

    void DeleteAll();

    /// <summary>Returns a new list, in the order in which the keys were first set.</summary>
    List<string> GetAllKeys();
}
