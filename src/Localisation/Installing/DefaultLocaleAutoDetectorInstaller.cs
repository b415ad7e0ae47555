using System.Globalization;
using Pawnhollow.Core;

namespace Pawnhollow.Localisation;

/// <summary>
/// Sets the default language to that of the device, or to English if the game does not have it. Must run before the
/// <see cref="LocalizationInstaller"/>.
/// </summary>
public sealed class DefaultLocaleAutoDetectorInstaller(LocaleSettings localeSettings, CultureInfo systemLanguage) : Installer
{
    protected override void InstallBindings(Container container)
    {
        if (GetStartupLocale() is { } locale) localeSettings.DefaultLocaleUI = localeSettings.DefaultLocale = locale;
        else container.Find<Log>()?.Info($"Failed to retrieve locale for culture: {systemLanguage.Name}");
    }

    /// <summary>Returns the locale of the language, or else its first regional variant.</summary>
    private Glocale? GetStartupLocale()
    {
        var name = systemLanguage.TwoLetterISOLanguageName switch
        {
            "fi" => "fi",
            "fr" => "fr",
            "nb" or "nn" or "no" => "nb",
            _ => "en",
        };
        return Find(one => one == name)
            ?? Find(one => one.StartsWith(name + "-", StringComparison.Ordinal))
            ?? Find(one => one == systemLanguage.EnglishName.Split(' ')[0]);
    }

    private Glocale? Find(Func<string, bool> fits) => localeSettings.Locales.FirstOrDefault(locale => fits(locale.CultureName));
}
