using System.Globalization;
using Pawnhollow.Localisation;

namespace Pawnhollow.Family;

/// <summary>Says which of the languages that ship a game of the family offers.</summary>
/// <param name="cultures">The names of those languages; without any, it offers all.</param>
public sealed class ProjectLocaleFilter(params IReadOnlyList<string> cultures)
{
    /// <summary>Whether a language is offered. One region of it in the list is enough for all of them.</summary>
    public bool IsSupportedLocale(Glocale locale) =>
        cultures.Count == 0 || cultures.Any(name => LanguageOf(CultureInfo.GetCultureInfo(name)) == LanguageOf(locale.CultureInfo));

    /// <summary>The same settings with those languages alone. Who would begin in another one begins in the first of them.</summary>
    public LocaleSettings Choose(LocaleSettings all)
    {
        Glocale[] offered = [.. all.Locales.Where(IsSupportedLocale)];
        if (offered.Length == 0) throw new ArgumentException($"The game speaks none of the languages {string.Join(", ", cultures)}.");
        return new LocaleSettings
        {
            Locales = offered,
            DefaultLocale = Nearest(all.DefaultLocale),
            DefaultLocaleUI = Nearest(all.DefaultLocaleUI),
            LocaleManagementPolicy = all.LocaleManagementPolicy,
            RemoteLocales = [.. all.RemoteLocales.Where(remote => remote.Locale is { } locale && IsSupportedLocale(locale))],
        };

        Glocale Nearest(Glocale? locale) => locale is not null && IsSupportedLocale(locale) ? locale : offered[0];
    }

    private static string LanguageOf(CultureInfo culture) => culture.TwoLetterISOLanguageName;
}
