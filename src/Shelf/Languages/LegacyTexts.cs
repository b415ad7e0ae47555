using System.Globalization;

namespace Pawnhollow.Shelf;

/// <summary>
/// The game's older texts: one dictionary per language, in files named after its culture. Screens use <see cref="Texts"/> instead.
/// </summary>
public sealed class LegacyTexts
{
    private static readonly LegacyLanguage[] Shipped =
    [
        LegacyLanguage.English, LegacyLanguage.French, LegacyLanguage.Norwegian, LegacyLanguage.NorwegianBokmal,
        LegacyLanguage.NorwegianNynorsk, LegacyLanguage.Swedish, LegacyLanguage.Spanish, LegacyLanguage.Danish, LegacyLanguage.Finnish,
    ];

    /// <summary>Culture names, indexed by <see cref="LegacyLanguage"/>.</summary>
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

    /// <summary>Selects the language in which texts are looked up.</summary>
    public LegacyPreferences Preferences { get; }

    public IEnumerable<LegacyLanguage> LanguagesLoaded => dictionaries.Keys.Order();

    public static string GetExtension(LegacyLanguage language) => Extensions[(int)language];

    /// <summary>Returns the language with exactly that culture name, or null.</summary>
    public static LegacyLanguage? GetLanguageFromExtension(string extension) =>
        Array.IndexOf(Extensions, extension) is >= 0 and var at ? (LegacyLanguage)at : null;

    /// <summary>Returns the language with exactly that name, or <paramref name="fallback"/>.</summary>
    public static LegacyLanguage StringToLanguage(string? name, LegacyLanguage fallback) =>
        name is not null && Enum.IsDefined(typeof(LegacyLanguage), name) ? Enum.Parse<LegacyLanguage>(name) : fallback;

    /// <summary>Returns the language of a culture, or null. Any other culture of Norway counts as Norwegian.</summary>
    public LegacyLanguage? GetLanguageFromCultureInfo(CultureInfo culture)
    {
        if (GetLanguageFromExtension(culture.Name) is { } language) return language;
        if (culture.Name.EndsWith("NO", StringComparison.Ordinal)) return LegacyLanguage.Norwegian;
        log.Info($"Unknown Culture : {culture.Name}");
        return null;
    }

    public bool IsPresent(LegacyLanguage language) => dictionaries.ContainsKey(language);

    public IReadOnlyDictionary<string, string> GetDictionary(LegacyLanguage language) => dictionaries[language];

    /// <param name="key">Returned unchanged if the language has no text for it; that is logged once.</param>
    /// <param name="arguments">Replace "{0}", "{1}" and so on.</param>
    public string Get(string key, params object[] arguments) =>
        string.Format(CultureInfo.CurrentCulture, GetParametrisedWord(key), arguments);

    /// <summary>Returns the text with its placeholders.</summary>
    public string GetParametrisedWord(string key)
    {
        if (dictionaries[Preferences.CurrentLanguage].TryGetValue(key, out var text)) return text;
        if (unknownKeys.Add(key)) log.Info($"Localization : Key unknown : {key}");
        return key;
    }

    /// <summary>Unloads all languages and loads these.</summary>
    public void ForceLanguages(params IEnumerable<LegacyLanguage> languages)
    {
        dictionaries.Clear();
        foreach (var language in languages) LoadDictionary(language);
    }

    /// <param name="language">Must not be loaded already.</param>
    /// <param name="isLatin">Whether the language uses the Latin alphabet.</param>
    public void LoadDictionary(LegacyLanguage language, bool isLatin = true)
    {
        dictionaries.Add(language, TextFileParser.Parse(resources.Read($"texts/Trad_{GetExtension(language)}"), log));
        if (isLatin) latin.Add(language);
        else latin.Remove(language);
    }

    public bool IsLatinLanguage(LegacyLanguage language) => latin.Contains(language);

    /// <summary>Adds the texts of a file to a language. Existing keys are kept and logged.</summary>
    /// <param name="language">The language to extend. Load it first, or the call throws.</param>
    /// <param name="path">Path below assets/, without extension.</param>
    public void AddToDictionary(LegacyLanguage language, string path) =>
        AddToDictionary(language, TextFileParser.Parse(resources.Read(path), log));

    /// <summary>Adds texts to a language. Existing keys are kept and logged.</summary>
    public void AddToDictionary(LegacyLanguage language, IEnumerable<KeyValuePair<string, string>> texts)
    {
        foreach (var (key, text) in texts)
        {
            if (!dictionaries[language].TryAdd(key, text)) log.Info($"Key : ({key}) already exist in Language ({language}) Dictionary");
        }
    }

    /// <summary>Lists missing keys by comparing each language with the first one, in both directions.</summary>
    public IEnumerable<string> CheckDictionaries() => dictionaries.Values.Skip(1).SelectMany(other =>
        Compare(dictionaries.GetAt(0).Value, other).Concat(Compare(other, dictionaries.GetAt(0).Value)));

    private static IEnumerable<string> Compare(OrderedDictionary<string, string> first, OrderedDictionary<string, string> second) =>
        first.Keys.Where(key => !second.ContainsKey(key))
            .Select(key => $"Dictionary {second.GetValueOrDefault("LanguageName", "Unknown Dico")} missing key {key}");
}
