using Pawnhollow.Localisation;

namespace Pawnhollow.Framework;

/// <summary>
/// Shows on its button which language is spoken now, and opens the menu with all of them. Where there is only one, the button stays away.
/// </summary>
public sealed class LanguageButton : Component, ILocaleHandler
{
    [Self] private readonly Button button = null!;
    [Inject] private readonly LocaleManager locales = null!;
    [Inject] private readonly Screens screens = null!;

    /// <summary>A round button with this sign.</summary>
    public static Button Make() => new Button("round-button", name: "language").With(new LanguageButton());

    public void OnLocaleSet(Glocale locale, Glocale localeUI) => button.Icon = localeUI.Flag;

    protected override void OnCreated()
    {
        button.Clicked += () => _ = screens.Show(new LanguageMenu());
        GameObject.Active = locales.AvailableLocales.Count > 1;
    }

    protected override void OnEnabled() => locales.RegisterLocaleHandler(this);

    protected override void OnDisabled() => locales.UnregisterLocaleHandler(this);
}
