namespace Pawnhollow.Localisation;

/// <summary>Finds localised texts, pictures, sounds and fonts by key, and loads the locales that the current language needs.</summary>
public sealed class LocalizationManager : ILocaleHandler, IStartable
{
    private readonly OrderedDictionary<Type, ILocalizationTypeManager> managers = [];
    private readonly List<Glocale> loadedLocales = [];
    private readonly LocalizationModuleManager modules;
    private readonly Log log;
    private Glocale? locale;
    private bool started;

    public LocalizationManager(LocalizationModuleManager localizationModuleManager, LocaleSettings localeSettings,
        IReadOnlyList<ILocalizationTypeManager> localizationTypeManagers, Log log)
    {
        modules = localizationModuleManager;
        this.log = log;
        LocaleManagementPolicy = localeSettings.LocaleManagementPolicy;
        foreach (var manager in localizationTypeManagers) RegisterLocalizationManager(manager);
    }

    public LocaleManagementPolicy LocaleManagementPolicy { get; set; }

    /// <summary>The locale of the interface, used for all lookups without an explicit locale.</summary>
    public Glocale? LocaleUI { get; private set; }

    public IEnumerable<Type> SupportedLocalizationTypes => managers.Keys;

    void IStartable.Start()
    {
        if (started) return;
        started = true;
        if (LocaleUI is not null) Load();
    }

    public void OnLocaleSet(Glocale locale, Glocale localeUI)
    {
        this.locale = locale;
        LocaleUI = localeUI;
        if (started) Load();
    }

    public void RegisterLocalizationManager(ILocalizationTypeManager manager)
    {
        if (!managers.TryAdd(manager.LocalizationType, manager))
        {
            log.Error($"The localization type {manager.LocalizationType.Name} was already registered by manager "
                + managers[manager.LocalizationType].GetType().Name);
            return;
        }
        if (locale is not null) manager.OnLocaleSet(locale, LocaleUI!);
    }

    public bool IsLocaleLoaded(Glocale locale) => loadedLocales.Contains(locale);

    /// <summary>
    /// Loads and unloads locales according to the policy. If a locale fails, this is logged and its base locales are still loaded.
    /// </summary>
    public void Load()
    {
        var isCascade = LocaleManagementPolicy is LocaleManagementPolicy.ManualCascade or LocaleManagementPolicy.AutoCascade;
        var needed = isCascade ? LocaleUI!.Chain.ToArray()
            : LocaleManagementPolicy == LocaleManagementPolicy.Manual ? [LocaleUI!]
            : [];
        if (LocaleManagementPolicy == LocaleManagementPolicy.AutoCascade)
        {
            foreach (var old in loadedLocales.Except(needed).ToArray()) UnloadLocalizations(old);
        }
        foreach (var one in needed.Except(loadedLocales).ToArray())
        {
            try
            {
                LoadLocalizations(one);
            }
            catch (Exception exception)
            {
                log.Error(exception, $"The locale {one} can't be loaded");
            }
        }
        foreach (var manager in managers.Values) manager.OnLocaleSet(locale!, LocaleUI!);
    }

    /// <summary>Loads all bundles of a locale. Throws and loads none if one of them fails.</summary>
    public void LoadLocalizations(Glocale locale)
    {
        var added = new List<(ILocalizationTypeManager Manager, ILocalizationBundle Bundle)>();
        try
        {
            foreach (var (manager, bundle) in LoadBundles(locale))
            {
                manager.Add(bundle, locale);
                added.Add((manager, bundle));
            }
        }
        catch
        {
            foreach (var (manager, bundle) in added) manager.Remove(bundle, locale);
            // Clear the cache, so that the next attempt reads the files again.
            modules.UnloadLocalizationModules(locale);
            throw;
        }
        loadedLocales.Add(locale);
    }

    public void UnloadLocalizations(Glocale locale)
    {
        if (!IsLocaleLoaded(locale))
        {
            log.Error($"Impossible to unload locale '{locale}' because it is not loaded");
            return;
        }
        foreach (var (manager, bundle) in LoadBundles(locale)) manager.Remove(bundle, locale);
        loadedLocales.Remove(locale);
    }

    /// <summary>Returns the value of a key. Throws if neither the UI locale nor its base locales have it.</summary>
    public T? Get<T>(string key) => GetLocalizationManager<T>() is { } manager ? manager.Get(key) : default;

    public T? Get<T>(string key, Glocale locale) => GetLocalizationManager<T>() is { } manager ? manager.Get(key, locale) : default;

    public object? GetObject(Type type, string key, Glocale locale) => Find(type)?.GetObject(key, locale);

    /// <summary>Returns the value of a key of any type. Logs a missing key and returns null.</summary>
    public object? GetObject(string key, Glocale locale)
    {
        var found = managers.Values.FirstOrDefault(manager => manager.ContainsKey(key, locale))?.GetObject(key, locale);
        if (found is null) log.Info($"Key {key} not found in locale {locale}");
        return found;
    }

    public bool ContainsKey(string key, Glocale locale) => managers.Values.Any(manager => manager.ContainsKey(key, locale));

    public bool ContainsKey(Type type, string key, Glocale locale) =>
        managers.TryGetValue(type, out var manager) && manager.ContainsKey(key, locale);

    public IEnumerable<string> GetKeys(Glocale locale) => managers.Values.SelectMany(manager => manager.GetKeys(locale));

    public IEnumerable<string> GetKeys<T>(Glocale locale) => Find(typeof(T))?.GetKeys(locale) ?? [];

    public LocalizationTypeManager<T>? GetLocalizationManager<T>() => (LocalizationTypeManager<T>?)Find(typeof(T));

    private ILocalizationTypeManager? Find(Type type)
    {
        if (managers.TryGetValue(type, out var manager)) return manager;
        log.Info($"{type.Name} localization is not supported");
        return null;
    }

    private IEnumerable<(ILocalizationTypeManager Manager, ILocalizationBundle Bundle)> LoadBundles(Glocale locale)
    {
        foreach (var bundle in modules.LoadLocalizationModules(locale))
        {
            if (managers.TryGetValue(bundle.LocalizationType, out var manager)) yield return (manager, bundle);
            else log.Error($"The localization type '{bundle.LocalizationType.Name}' is not supported, "
                + "consider registering the corresponding localization type manager");
        }
    }
}
