using Pawnhollow.Localisation;

namespace Pawnhollow.Framework;

/// <summary>The languages of the game on a wooden board. The golden one is spoken now; another one that is touched is spoken at once.</summary>
public sealed class LanguageMenu : Sheet
{
    private readonly Grid languages = new(2, 18, "Spoken");

    [Inject] private readonly LocaleManager locales = null!;

    public LanguageMenu() : base("Languages") => Page.Add(
        new Image("panel", "Board") { Solid = true }.Sized(620, 346).At(Anchor.Middle).Holding(
            new Image("sprig").Sized(76, 40).At(Anchor.TopLeft, -22, -15),
            new Label(fontSize: 36) { Colour = InterfaceColours.Cream, SmallestSize = 24 }
                .Localized("Languages.Title").Sized(500, 50).At(Anchor.Top, 0, 46),
            languages.At(Anchor.Top, 0, 118),
            CreateCloseButton().At(Anchor.TopRight, -30, -30)));

    /// <summary>Whether it closes as soon as a language has been chosen.</summary>
    public bool ClosesAfterChoice { get; init; } = true;

    protected override void OnCreated()
    {
        base.OnCreated();
        Show();
    }

    private void Show()
    {
        languages.GameObject.ClearChildren();
        foreach (var locale in locales.AvailableLocales)
        {
            var name = locale.CultureName;
            var look = locale == locales.CurrentLocaleUI ? "answer-gold" : "answer-word";
            languages.Add(new Button(look, locale.Flag, locale.DisplayName, () => Speak(name), name).Sized(236, 78));
        }
    }

    private void Speak(string cultureName)
    {
        locales.SetLocaleUI(cultureName);
        if (ClosesAfterChoice) Close();
        else Show();
    }
}
