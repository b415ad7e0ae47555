namespace Pawnhollow.Core;

/// <summary>Keeps texts under keys from one start to the next.</summary>
public interface IDataStorage
{
    void SetString(string key, string value);

    /// <summary>The text under the key, or the other one when there is none.</summary>
    string GetString(string key, string fallback = "");

    bool HasKey(string key);

    void DeleteKey(string key);

    void DeleteAll();

    /// <summary>A new list, in the order in which the keys were first set.</summary>
    List<string> GetAllKeys();
}
