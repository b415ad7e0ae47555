using System.Globalization;

namespace Pawnhollow.Family;

/// <summary>Converts a device language to the code that the publisher's services use.</summary>
public static class SystemLanguage
{
    private const string Traditional = "zh-Hant";

    /// <summary>Returns the code of a language, or that of English if the services don't support it.</summary>
    public static string CodeOf(CultureInfo language) => language.TwoLetterISOLanguageName switch
    {
        "no" or "nn" => "nb",
        "pt" => "pt-BR",
        "zh" => language.Name == Traditional || language.Parent.Name == Traditional ? "zh-TW" : "zh-CN",
        "da" or "nl" or "fr" or "de" or "id" or "it" or "ja" or "ko" or "nb" or "pl" or "es" or "sv" or "tr" or "uk" => language.TwoLetterISOLanguageName,
        _ => "en",
    };
}
