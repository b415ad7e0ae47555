namespace Pawnhollow.Localisation;

/// <summary>Returns texts in the current language. For an unknown key it returns the key itself, and logs it once.</summary>
public sealed class Texts(LocalizationManager localizationManager, Log log)
{
    private readonly HashSet<string> missingKeys = [];

    /// <summary>Returns the text, or null if neither the UI locale nor its base locales have it.</summary>
    public string? Find(string key) => localizationManager.LocaleUI is { } locale ? Find(key, locale) : null;

    /// <param name="key">Text key, such as "BattleArena.Player1".</param>
    /// <param name="arguments">Values for the placeholders "{0}", "{1}" and so on.</param>
    public string Get(string key, params object[] arguments) =>
        localizationManager.LocaleUI is { } locale ? Get(key, locale, arguments) : key;

    internal string Get(string key, Glocale locale, object[] arguments)
    {
        if (Find(key, locale) is not { Length: > 0 } text)
        {
            if (missingKeys.Add(key)) log.Error($"There is no text \"{key}\" in the language {string.Join(" or ", locale.Chain)}.");
            return key;
        }
        if (arguments.Length == 0) return text;
        try
        {
            return string.Format(locale.CultureInfo, text, arguments);
        }
        catch (FormatException exception)
        {
            if (missingKeys.Add(key)) log.Error(exception, $"The placeholders of the text \"{key}\" in {locale} do not match its {arguments.Length} arguments");
            return text;
        }
    }

    private string? Find(string key, Glocale locale) =>
        localizationManager.ContainsKey(typeof(string), key, locale) ? localizationManager.Get<string>(key, locale) : null;
}
