/*
 * Registers the managers for locales, localisation and localizers, along with the text lookup and
 * the parser that it needs for text bundles.
 */
using Pawnhollow.Core;

namespace Pawnhollow.Localisation;

/// <summary>Binds the localisation services.</summary>
/// <param name="localeSettings">The locales. Settings that are already bound take precedence.</param>
public sealed class LocalizationInstaller(LocaleSettings? localeSettings) : Installer
{
    protected override void InstallBindings(Container container)
    {
        // With null settings and none bound, nothing is added here, although the constructor of
        // LocaleManager takes a LocaleSettings.
        if (localeSettings is not null && !container.Has<LocaleSettings>()) container.Bind(localeSettings);
        container.Bind<LocaleManager>().AsAll();
        container.Bind<LocalizationManager>().AsAll();
        container.Bind<LocalizerManager>().AsAll();
        container.Bind<Texts>();
        container.Bind<TextResources>();
        container.Bind<LocalizationTextBundleDotPropertiesParser>().AsAll();
    }
}
