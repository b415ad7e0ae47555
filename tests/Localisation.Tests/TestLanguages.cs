using Pawnhollow.Localisation;

namespace Pawnhollow.Tests;

/// <summary>A game in English, and in French based on it, with texts given by the test.</summary>
internal sealed class TestLanguages : IDisposable
{
    public TestLanguages(string english, string french, LocaleManagementPolicy policy = LocaleManagementPolicy.AutoCascade)
    {
        English = Locale("en", null);
        French = Locale("fr", English);
        var settings = new LocaleSettings
        {
            Locales = [English, French],
            DefaultLocale = English,
            DefaultLocaleUI = English,
            LocaleManagementPolicy = policy,
        };
        Game = new TestGame(game =>
        {
            game.Content.Add("en", () => Bundle(game, "en", english));
            game.Content.Add("fr", () => Bundle(game, "fr", french));
            new LocalizationInstaller(settings).Install(game.Services);
        });
    }

    public Glocale English { get; }

    public Glocale French { get; }

    public TestGame Game { get; }

    public LocaleManager Manager => Game.Game.Services.Get<LocaleManager>();

    public LocalizationManager Values => Game.Game.Services.Get<LocalizationManager>();

    public void SetLanguage(string cultureName) => Game.RunOnMainThread(() => Manager.SetLocaleUI(cultureName));

    public void Dispose() => Game.Dispose();

    private static Glocale Locale(string name, Glocale? baseLocale) => new(name)
    {
        BaseLocale = baseLocale,
        LocalizationModules = [new LocalizationModule("Texts", new LocalizationBundleEntry(name, LocalizationBundleMode.Standard))],
    };

    private static ILocalizationBundle Bundle(Game game, string name, string lines)
    {
        var bundle = new LocalizationBundle<string>(name);
        foreach (var (key, text) in TextFileParser.Parse(lines, game.Log)) bundle.Add(key, text);
        return bundle;
    }
}
