namespace Pawnhollow.Localisation;

/// <summary>
/// The game speaks the language of the child who plays, and a language chosen in the game becomes that of the child. As long as nobody
/// has chosen, it speaks that of the device, which says nothing about the child.
/// </summary>
public sealed class ProfileLocaleManager(IProfileLanguage profile, Lazy<LocaleManager> localeManager)
    : ILocaleHandler, IStartable, IDisposable
{
    private bool isListening;

    public void Start()
    {
        RefreshProfileLocale();
        profile.Changed += RefreshProfileLocale;
    }

    public void Dispose() => profile.Changed -= RefreshProfileLocale;

    public void OnLocaleSet(Glocale locale, Glocale localeUI)
    {
        if (!isListening || !profile.HasProfile || profile.CultureName == localeUI.CultureName) return;
        profile.CultureName = localeUI.CultureName;
        profile.Synchronize();
    }

    private void RefreshProfileLocale()
    {
        if (!profile.HasProfile) return;
        isListening = false;
        var locales = localeManager.Value;
        locales.SetLocaleUI(locales.GetNearestLocale(profile.CultureName) ?? locales.DefaultLocaleUI);
        isListening = true;
    }
}
