using System.Globalization;

namespace Pawnhollow.Desktop;

/// <summary>Texts of the game, in the language of the system, for the moments in which no game can say them.</summary>
internal static class StartupTexts
{
    /// <summary>A text of that key, or the key itself when even the files are missing.</summary>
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
