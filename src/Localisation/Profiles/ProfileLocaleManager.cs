namespace Pawnhollow.Localisation;

/// <summary>
/// Applies the language of the active profile, and saves a language chosen in the game in that profile. Without a choice, uses the language
/// of the device and does not save it.
/// </summary>
public sealed class ProfileLocaleManager(IProfileLanguage profile, Lazy<LocaleManager> localeManager)
    : ILocaleHandler, IStartable, IDisposable
{
    private bool savesChanges;

    public void Start()
    {
        RefreshProfileLocale();
        profile.Changed += RefreshProfileLocale;
    }

    public void Dispose() => profile.Changed -= RefreshProfileLocale;

    public void OnLocaleSet(Glocale locale, Glocale localeUI)
    {
        if (!savesChanges || !profile.HasProfile || profile.CultureName == localeUI.CultureName) return;
        profile.CultureName = localeUI.CultureName;
        profile.Synchronize();
    }

    private void RefreshProfileLocale()
    {
        if (!profile.HasProfile) return;
        savesChanges = false;
        var locales = localeManager.Value;
        locales.SetLocaleUI(locales.GetNearestLocale(profile.CultureName) ?? locales.DefaultLocaleUI);
        savesChanges = true;
    }
}
