using System.Collections;

namespace Pawnhollow.Localisation;

/// <inheritdoc cref="ILocalizationBundle"/>
/// <example><code>new LocalizationBundle&lt;Picture&gt;("signs") { { "Sign.Exit", exit } }</code></example>
public sealed class LocalizationBundle<T>(string name) : ILocalizationBundle
{
    private readonly List<Localization<T>> localizations = [];
    private readonly HashSet<string> keys = [];

    public string Name => name;

    public Type LocalizationType => typeof(T);

    public IReadOnlyList<Localization<T>> Localizations => localizations;

    /// <summary>Adds a value. Does not reject duplicate keys; they cause an exception when the bundle is loaded.</summary>
    public void Add(string key, T resource)
    {
        keys.Add(key);
        localizations.Add(new Localization<T>(key, resource));
    }

    public bool ContainsKey(string key) => keys.Contains(key);

    IEnumerator<ILocalization> IEnumerable<ILocalization>.GetEnumerator() => localizations.GetEnumerator();

    IEnumerator IEnumerable.GetEnumerator() => localizations.GetEnumerator();
}
