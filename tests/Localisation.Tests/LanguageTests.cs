using Pawnhollow.Localisation;

namespace Pawnhollow.Tests;

/// <summary>Labels and other objects with localisation keys follow the selected language.</summary>
public sealed class LanguageTests : IDisposable
{
    private readonly TestLanguages languages = new(
        "Title.Play=Play\nTitle.Hello=Hello {0}\nOnly.English=Nearly\nTitle.Odd=Odd {1}",
        "Title.Play=Jouer\nTitle.Hello=Bonjour {0}");

    private TestGame Game => languages.Game;

    [Fact]
    public void Texts_change_at_once_with_language()
    {
        var play = new Label().Localized("Title.Play");
        var missing = new Label().Localized("Title.NotThere");
        var hello = new Label().Localized("Title.Hello", "Ada");
        var english = new Label().Localized("Only.English");
        var asleep = new Label().Localized("Title.Play");
        asleep.GameObject.Active = false;
        var sign = new WorldText();
        Game.Add(new Canvas("Title") { play, missing, hello, english, asleep }.GameObject);
        Game.Add(new GameObject("Sign", sign, new Localizer("Title.Play")));
        Assert.Equal(["Play", "Title.NotThere", "Hello Ada", "Nearly", "Play", ""], Texts());

        languages.SetLanguage("fr");
        Assert.Equal(["Jouer", "Title.NotThere", "Bonjour Ada", "Nearly", "Jouer", ""], Texts());
        Game.RunOnMainThread(() => hello.Localized("Title.Hello", "Bo"));
        Game.RunOnMainThread(() => asleep.GameObject.Active = true);
        Assert.Equal(["Jouer", "Title.NotThere", "Bonjour Bo", "Nearly", "Jouer", "Jouer"], Texts());

        languages.SetLanguage("en");
        Assert.Equal(["Play", "Title.NotThere", "Hello Bo", "Nearly", "Play", "Play"], Texts());
        Assert.Contains("Title.NotThere", Assert.Single(Game.Failures));

        string[] Texts() => [play.Text, missing.Text, hello.Text, english.Text, sign.Text, asleep.Text];
    }

    [Fact]
    public void Invalid_localized_member_does_not_affect_others()
    {
        var sprite = new Sprite(Game.Game.Content.Get<Picture>("items/coin"));
        var words = new WorldText();
        var localizer = new Localizer { { "Smell", "Title.Play" }, { "Picture", "Coin" }, { "Text", "Title.Odd" } };
        Game.Add(new GameObject("Card", sprite, words, localizer));
        languages.SetLanguage("fr");
        Assert.Equal("items/coin", sprite.Picture?.Name);
        Assert.Equal("Odd {1}", words.Text);
        Assert.Contains(Game.Failures, line => line.Contains("Smell"));
        Assert.Contains(Game.Failures, line => line.Contains("Picture \"Coin\""));
    }

    [Fact]
    public void Localizer_field_can_be_added_while_inactive_and_removed()
    {
        var (first, second) = (new WorldText(), new WorldText());
        var localizer = new Localizer { { "Text", "Title.Play" } };
        var card = new GameObject("Card", first, second, localizer);
        Game.Add(card);
        Game.RunOnMainThread(() => card.Active = false);
        Game.RunOnMainThread(() => localizer.AddField(second, "Text", "Only.English"));
        Game.RunOnMainThread(() => card.Active = true);
        Assert.Equal(("Play", "Nearly"), (first.Text, second.Text));
        Game.RunOnMainThread(() => localizer.RemoveField(first, "Text"));
        languages.SetLanguage("fr");
        Assert.Equal(("Play", "Nearly"), (first.Text, second.Text));
        Game.ExpectNoFailures();
    }

    [Fact]
    public void Nested_ILocalizable_objects_are_localized()
    {
        var menu = new Menu { Lines = [new Line("Title.Play"), new Line("Only.English")] };
        Game.RunOnMainThread(() => Game.Game.Services.Get<LocalizerManager>().Register(menu));
        Assert.Equal("Play, Nearly", menu.ToString());
        languages.SetLanguage("fr");
        Assert.Equal("Jouer, Nearly", menu.ToString());
        Game.ExpectNoFailures();
    }

    public void Dispose() => languages.Dispose();

    private sealed class Menu : ILocalizable
    {
        public Line[] Lines { get; set; } = [];

        public IEnumerable<LocalizedField> LocalizedFields { get; } = [new("Lines")];

        public override string ToString() => string.Join(", ", Lines.Select(line => line.Text));
    }

    private sealed class Line(string key) : ILocalizable
    {
        public string Text { get; set; } = "";

        public IEnumerable<LocalizedField> LocalizedFields { get; } = [new("Text", key)];
    }
}
