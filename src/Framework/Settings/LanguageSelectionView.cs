using Pawnhollow.Localisation;

namespace Pawnhollow.Framework;

/// <summary>All languages of the game, each in its own words. The first line is for those who want to hear what the device speaks, whatever that will be.</summary>
/// <param name="chosen">The name of the one that was chosen; empty for that of the device.</param>
/// <param name="choose">Gets the name of the one that was touched, or nothing for that of the device.</param>
public sealed class LanguageSelectionView(string chosen, Action<string> choose) : SettingsPage("Languages")
{
    [Inject] private readonly LocaleManager locales = null!;
    [Inject] private readonly Texts texts = null!;

    protected override void OnCreated()
    {
        base.OnCreated();
        // One that the game no longer speaks counts as none.
        var (spoken, device) = (locales.GetNearestLocale(chosen), locales.DefaultLocaleUI);
        var own = new Label($"{device.DisplayName} ({texts.Get("language-of-computer")})");
        Show([
            new SettingsRow(device.Flag!, own, "device", () => choose("")).Chosen(spoken is null),
            .. locales.AvailableLocales.OrderBy(one => one.CultureName, StringComparer.Ordinal).Select(one =>
                new SettingsRow(one.Flag!, new Label(one.DisplayName), one.CultureName, () => choose(one.CultureName)).Chosen(one == spoken)),
        ]);
    }
}
