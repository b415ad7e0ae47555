namespace Pawnhollow.Localisation;

/// <summary>Stores the localised values of one type for all loaded locales.</summary>
public interface ILocalizationTypeManager : ILocaleHandler
{
    Type LocalizationType { get; }

    object? GetObject(string key);

    object? GetObject(string key, Glocale locale);

    /// <summary>Whether the content locale has the key. Note that <see cref="GetObject(string)"/> uses the UI locale.</summary>
    bool ContainsKey(string key);

    bool ContainsKey(string key, Glocale locale);

    /// <summary>Returns the keys of a locale. If it has no values, returns those of the nearest base locale that has some.</summary>
    IEnumerable<string> GetKeys(Glocale locale);

    /// <summary>Adds all values of a bundle. Throws and adds none if one of the keys already exists.</summary>
    void Add(ILocalizationBundle bundle, Glocale locale);

    void Remove(ILocalizationBundle bundle, Glocale locale);
}
