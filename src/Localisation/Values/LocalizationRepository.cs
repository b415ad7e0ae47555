using System.Collections;

namespace Pawnhollow.Localisation;

/// <summary>All values of one type in one locale, in loading order.</summary>
public sealed class LocalizationRepository<T> : IEnumerable<Localization<T>>
{
    private readonly OrderedDictionary<string, Localization<T>> localizations = [];

    public IEnumerable<string> Keys => localizations.Keys;

    public void Add(Localization<T> localization) => localizations.Add(localization.Key, localization);

    public bool ContainsKey(string key) => localizations.ContainsKey(key);

    public Localization<T>? GetLocalization(string key) => localizations.GetValueOrDefault(key);

    public T? Get(string key) => localizations.TryGetValue(key, out var found) ? found.Resource : default;

    public void Remove(string key) => localizations.Remove(key);

    public IEnumerator<Localization<T>> GetEnumerator() => localizations.Values.GetEnumerator();

    IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();
}
