using Pawnhollow.Core;

namespace Pawnhollow.Localisation;

/// <summary>
/// Binds the localisation services. Each plug-in adds a type of values; their order is the order in which a key is looked up if no type is
/// given.
/// </summary>
/// <param name="localeSettings">The locales. Settings that are already bound take precedence.</param>
public sealed class LocalizationInstaller(LocaleSettings? localeSettings, params IReadOnlyList<Installer> plugins) : Installer
{
    protected override void InstallBindings(Container container)
    {
        if (localeSettings is not null && !container.Has<LocaleSettings>()) container.Bind(localeSettings);
        container.Bind<LocaleManager>().AsAll();
        container.Bind<LocalizationModuleManager>().AsAll();
        container.Bind<LocalizationManager>().AsAll();
        container.Bind<LocalizerManager>().AsAll();
        container.Bind<Texts>();
        foreach (var plugin in plugins) plugin.Install(container);
    }
}
