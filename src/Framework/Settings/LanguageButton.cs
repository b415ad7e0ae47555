using Pawnhollow.Localisation;

namespace Pawnhollow.Framework;

/// <summary>
/// Shows the flag of the current language on its button and opens the language menu on a click. The button is hidden if there is only one
/// language.
/// </summary>
public sealed class LanguageButton : Component, ILocaleHandler
{
    [Self] private readonly Button button = null!;
    [Inject] private readonly LocaleManager locales = null!;
    [Inject] private readonly Screens screens = null!;

    /// <summary>Whether the button also shows the name of the language. Only a wide button has room for it.</summary>
    public bool ShowsName { get; init; }

    /// <summary>Creates the menu that a click opens.</summary>
    public Func<LanguageMenu> Menu { get; init; } = () => new LanguageMenu();

    /// <summary>Creates a round button with this component.</summary>
    public static Button Create() => new Button("round-button", name: "language").With(new LanguageButton());

    public void OnLocaleSet(Glocale locale, Glocale localeUI)
    {
        button.Icon = localeUI.Flag;
        if (ShowsName) button.Text = localeUI.DisplayName;
    }

    protected override void OnCreated()
    {
        button.Clicked += () => _ = screens.Show(Menu());
        GameObject.Active = locales.AvailableLocales.Count > 1;
    }

    protected override void OnEnabled() => locales.RegisterLocaleHandler(this);

    protected override void OnDisabled() => locales.UnregisterLocaleHandler(this);
}
