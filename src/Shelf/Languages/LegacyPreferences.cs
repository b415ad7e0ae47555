using System.Globalization;

namespace Pawnhollow.Shelf;

/// <summary>The language of the game's older texts, and how loud it was. Nothing of it is stored: it starts in French each time.</summary>
/// <param name="isPresent">Whether the texts of a language have been loaded.</param>
/// <param name="build">Knows for whom this game was built.</param>
public sealed class LegacyPreferences(Func<LegacyLanguage, bool> isPresent, BuildEnv? build = null)
{
    public const float MusicDefaultVolume = 0.4f;

    public float MusicVolume { get; set; } = MusicDefaultVolume;

    public float SoundEffectVolume { get; set; }

    /// <summary>Whether this is a game for children, and not one for those who make it.</summary>
    public bool IsProduction => build is { IsDevelopment: false };

    public LegacyLanguage CurrentLanguage { get; private set; } = LegacyLanguage.French;

    public LegacySubLanguage CurrentSubLanguage { get; private set; }

    /// <summary>Another language or variant was set. Not raised for one that is set by its name.</summary>
    public event Action? LanguageChanged;

    public void SetCurrentLanguage(LegacyLanguage language, LegacySubLanguage subLanguage = LegacySubLanguage.None)
    {
        if ((language, subLanguage) == (CurrentLanguage, CurrentSubLanguage)) return;
        (CurrentLanguage, CurrentSubLanguage) = (language, subLanguage);
        LanguageChanged.Raise();
    }

    public void NextLanguage() =>
        SetCurrentLanguage((LegacyLanguage)(((int)CurrentLanguage + 1) % Enum.GetValues<LegacyLanguage>().Length));

    /// <summary>The language of that name, if its texts are there, else English; "None" stands for that of the device.</summary>
    public void SetCurrentLanguage(string name)
    {
        if (name == "None") name = CultureInfo.CurrentUICulture.EnglishName.Split(' ')[0];
        if (Enum.IsDefined(typeof(LegacyLanguage), name) && Enum.Parse<LegacyLanguage>(name) is var language && isPresent(language))
            CurrentLanguage = language;
        else SetCurrentLanguage(LegacyLanguage.English);
    }

    /// <summary>The variant of that name, or none.</summary>
    public void SetCurrentSubLanguage(string name) =>
        CurrentSubLanguage = Enum.IsDefined(typeof(LegacySubLanguage), name) ? Enum.Parse<LegacySubLanguage>(name) : LegacySubLanguage.None;
}
