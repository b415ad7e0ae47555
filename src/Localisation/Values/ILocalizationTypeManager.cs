namespace Pawnhollow.Localisation;

/// <summary>Holds the values of one type for every locale that is loaded, and finds them by their keys.</summary>
public interface ILocalizationTypeManager : ILocaleHandler
{
    Type LocalizationType { get; }

    object? GetObject(string key);

    object? GetObject(string key, Glocale locale);

    /// <summary>
    /// Whether the language of what is played has the key. <see cref="GetObject(string)"/> looks in that of the interface.
    /// </summary>
    bool ContainsKey(string key);

    bool ContainsKey(string key, Glocale locale);

    /// <summary>The keys of a locale, or of the nearest one on which it is based that has any.</summary>
    IEnumerable<string> GetKeys(Glocale locale);

    /// <summary>Adds all values of a bundle, or none when one of its keys is there already.</summary>
    void Add(ILocalizationBundle bundle, Glocale locale);

    void Remove(ILocalizationBundle bundle, Glocale locale);
}
