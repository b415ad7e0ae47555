using System.Globalization;
using Pawnhollow.Localisation;

namespace Pawnhollow.Family;

/// <summary>Selects the shipped languages that a game of the family offers.</summary>
/// <param name="cultures">Names of these languages; none to offer all.</param>
public sealed class ProjectLocaleFilter(params IReadOnlyList<string> cultures)
{
    /// <summary>Returns whether a language is offered. One region of it in the list is enough for all its regions.</summary>
    public bool IsSupportedLocale(Glocale locale) =>
        cultures.Count == 0 || cultures.Any(name => LanguageOf(CultureInfo.GetCultureInfo(name)) == LanguageOf(locale.CultureInfo));

    /// <summary>
    /// Returns the settings with the offered languages only. A default language that is not offered is replaced by the first one.
    /// </summary>
    public LocaleSettings Choose(LocaleSettings all)
    {
        Glocale[] offered = [.. all.Locales.Where(IsSupportedLocale)];
        if (offered.Length == 0) throw new ArgumentException($"The game has none of the languages {string.Join(", ", cultures)}.");
        return new LocaleSettings
        {
            Locales = offered,
            DefaultLocale = Nearest(all.DefaultLocale),
            DefaultLocaleUI = Nearest(all.DefaultLocaleUI),
            LocaleManagementPolicy = all.LocaleManagementPolicy,
            LocalizationTypes = all.LocalizationTypes,
            RemoteLocales = [.. all.RemoteLocales.Where(remote => remote.Locale is { } locale && IsSupportedLocale(locale))],
        };

        Glocale Nearest(Glocale? locale) => locale is not null && IsSupportedLocale(locale) ? locale : offered[0];
    }

    private static string LanguageOf(CultureInfo culture) => culture.TwoLetterISOLanguageName;
}
