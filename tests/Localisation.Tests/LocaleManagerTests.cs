using System.Globalization;
using Pawnhollow.Localisation;

namespace Pawnhollow.Tests;

public sealed class LocaleManagerTests
{
    private static readonly Glocale English = new("en");
    private static readonly Glocale French = new("fr") { DisplayName = "Français" };
    private static readonly Glocale German = new("de");

    private readonly List<string> heard = [];
    private readonly LocaleManager manager = new(
        new LocaleSettings { Locales = [English, French], DefaultLocale = English, DefaultLocaleUI = English }, [], new Log());

    [Fact]
    public void Locale_handlers_are_notified_by_priority()
    {
        foreach (var (name, priority) in new[] { ("A", 0), ("B", -10), ("C", 0), ("D", 5) })
            manager.RegisterLocaleHandler(new Handler(name, priority, heard));
        Assert.Equal(["A en en", "B en en", "C en en", "D en en"], heard);
        heard.Clear();
        manager.SetLocaleUI("fr");
        manager.SetLocaleUI(French);
        manager.SetDefaultLocale(French);
        // Handler C throws an exception, and B is notified all the same.
        Assert.Equal(["D en fr", "A en fr", "C en fr", "B en fr"], heard);
        Assert.Equal((English, French, French, English),
            (manager.CurrentLocale, manager.CurrentLocaleUI, manager.DefaultLocale, manager.DefaultLocaleUI));
    }

    [Fact]
    public void Invalid_locale_change_is_rejected_with_reason()
    {
        var handler = new Handler("A", 0, heard);
        manager.RegisterLocaleHandler(handler);
        manager.SetLocaleUI("fr");
        Refuses("The given locale (de) is not available in the current settings", () => manager.SetLocaleUI("de"));
        Refuses("The given locale (de) is not available in the current settings", () => manager.SetLocaleUI(German));
        Refuses("The given locale en was already added", () => manager.RegisterLocale(English));
        Refuses("The given locale de cannot be removed: not found", () => manager.UnregisterLocale(German));
        Refuses("The given locale en is the current locale, it cannot be removed", () => manager.UnregisterLocale(English));
        Refuses("The given locale fr is the current UI locale, it cannot be removed", () => manager.UnregisterLocale(French));
        Refuses("Locale Handler 'A' is already registered", () => manager.RegisterLocaleHandler(handler));
        Refuses("Invalid locale settings: default locale UI must be defined",
            () => manager.SetLocaleSettings(new LocaleSettings { DefaultLocale = English }));
        Assert.Equal([English, French], manager.AvailableLocales);
        manager.SetLocaleUI("en");
        manager.UnregisterLocale(French);
        Assert.False(manager.IsAvailable("fr"));

        static void Refuses(string reason, Action act) => Assert.Equal(reason, Assert.ThrowsAny<ArgumentException>(act).Message);
    }

    [Theory]
    [InlineData("fr-CA", "en fr", "fr")]
    [InlineData("nn-NO", "en nb fr", "nb")]
    [InlineData("en-US", "fr en-GB en-US", "en-GB")]
    [InlineData("de-DE", "fr en", "en")]
    [InlineData("fi-FI", "fr en", null)]
    public void Game_starts_in_language_of_device(string device, string spoken, string? expected)
    {
        var settings = new LocaleSettings { Locales = [.. spoken.Split(' ').Select(name => new Glocale(name))], DefaultLocaleUI = German };
        new DefaultLocaleAutoDetectorInstaller(settings, CultureInfo.GetCultureInfo(device)).Install(new Container());
        // If the game has none of the device's languages, the default of the settings applies.
        Assert.Equal(expected ?? "de", settings.DefaultLocaleUI.CultureName);
    }

    [Fact]
    public void Game_language_follows_language_of_profile()
    {
        var child = new Child { CultureName = "fr" };
        var follower = new ProfileLocaleManager(child, new Lazy<LocaleManager>(manager));
        manager.RegisterLocaleHandler(follower);
        Assert.Equal("fr", child.CultureName);
        follower.Start();
        Assert.Equal((French, 0), (manager.CurrentLocaleUI, child.Synchronized));
        manager.SetLocaleUI("en");
        Assert.Equal(("en", 1), (child.CultureName, child.Synchronized));
        // A profile keeps its language if that is empty, or known only to a newer version of the game.
        foreach (var (chosen, spoken) in new[] { ("fr-CA", "fr"), ("de", "en"), ("fr", "fr"), ("", "en") })
        {
            child.Choose(chosen);
            Assert.Equal((chosen, spoken, 1), (child.CultureName, manager.CurrentLocaleUI.CultureName, child.Synchronized));
        }
    }

    private sealed class Handler(string name, int priority, List<string> heard) : ILocaleHandler
    {
        public int Priority => priority;

        public void OnLocaleSet(Glocale locale, Glocale localeUI)
        {
            heard.Add($"{name} {locale} {localeUI}");
            if (name == "C") throw new InvalidOperationException("C never listens.");
        }

        public override string ToString() => name;
    }

    private sealed class Child : IProfileLanguage
    {
        public event Action? Changed;

        public bool HasProfile => true;

        public string CultureName { get; set; } = "";

        public int Synchronized { get; private set; }

        public void Synchronize() => Synchronized++;

        public void Choose(string cultureName)
        {
            CultureName = cultureName;
            Changed?.Invoke();
        }
    }
}
