using System.Globalization;

namespace Pawnhollow.Localisation;

/// <summary>
/// A language that the game speaks, or one with a region. What it lacks is looked up in the locale on which it is based. Two
/// locales are the same only when they are the same object.
/// </summary>
/// <param name="cultureName">Names it in settings and profiles: "en", "fr".</param>
public sealed class Glocale(string cultureName)
{
    private readonly Lazy<CultureInfo> cultureInfo = new(() => CultureInfo.GetCultureInfo(cultureName));

    public string CultureName => cultureName;

    /// <summary>Its name in its own language, as it stands in the menu of languages.</summary>
    public string DisplayName { get => field.Length > 0 ? field : cultureName; init; } = "";

    public Glocale? BaseLocale { get; set; }

    /// <summary>The picture that stands for it. One for all sizes, since it is drawn anew for each.</summary>
    public string? Flag { get; init; }

    /// <summary>What holds its texts, pictures, sounds and fonts.</summary>
    public IList<LocalizationModule> LocalizationModules { get; init; } = [];

    public CultureInfo CultureInfo => cultureInfo.Value;

    /// <summary>The locale itself, the one on which it is based, and so on. One that leads back to the start ends there.</summary>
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
