using System.Globalization;

namespace Pawnhollow.Localisation;

/// <summary>
/// A language of the game, with or without a region. Missing values are looked up in its <see cref="BaseLocale"/>. Locales are compared by
/// reference.
/// </summary>
/// <param name="cultureName">Name in settings and profiles, such as "en" or "fr".</param>
public sealed class Glocale(string cultureName)
{
    private readonly Lazy<CultureInfo> cultureInfo = new(() => CultureInfo.GetCultureInfo(cultureName));

    public string CultureName => cultureName;

    /// <summary>Name of the language in that language, for the language menu.</summary>
    public string DisplayName { get => field.Length > 0 ? field : cultureName; init; } = "";

    public Glocale? BaseLocale { get; set; }

    /// <summary>Name of the flag picture. It is a vector graphic, so one picture serves all sizes.</summary>
    public string? Flag { get; init; }

    /// <summary>The modules with its texts, pictures, sounds and fonts.</summary>
    public IList<LocalizationModule> LocalizationModules { get; init; } = [];

    public CultureInfo CultureInfo => cultureInfo.Value;

    /// <summary>The locale, its base locale, the base of that, and so on. Stops if the chain is circular.</summary>
    public IEnumerable<Glocale> Chain
    {
        get
        {
            var seen = new HashSet<Glocale>();
            for (var locale = this; locale is not null && seen.Add(locale); locale = locale.BaseLocale) yield return locale;
        }
    }

    public override string ToString() => cultureName;
}
