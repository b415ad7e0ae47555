using Pawnhollow.Localisation;

namespace Pawnhollow.Framework;

/// <summary>
/// Lets a menu choose the language of the game. A button opens and closes it, and shows which language is spoken now. Where
/// there is only one, that button stays away.
/// </summary>
public sealed class LocaleSelectionMenuController(LocaleSelectionMenu menu, Button? launcher = null) : Component, ILocaleHandler
{
    [Inject] private readonly LocaleManager localeManager = null!;

    public void OnLocaleSet(Glocale locale, Glocale localeUI)
    {
        menu.Mark(localeUI.CultureName);
        if (launcher is not null) (launcher.Text, launcher.Icon) = (localeUI.DisplayName, localeUI.Flag);
    }

    protected override void Created()
    {
        foreach (var locale in localeManager.AvailableLocales)
        {
            if (!menu.ContainsLocaleSelectionButton(locale.CultureName))
                menu.AddLocaleSelectionButton(locale.CultureName, locale.DisplayName, locale.Flag);
        }
        menu.LocaleSelected += localeManager.SetLocaleUI;
        if (launcher is null) return;
        launcher.Clicked += () => menu.SetVisible(!menu.Visible);
        launcher.Thing.Active = localeManager.AvailableLocales.Count > 1;
    }

    protected override void SwitchedOn() => localeManager.RegisterLocaleHandler(this);

    protected override void SwitchedOff() => localeManager.UnregisterLocaleHandler(this);
}
