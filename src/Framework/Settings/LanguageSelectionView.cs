using Pawnhollow.Localisation;

namespace Pawnhollow.Framework;

/// <summary>
/// A settings page with all languages of the game, each under its own name. The first row follows the language of the device, even if that
/// changes later.
/// </summary>
/// <param name="chosen">Culture name of the chosen language; empty for the language of the device.</param>
/// <param name="choose">Called with the culture name of the clicked language, or an empty text for the language of the device.</param>
public sealed class LanguageSelectionView(string chosen, Action<string> choose) : SettingsPage("Languages")
{
    [Inject] private readonly LocaleManager locales = null!;
    [Inject] private readonly Texts texts = null!;

    protected override void OnCreated()
    {
        base.OnCreated();
        // If the game no longer has the chosen language, the row of the device language is marked.
        var (current, device) = (locales.GetNearestLocale(chosen), locales.DefaultLocaleUI);
        var own = new Label($"{device.DisplayName} ({texts.Get("Languages.Computer")})");
        Show([
            new SettingsRow(device.Flag!, own, "device", () => choose("")).Chosen(current is null),
            .. locales.AvailableLocales.OrderBy(locale => locale.CultureName, StringComparer.Ordinal).Select(locale =>
                new SettingsRow(locale.Flag!, new Label(locale.DisplayName), locale.CultureName, () => choose(locale.CultureName)).Chosen(locale == current)),
        ]);
    }
}
