namespace Pawnhollow.Localisation;

/// <summary>Finds localised texts, pictures, sounds and fonts by key, and loads the locales that the current language needs.</summary>
public sealed class LocalizationManager(LocaleSettings settings, IReadOnlyList<ILocalizationModuleProvider> moduleProviders,
    IReadOnlyList<ILocalizationBundleParser> bundleParsers, Catalogue content, Log log) : ILocaleHandler, IStartable
{
    private readonly Dictionary<Glocale, OrderedDictionary<(Type Type, string Key), object?>> values = [];
    private bool started;

    /// <summary>Which locales <see cref="Load()"/> loads and unloads.</summary>
    public LocaleManagementPolicy LocaleManagementPolicy { get; set; } = settings.LocaleManagementPolicy;

    /// <summary>Types of values that can be localised, in the order in which a key without a type is looked up.</summary>
    public IReadOnlyList<Type> SupportedLocalizationTypes { get; } = settings.LocalizationTypes;

    /// <summary>The locale of the interface, used for all lookups without an explicit locale.</summary>
    public Glocale? LocaleUI { get; private set; }

    /// <summary>Parsers of bundle files. The first one that fits a file is used.</summary>
    public IList<ILocalizationBundleParser> BundleParsers { get; } = [.. bundleParsers];

    /// <summary>Providers of more modules for each locale, which are loaded after its own.</summary>
    public IList<ILocalizationModuleProvider> ModuleProviders { get; } = [.. moduleProviders];

    void IStartable.Start()
    {
        started = true;
        Load();
    }

    public void OnLocaleSet(Glocale locale, Glocale localeUI)
    {
        LocaleUI = localeUI;
        if (started) Load();
    }

    public bool IsLocaleLoaded(Glocale locale) => values.ContainsKey(locale);

    /// <summary>
    /// Loads and unloads locales according to the policy. If a locale fails, this is logged and its base locales are still loaded.
    /// </summary>
    public void Load()
    {
        if (LocaleUI is null) return;
        var needed = LocaleManagementPolicy == LocaleManagementPolicy.Manual ? [LocaleUI] : LocaleUI.Chain.ToArray();
        if (LocaleManagementPolicy == LocaleManagementPolicy.AutoCascade)
        {
            foreach (var old in values.Keys.Except(needed).ToArray()) Unload(old);
        }
        foreach (var locale in needed) Load(locale);
    }

    /// <summary>Loads a locale, whatever the policy, unless it is loaded already. A failure is logged.</summary>
    public void Load(Glocale locale)
    {
        if (IsLocaleLoaded(locale)) return;
        try
        {
            values[locale] = Read(locale);
        }
        catch (Exception exception)
        {
            log.Error(exception, $"The locale {locale} can't be loaded");
        }
    }

    /// <summary>Removes the values of a locale. The next <see cref="Load()"/> reads its files again, if it needs them.</summary>
    public void Unload(Glocale locale) => values.Remove(locale);

    /// <summary>Returns the value of a key. Throws if neither the locale nor its base locales have it.</summary>
    public T? Get<T>(string key, Glocale? locale = null) => (T?)GetObject(typeof(T), key,
        locale ?? LocaleUI ?? throw new InvalidOperationException($"No language has been chosen yet for the key {key}."));

    /// <inheritdoc cref="Get"/>
    public object? GetObject(Type type, string key, Glocale locale)
    {
        if (Find(type, key, locale) is { } found) return found[(type, key)];
        if (IsSupported(type)) throw new ArgumentException($"The key {key} was not found for locale {locale}.");
        log.Info($"{type.Name} localization is not supported");
        return null;
    }

    /// <summary>Returns the value of a key of any type. Logs a missing key and returns null.</summary>
    public object? GetObject(string key, Glocale locale)
    {
        if (SupportedLocalizationTypes.FirstOrDefault(type => ContainsKey(type, key, locale)) is { } type) return GetObject(type, key, locale);
        log.Info($"Key {key} not found in locale {locale}");
        return null;
    }

    public bool ContainsKey(Type type, string key, Glocale locale) => Find(type, key, locale) is not null;

    /// <summary>Returns the keys of a locale. If it is not loaded, returns those of the nearest base locale that is.</summary>
    public IEnumerable<string> GetKeys(Type type, Glocale locale) =>
        locale.Chain.Select(values.GetValueOrDefault).FirstOrDefault(one => one is not null)?.Keys
            .Where(one => one.Type == type).Select(one => one.Key) ?? [];

    /// <summary>Whether values of this type can be localised.</summary>
    public bool IsSupported(Type type) => SupportedLocalizationTypes.Contains(type);

    /// <summary>Returns the values of the first locale in the chain that has the key.</summary>
    private OrderedDictionary<(Type Type, string Key), object?>? Find(Type type, string key, Glocale locale)
    {
        foreach (var one in locale.Chain)
        {
            if (values.TryGetValue(one, out var found) && found.ContainsKey((type, key))) return found;
        }
        return null;
    }

    /// <summary>Reads all bundles of a locale: first its own, then those of the module providers. Throws if a key occurs twice.</summary>
    private OrderedDictionary<(Type Type, string Key), object?> Read(Glocale locale)
    {
        var result = new OrderedDictionary<(Type Type, string Key), object?>();
        foreach (var entry in locale.LocalizationModules.Concat(ModuleProviders.SelectMany(provider => provider.GetLocalizationModules(locale)))
            .SelectMany(module => module.LocalizationBundleEntries))
        {
            var bundle = Read(entry);
            if (IsSupported(bundle.LocalizationType))
            {
                foreach (var value in bundle) result.Add((bundle.LocalizationType, value.Key), value.Resource);
            }
            else
            {
                log.Error($"The localization type '{bundle.LocalizationType.Name}' of {bundle.Name} is not in the locale settings");
            }
        }
        return result;
    }

    private ILocalizationBundle Read(LocalizationBundleEntry entry)
    {
        var path = entry.LocalizationBundleResourcePath;
        if (entry.LocalizationBundleMode == LocalizationBundleMode.Standard)
            return content.Find<ILocalizationBundle>(path) ?? throw new InvalidOperationException($"The bundle with path {path} was not found");
        var extension = Path.GetExtension(entry.LocalizationBundlePath).TrimStart('.');
        var parser = BundleParsers.FirstOrDefault(one =>
            one.ExternalBundleExtension == extension && one.LocalizationType.Name == entry.LocalizationTypeName);
        return parser?.Parse(path)
            ?? throw new InvalidOperationException($"No compatible parser for external localization bundle: '{entry.LocalizationBundlePath}'");
    }
}
