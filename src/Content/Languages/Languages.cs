using Pawnhollow.Localisation;

namespace Pawnhollow.Content;

/// <summary>
/// The languages of the game, with their texts in assets/texts; missing texts fall back to English. A product with profiles must bind an
/// <see cref="IProfileLanguage"/> before it calls <see cref="Install"/>.
/// </summary>
public static class Languages
{
    private static readonly (string Culture, string Name)[] Spoken =
        [("en", "English"), ("fr", "Français"), ("fi", "Suomi"), ("nb", "Norsk")];

    public static void Install(Game game)
    {
        var settings = Settings();
        new DefaultLocaleAutoDetectorInstaller(settings, game.Settings.Language).Install(game.Services);
        new LocalizationInstaller(settings).Install(game.Services);
        if (game.Services.Has<IProfileLanguage>()) game.Services.Bind<ProfileLocaleManager>().AsAll();
    }

    private static LocaleSettings Settings()
    {
        var locales = Spoken.Select(one => new Glocale(one.Culture)
        {
            DisplayName = one.Name,
            Flag = "interface/flags#" + one.Culture,
            LocalizationModules = [new LocalizationModule("Texts", new LocalizationBundleEntry($"texts/{one.Culture}.txt"))],
        }).ToArray();
        foreach (var other in locales[1..]) other.BaseLocale = locales[0];
        return new LocaleSettings { Locales = locales, DefaultLocale = locales[0], DefaultLocaleUI = locales[0] };
    }
}
