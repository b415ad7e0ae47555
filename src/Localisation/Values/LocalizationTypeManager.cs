namespace Pawnhollow.Localisation;

/// <inheritdoc cref="ILocalizationTypeManager"/>
public sealed class LocalizationTypeManager<T> : ILocalizationTypeManager
{
    private readonly Dictionary<Glocale, LocalizationRepository<T>> repositories = [];
    private Glocale? locale;
    private Glocale? localeUI;

    public Type LocalizationType => typeof(T);

    public void OnLocaleSet(Glocale locale, Glocale localeUI)
    {
        (this.locale, this.localeUI) = (locale, localeUI);
        GetOrCreateRepository(localeUI);
    }

    public bool ContainsKey(string key) => locale is not null && ContainsKey(key, locale);

    public bool ContainsKey(string key, Glocale locale) => Find(key, locale) is not null;

    public T? Get(string key) =>
        Get(key, localeUI ?? throw new InvalidOperationException($"No language has been chosen yet for the key {key}."));

    public T? Get(string key, Glocale locale) => Find(key, locale) is { } found
        ? found.Get(key)
        : throw new ArgumentException($"The key {key} was not found for locale {locale}.");

    public object? GetObject(string key) => Get(key);

    public object? GetObject(string key, Glocale locale) => Get(key, locale);

    public IEnumerable<string> GetKeys(Glocale locale) =>
        locale.Chain.Select(one => repositories.GetValueOrDefault(one)).FirstOrDefault(one => one is not null)?.Keys
        ?? throw new ArgumentException($"{GetType().Name}Impossible to get keys: no repository found for {locale} locale");

    public void Add(ILocalizationBundle bundle, Glocale locale)
    {
        var repository = GetOrCreateRepository(locale);
        var added = new List<string>();
        try
        {
            foreach (var localization in bundle.Cast<Localization<T>>())
            {
                repository.Add(localization);
                added.Add(localization.Key);
            }
        }
        catch
        {
            // Remove the values added before the failure, or every later attempt would fail on duplicate keys.
            foreach (var key in added) repository.Remove(key);
            throw;
        }
    }

    public void Remove(ILocalizationBundle bundle, Glocale locale)
    {
        if (!repositories.TryGetValue(locale, out var repository))
            throw new ArgumentException($"Impossible to remove Localization Bundle {bundle.Name}: no repository found for {locale} locale");
        foreach (var localization in bundle) repository.Remove(localization.Key);
    }

    private LocalizationRepository<T>? Find(string key, Glocale locale) =>
        locale.Chain.Select(one => repositories.GetValueOrDefault(one)).FirstOrDefault(one => one?.ContainsKey(key) == true);

    private LocalizationRepository<T> GetOrCreateRepository(Glocale locale)
    {
        if (!repositories.TryGetValue(locale, out var repository)) repositories[locale] = repository = [];
        return repository;
    }
}
