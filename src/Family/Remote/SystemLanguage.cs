using System.Globalization;

namespace Pawnhollow.Family;

/// <summary>The language of a device by the code under which the services of the family know it.</summary>
public static class SystemLanguage
{
    private const string Traditional = "zh-Hant";

    /// <summary>One that they don't know counts as English.</summary>
    public static string CodeOf(CultureInfo language) => language.TwoLetterISOLanguageName switch
    {
        "no" or "nn" => "nb",
        "pt" => "pt-BR",
        "zh" => language.Name == Traditional || language.Parent.Name == Traditional ? "zh-TW" : "zh-CN",
        "da" or "nl" or "fr" or "de" or "id" or "it" or "ja" or "ko" or "nb" or "pl" or "es" or "sv" or "tr" or "uk" => language.TwoLetterISOLanguageName,
        _ => "en",
    };
}
