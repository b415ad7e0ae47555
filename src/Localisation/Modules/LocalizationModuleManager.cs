namespace Pawnhollow.Localisation;

/// <summary>Loads the bundles of locales, and caches them until they are unloaded.</summary>
public sealed class LocalizationModuleManager : ILocaleHandler
{
    private readonly Dictionary<LocalizationBundleEntry, ILocalizationBundle> bundles = [];
    private readonly List<ILocalizationBundleParser> parsers = [];
    private readonly List<ILocalizationModuleProvider> providers = [];
    private readonly Catalogue content;
    private Glocale? locale;
    private Glocale? localeUI;

    public LocalizationModuleManager(IReadOnlyList<ILocalizationModuleProvider> moduleProviders,
        IReadOnlyList<ILocalizationBundleParser> bundleParsers, Catalogue content)
    {
        this.content = content;
        foreach (var provider in moduleProviders) RegisterModuleProvider(provider);
        foreach (var parser in bundleParsers) RegisterBundleParser(parser);
    }

    public void OnLocaleSet(Glocale locale, Glocale localeUI) => (this.locale, this.localeUI) = (locale, localeUI);

    /// <summary>Returns the modules of a locale: first its own, then those of the providers. By default uses the UI locale.</summary>
    public IEnumerable<LocalizationModule> ObtainLocalizationModules(Glocale? locale = null)
    {
        locale ??= localeUI;
        if (locale is null) return [];
        return locale.LocalizationModules.Concat(providers.SelectMany(provider => provider.GetLocalizationModules(locale)));
    }

    public IReadOnlyList<ILocalizationBundle> LoadLocalizationModules(Glocale? locale = null)
    {
        var result = new List<ILocalizationBundle>();
        foreach (var module in ObtainLocalizationModules(locale))
        {
            foreach (var entry in module.LocalizationBundleEntries)
            {
                if (!bundles.TryGetValue(entry, out var bundle))
                {
                    bundle = Load(module, entry);
                    if (bundle is null) continue;
                    bundles[entry] = bundle;
                }
                result.Add(bundle);
            }
        }
        return result;
    }

    /// <summary>
    /// Removes the bundles of a locale from the cache. By default uses the content locale, unlike <see cref="ObtainLocalizationModules"/>.
    /// </summary>
    public void UnloadLocalizationModules(Glocale? locale = null)
    {
        locale ??= this.locale;
        if (locale is null) return;
        foreach (var module in ObtainLocalizationModules(locale))
        {
            foreach (var entry in module.LocalizationBundleEntries) bundles.Remove(entry);
        }
    }

    public void RegisterModuleProvider(ILocalizationModuleProvider moduleProvider)
    {
        if (providers.Contains(moduleProvider))
            throw new ArgumentException($"The given module provider {moduleProvider} has already been registered");
        providers.Add(moduleProvider);
    }

    public void UnregisterModuleProvider(ILocalizationModuleProvider moduleProvider)
    {
        if (!providers.Remove(moduleProvider))
            throw new ArgumentException($"The given module provider {moduleProvider} has not yet been registered");
    }

    public void RegisterBundleParser(ILocalizationBundleParser bundleParser)
    {
        if (parsers.Contains(bundleParser))
            throw new ArgumentException($"The parser '{bundleParser.GetType().Name}' was already registered into the localization system");
        parsers.Add(bundleParser);
    }

    public void UnregisterBundleParser(ILocalizationBundleParser bundleParser)
    {
        if (!parsers.Remove(bundleParser))
            throw new ArgumentException(
                $"The parser '{bundleParser.GetType().Name}' has not yet been registered into the localization system");
    }

    private ILocalizationBundle? Load(LocalizationModule module, LocalizationBundleEntry entry)
    {
        var path = entry.LocalizationBundleResourcePath;
        switch (entry.LocalizationBundleMode)
        {
            case LocalizationBundleMode.Standard:
                return content.Find<ILocalizationBundle>(path)
                    ?? throw new InvalidOperationException($"The bundle with path {path} was not found");
            case LocalizationBundleMode.External:
                if (path.Length == 0) throw new InvalidOperationException($"The path for bundle in module {module.Name} is null or empty");
                var extension = Path.GetExtension(entry.LocalizationBundlePath).TrimStart('.');
                var parser = parsers.Find(one =>
                    one.ExternalBundleExtension == extension && one.LocalizationType.Name == entry.LocalizationTypeName);
                if (parser is not null) return parser.Parse(path);
                throw new InvalidOperationException(
                    $"No compatible parser for external localization bundle: '{entry.LocalizationBundlePath}'");
            default:
                return null;
        }
    }
}
