using System.Globalization;

namespace Pawnhollow.Shelf;

/// <summary>Language and volume settings for the game's older texts. Nothing is saved: each start begins in French.</summary>
/// <param name="isPresent">Returns whether the texts of a language are loaded.</param>
/// <param name="build">Tells whether this is a development build.</param>
public sealed class LegacyPreferences(Func<LegacyLanguage, bool> isPresent, BuildEnv? build = null)
{
    public const float MusicDefaultVolume = 0.4f;

    public float MusicVolume { get; set; } = MusicDefaultVolume;

    public float SoundEffectVolume { get; set; }

    /// <summary>Whether this is a release build. False if the build is unknown.</summary>
    public bool IsProduction => build is { IsDevelopment: false };

    public LegacyLanguage CurrentLanguage { get; private set; } = LegacyLanguage.French;

    public LegacySubLanguage CurrentSubLanguage { get; private set; }

    /// <summary>Raised when the language or variant changes. Not raised when one is set by name, except for the fallback to English.</summary>
    public event Action? LanguageChanged;

    public void SetCurrentLanguage(LegacyLanguage language, LegacySubLanguage subLanguage = LegacySubLanguage.None)
    {
        if ((language, subLanguage) == (CurrentLanguage, CurrentSubLanguage)) return;
        (CurrentLanguage, CurrentSubLanguage) = (language, subLanguage);
        LanguageChanged.Raise();
    }

    public void NextLanguage() =>
        SetCurrentLanguage((LegacyLanguage)(((int)CurrentLanguage + 1) % Enum.GetValues<LegacyLanguage>().Length));

    /// <summary>Sets the language by name, or English if its texts are not loaded. "None" selects the language of the device.</summary>
    public void SetCurrentLanguage(string name)
    {
        if (name == "None") name = CultureInfo.CurrentUICulture.EnglishName.Split(' ')[0];
        if (Enum.IsDefined(typeof(LegacyLanguage), name) && Enum.Parse<LegacyLanguage>(name) is var language && isPresent(language))
            CurrentLanguage = language;
        else SetCurrentLanguage(LegacyLanguage.English);
    }

    /// <summary>Sets the variant by name, or none if the name is unknown.</summary>
    public void SetCurrentSubLanguage(string name) =>
        CurrentSubLanguage = Enum.IsDefined(typeof(LegacySubLanguage), name) ? Enum.Parse<LegacySubLanguage>(name) : LegacySubLanguage.None;
}
