namespace Pawnhollow.Localisation;

/// <summary>The game speaks the language of the child who plays, and a language chosen in the game becomes that of the child.</summary>
public sealed class ProfileLocaleManager(IProfileLanguage profile, Lazy<LocaleManager> localeManager)
    : ILocaleHandler, IStarted, IDisposable
{
    private bool started;

    public void Started()
    {
        started = true;
        RefreshProfileLocale();
        profile.Changed += RefreshProfileLocale;
    }

    public void Dispose() => profile.Changed -= RefreshProfileLocale;

    public void OnLocaleSet(Glocale locale, Glocale localeUI)
    {
        // Before the start the game speaks the language of the device, which says nothing about the child.
        if (!started || !profile.HasProfile || profile.CultureName == localeUI.CultureName) return;
        profile.CultureName = localeUI.CultureName;
        profile.Synchronize();
    }

    private void RefreshProfileLocale()
    {
        if (!profile.HasProfile) return;
        if (localeManager.Value.GetLocale(profile.CultureName) is { } own) localeManager.Value.SetLocaleUI(own);
        else profile.CultureName = localeManager.Value.CurrentLocaleUI.CultureName;
    }
}
