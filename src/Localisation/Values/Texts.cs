namespace Pawnhollow.Localisation;

/// <summary>
/// The texts of the game in the language that is spoken now. An unknown key stands for itself, and is named once in
/// the log.
/// </summary>
public sealed class Texts(LocalizationManager localizationManager, Log log)
{
    private readonly HashSet<string> missed = [];

    /// <summary>Null when no locale has it.</summary>
    public string? Find(string key) => localizationManager.LocaleUI is { } locale ? Find(key, locale) : null;

    /// <param name="key">Such as "BattleArena.Player1".</param>
    /// <param name="arguments">Take the places of "{0}", "{1}" and so on.</param>
    public string Get(string key, params object[] arguments) =>
        localizationManager.LocaleUI is { } locale ? Get(key, locale, arguments) : key;

    internal string Get(string key, Glocale locale, object[] arguments)
    {
        if (Find(key, locale) is not { Length: > 0 } text)
        {
            if (missed.Add(key)) log.Error($"There is no text \"{key}\" in the language {string.Join(" or ", locale.Chain)}.");
            return key;
        }
        if (arguments.Length == 0) return text;
        try
        {
            return string.Format(locale.CultureInfo, text, arguments);
        }
        catch (FormatException exception)
        {
            if (missed.Add(key)) log.Error(exception, $"The text \"{key}\" in {locale}, which was given {arguments.Length} arguments");
            return text;
        }
    }

    private string? Find(string key, Glocale locale) =>
        localizationManager.ContainsKey(typeof(string), key, locale) ? localizationManager.Get<string>(key, locale) : null;
}
