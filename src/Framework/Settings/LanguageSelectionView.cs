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
        // A chosen language that the game no longer has counts as none.
        var (current, device) = (locales.GetNearestLocale(chosen), locales.DefaultLocaleUI);
        var own = new Label($"{device.DisplayName} ({texts.Get("language-of-computer")})");
        Show([
            new SettingsRow(device.Flag!, own, "device", () => choose("")).Chosen(current is null),
            .. locales.AvailableLocales.OrderBy(one => one.CultureName, StringComparer.Ordinal).Select(one =>
                new SettingsRow(one.Flag!, new Label(one.DisplayName), one.CultureName, () => choose(one.CultureName)).Chosen(one == current)),
        ]);
    }
}
