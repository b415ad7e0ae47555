/*
 * Widens LocalizationManager's lookups, which work on one value type at a time, to all its
 * supported types, and edits its collections of module providers and bundle parsers. A key that
 * exists for several types is therefore listed once for each of them by GetKeys. Registering twice
 * or removing something unregistered throws, and leaves the collection as it was.
 */
namespace Pawnhollow.Shelf;

/// <summary>
/// Finds keys whatever the type of their values, and adds parsers and module providers at runtime. Usually these are bound in the container
/// instead.
/// </summary>
public static class LocalizationManagerExtensions
{
    /// <summary>
    /// Stops at the first type that has the key, so true doesn't tell which type the value has.
    /// </summary>
    public static bool ContainsKey(this LocalizationManager manager, string key, Glocale locale) =>
        manager.SupportedLocalizationTypes.Any(type => manager.ContainsKey(type, key, locale));

    /// <summary>Returns the keys of a locale, type by type.</summary>
    public static IEnumerable<string> GetKeys(this LocalizationManager manager, Glocale locale) =>
        manager.SupportedLocalizationTypes.SelectMany(type => manager.GetKeys(type, locale));

    public static void RegisterModuleProvider(this LocalizationManager manager, ILocalizationModuleProvider moduleProvider)
    {
        // Tested before adding, so that one provider isn't entered twice.
        if (manager.ModuleProviders.Contains(moduleProvider))
            throw new ArgumentException($"The given module provider {moduleProvider} has already been registered");
        manager.ModuleProviders.Add(moduleProvider);
    }

    public static void UnregisterModuleProvider(this LocalizationManager manager, ILocalizationModuleProvider moduleProvider)
    {
        // Remove does both the test and the work: it returns false if the provider wasn't there.
        if (!manager.ModuleProviders.Remove(moduleProvider))
            throw new ArgumentException($"The given module provider {moduleProvider} has not yet been registered");
    }

    public static void RegisterBundleParser(this LocalizationManager manager, ILocalizationBundleParser bundleParser)
    {
        // The collection is asked about this parser itself; its type name serves only for the
        // message.
        if (manager.BundleParsers.Contains(bundleParser))
            throw new ArgumentException($"The parser '{bundleParser.GetType().Name}' was already registered into the localization system");
        manager.BundleParsers.Add(bundleParser);
    }

    public static void UnregisterBundleParser(this LocalizationManager manager, ILocalizationBundleParser bundleParser)
    {
        if (!manager.BundleParsers.Remove(bundleParser))
            throw new ArgumentException($"The parser '{bundleParser.GetType().Name}' has not yet been registered into the localization system");
    }
}
