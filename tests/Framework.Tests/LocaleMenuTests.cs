using Pawnhollow.Framework;
using Pawnhollow.Localisation;

namespace Pawnhollow.Tests;

public sealed class LocaleMenuTests
{
    [Theory]
    [InlineData("en fr en", "en, fr", true)]
    [InlineData("en en", "en", true)]
    [InlineData("en", "en", false)]
    public void EachLanguageHasOneButton(string spoken, string buttons, bool isLauncherSeen)
    {
        Glocale[] locales = [.. spoken.Split(' ').Select(name => new Glocale(name))];
        var settings = new LocaleSettings { Locales = locales, DefaultLocale = locales[0], DefaultLocaleUI = locales[0] };
        using var game = new TestGame(game => new LocalizationInstaller(settings, new LocalizationTextInstaller()).Install(game.Services));
        var (languages, launcher) = (new Column(), new Button("answer-word", name: "launcher"));
        var menu = new LocaleSelectionMenu(languages, () => new Button("answer-word"))
        {
            CloseOnLocaleSelection = false,
            InvisibleOnStart = true,
        };
        game.Add(new Canvas("Menu")
        {
            launcher.At(Anchor.TopRight), new Group { languages }.With(menu),
        }.With(new LocaleSelectionMenuController(menu, launcher)).Thing);
        game.Step();
        Assert.Equal(buttons, string.Join(", ", languages.Elements.Select(button => button.Thing.Name)));
        Assert.Equal((isLauncherSeen, "en"), (launcher.Thing.Active, launcher.Text));
        Assert.Throws<ArgumentException>(() => menu.AddLocaleSelectionButton("en", "English", null));
        Assert.Throws<ArgumentException>(() => menu.RemoveLocaleSelectionButton("de"));
        if (!menu.ContainsLocaleSelectionButton("fr")) return;
        game.Tap("launcher");
        game.Tap("fr");
        Assert.Equal((true, "fr"), (menu.Visible, launcher.Text));
        game.Tap("launcher");
        Assert.False(menu.Visible);
    }
}
