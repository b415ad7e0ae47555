namespace Pawnhollow.Shelf;

/// <summary>Adds parsers and module providers at runtime. Usually they are bound in the container instead.</summary>
public static class LocalizationManagerExtensions
{
    public static void RegisterModuleProvider(this LocalizationManager manager, ILocalizationModuleProvider moduleProvider)
    {
        if (manager.ModuleProviders.Contains(moduleProvider))
            throw new ArgumentException($"The given module provider {moduleProvider} has already been registered");
        manager.ModuleProviders.Add(moduleProvider);
    }

    public static void UnregisterModuleProvider(this LocalizationManager manager, ILocalizationModuleProvider moduleProvider)
    {
        if (!manager.ModuleProviders.Remove(moduleProvider))
            throw new ArgumentException($"The given module provider {moduleProvider} has not yet been registered");
    }

    public static void RegisterBundleParser(this LocalizationManager manager, ILocalizationBundleParser bundleParser)
    {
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
