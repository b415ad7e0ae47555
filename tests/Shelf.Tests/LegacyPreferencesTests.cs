namespace Pawnhollow.Tests;

public sealed class LegacyPreferencesTests
{
    [Fact]
    public void LegacyPreferences_falls_back_to_available_language()
    {
        var changes = 0;
        var preferences = new LegacyPreferences(language => language is LegacyLanguage.Spanish or LegacyLanguage.English);
        preferences.LanguageChanged += () => changes++;
        preferences.SetCurrentLanguage(LegacyLanguage.French);
        Assert.Equal(0, changes);
        preferences.SetCurrentLanguage(LegacyLanguage.NorwegianNynorsk, LegacySubLanguage.Belgium);
        preferences.SetCurrentLanguage("Spanish");
        Assert.Equal((LegacyLanguage.Spanish, LegacySubLanguage.Belgium, 1),
            (preferences.CurrentLanguage, preferences.CurrentSubLanguage, changes));
        preferences.SetCurrentLanguage("German");
        Assert.Equal((LegacyLanguage.English, LegacySubLanguage.None, 2),
            (preferences.CurrentLanguage, preferences.CurrentSubLanguage, changes));
        preferences.SetCurrentSubLanguage("Riksmal");
        preferences.SetCurrentLanguage(LegacyLanguage.NorwegianNynorsk);
        preferences.NextLanguage();
        Assert.Equal((LegacyLanguage.English, LegacySubLanguage.None), (preferences.CurrentLanguage, preferences.CurrentSubLanguage));
    }
}
