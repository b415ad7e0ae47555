using Pawnhollow.Localisation;

namespace Pawnhollow.Framework;

/// <summary>A menu with all languages of the game. The current one is golden, and a click on another one switches to it at once.</summary>
public sealed class LanguageMenu : Sheet
{
    private const int Columns = 2;
    private const float Gap = 18;
    private const float ButtonHeight = 78;

    /// <summary>Height of the board without its buttons.</summary>
    private const float FrameHeight = 172;

    private readonly Grid languages = new(Columns, Gap, "Spoken");
    private readonly Image board = new("panel", "Board") { Solid = true };
    private readonly Label title = new(fontSize: 36) { Colour = InterfaceColours.Cream, SmallestSize = 24 };

    [Inject] private readonly LocaleManager locales = null!;

    public LanguageMenu() : base("Languages") => Page.Add(
        board.At(Anchor.Middle).Holding(
            new Image("sprig").Sized(76, 40).At(Anchor.TopLeft, -22, -15),
            title.Localized(Title).Sized(500, 50).At(Anchor.Top, 0, 46),
            languages.At(Anchor.Top, 0, 118),
            CreateCloseButton().At(Anchor.TopRight, -30, -30)));

    /// <summary>Key of the text above the languages.</summary>
    public string Title
    {
        get;
        init
        {
            field = value;
            title.Localized(value);
        }
    } = "Languages.Title";

    /// <summary>Whether choosing a language closes the menu.</summary>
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
            var isCurrent = locale == locales.CurrentLocaleUI;
            languages.Add(new Button(isCurrent ? "answer-gold" : "answer-word", locale.Flag, locale.DisplayName, () => SetLanguage(name), name)
            {
                IsPrimary = isCurrent,
            }.Sized(236, ButtonHeight));
        }
        var rows = (locales.AvailableLocales.Count + Columns - 1) / Columns;
        board.Sized(620, FrameHeight + rows * (ButtonHeight + Gap) - Gap);
    }

    private void SetLanguage(string cultureName)
    {
        locales.SetLocaleUI(cultureName);
        if (ClosesAfterChoice) Close();
        else Show();
    }
}
