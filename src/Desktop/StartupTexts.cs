using System.Globalization;

namespace Pawnhollow.Desktop;

/// <summary>Texts in the language of the system, for messages before or after the game runs.</summary>
internal static class StartupTexts
{
    /// <summary>Returns the text for a key, or the key itself if the text files are missing.</summary>
    public static string Get(string key, params object[] arguments)
    {
        var language = CultureInfo.CurrentUICulture.TwoLetterISOLanguageName;
        var text = Find(key, language is "no" or "nn" ? "nb" : language) ?? Find(key, "en") ?? key;
        return string.Format(CultureInfo.CurrentCulture, text, arguments);
    }

    private static string? Find(string key, string language)
    {
        try
        {
            var lines = File.ReadLines(Path.Combine(AppContext.BaseDirectory, "assets", "texts", language + ".txt"));
            return lines.FirstOrDefault(line => line.StartsWith(key + "=", StringComparison.Ordinal))?[(key.Length + 1)..];
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            return null;
        }
    }
}
