namespace Pawnhollow.Shelf;

/// <summary>Reduces the font size of the label on its object in languages with longer texts.</summary>
public sealed class LanguageDependantFontSize : Component, ILocaleHandler
{
    [Self] private readonly Label label = null!;
    [Inject] private readonly LocaleManager locales = null!;

    public void OnLocaleSet(Glocale locale, Glocale localeUI) => label.FontSize = SizeFor(localeUI.CultureName);

    protected override void OnEnabled() => locales.RegisterLocaleHandler(this);

    protected override void OnDisabled() => locales.UnregisterLocaleHandler(this);

    private static float SizeFor(string language) => language switch
    {
        "en" or "da" or "sv" => 13,
        "de" or "uk" => 10,
        "es" or "pt-BR" => 9,
        "fr" or "nl" or "tr" => 8,
        _ => 12,
    };
}
