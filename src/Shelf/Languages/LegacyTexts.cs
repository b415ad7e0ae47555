using System.Globalization;

namespace Pawnhollow.Shelf;

/// <summary>
/// The game's older texts, one dictionary for each language, in files named after its culture. The screens take theirs from
/// <see cref="Texts"/>.
/// </summary>
public sealed class LegacyTexts
{
    private static readonly LegacyLanguage[] Shipped =
    [
        LegacyLanguage.English, LegacyLanguage.French, LegacyLanguage.Norwegian, LegacyLanguage.NorwegianBokmal,
        LegacyLanguage.NorwegianNynorsk, LegacyLanguage.Swedish, LegacyLanguage.Spanish, LegacyLanguage.Danish, LegacyLanguage.Finnish,
    ];

    /// <summary>In the order of the languages.</summary>
    private static readonly string[] Extensions =
    [
        "en-US", "fr-FR", "no-NO", "sv-SE", "es-ES", "ko-KR", "it-IT", "da-DK", "de-DE", "ru-RU", "zh-TW", "fi-FI", "nl-NL", "et-EE",
        "cs-CZ", "lt-LT", "hu-HU", "ja-JP", "nb-NO", "nn-NO",
    ];

    private readonly OrderedDictionary<LegacyLanguage, OrderedDictionary<string, string>> dictionaries = [];
    private readonly HashSet<LegacyLanguage> latin = [];
    private readonly HashSet<string> unknownKeys = [];
    private readonly TextResources resources;
    private readonly Log log;

    public LegacyTexts(TextResources resources, Log log, BuildEnv? build = null)
    {
        this.resources = resources;
        this.log = log;
        Preferences = new LegacyPreferences(IsPresent, build);
        foreach (var language in Shipped) LoadDictionary(language);
    }

    /// <summary>The language in which texts are looked up.</summary>
    public LegacyPreferences Preferences { get; }

    public IEnumerable<LegacyLanguage> LanguagesLoaded => dictionaries.Keys.Order();

    public static string GetExtension(LegacyLanguage language) => Extensions[(int)language];

    /// <summary>The language of exactly that culture, or null.</summary>
    public static LegacyLanguage? GetLanguageFromExtension(string extension) =>
        Array.IndexOf(Extensions, extension) is >= 0 and var at ? (LegacyLanguage)at : null;

    /// <summary>The language of exactly that name, or the other one.</summary>
    public static LegacyLanguage StringToLanguage(string? name, LegacyLanguage fallback) =>
        name is not null && Enum.IsDefined(typeof(LegacyLanguage), name) ? Enum.Parse<LegacyLanguage>(name) : fallback;

    /// <summary>Whatever else is spoken in Norway counts as Norwegian.</summary>
    public LegacyLanguage? GetLanguageFromCultureInfo(CultureInfo culture)
    {
        if (GetLanguageFromExtension(culture.Name) is { } language) return language;
        if (culture.Name.EndsWith("NO", StringComparison.Ordinal)) return LegacyLanguage.Norwegian;
        log.Info($"Unknown Culture : {culture.Name}");
        return null;
    }

    public bool IsPresent(LegacyLanguage language) => dictionaries.ContainsKey(language);

    public IReadOnlyDictionary<string, string> GetDictionary(LegacyLanguage language) => dictionaries[language];

    /// <param name="key">Stands for itself when the language lacks it, which is logged once.</param>
    /// <param name="arguments">Take the places of "{0}", "{1}" and so on.</param>
    public string Get(string key, params object[] arguments) =>
        string.Format(CultureInfo.CurrentCulture, GetParametrisedWord(key), arguments);

    /// <summary>With its places still open.</summary>
    public string GetParametrisedWord(string key)
    {
        if (dictionaries[Preferences.CurrentLanguage].TryGetValue(key, out var text)) return text;
        if (unknownKeys.Add(key)) log.Info($"Localization : Key unknown : {key}");
        return key;
    }

    /// <summary>Has these languages and no others.</summary>
    public void ForceLanguages(params IEnumerable<LegacyLanguage> languages)
    {
        dictionaries.Clear();
        foreach (var language in languages) LoadDictionary(language);
    }

    /// <param name="language">None that has been loaded already.</param>
    /// <param name="isLatin">Whether it is written in Latin letters.</param>
    public void LoadDictionary(LegacyLanguage language, bool isLatin = true)
    {
        dictionaries.Add(language, TextFileParser.Parse(resources.Read($"texts/Trad_{GetExtension(language)}"), log));
        if (isLatin) latin.Add(language);
        else latin.Remove(language);
    }

    public bool IsLatinLanguage(LegacyLanguage language) => latin.Contains(language);

    /// <summary>Adds texts that the language does not have yet.</summary>
    public void AddToDictionary(LegacyLanguage language, IEnumerable<KeyValuePair<string, string>> texts)
    {
        foreach (var (key, text) in texts)
        {
            if (!dictionaries[language].TryAdd(key, text)) log.Info($"Key : ({key}) already exist in Language ({language}) Dictionary");
        }
    }

    /// <summary>What one language has and another lacks, each compared with the first.</summary>
    public IEnumerable<string> CheckDictionaries() => dictionaries.Values.Skip(1).SelectMany(other =>
        Compare(dictionaries.GetAt(0).Value, other).Concat(Compare(other, dictionaries.GetAt(0).Value)));

    private static IEnumerable<string> Compare(OrderedDictionary<string, string> first, OrderedDictionary<string, string> second) =>
        first.Keys.Where(key => !second.ContainsKey(key))
            .Select(key => $"Dictionary {second.GetValueOrDefault("LanguageName", "Unknown Dico")} missing key {key}");
}
