using Pawnhollow.Framework;
using Pawnhollow.Localisation;

namespace Pawnhollow.Content;

/// <summary>The languages of the game on a wooden board, behind a button with the flag of the one that is spoken now.</summary>
public sealed class LanguageMenu : Group
{
    /// <param name="place">Puts the button where the screen has room for it; otherwise it is in the upper right corner.</param>
    public LanguageMenu(Action<Button>? place = null) : base("Languages")
    {
        this.Fill();
        var languages = new Grid(2, 18, "Spoken");
        var menu = new LocaleSelectionMenu(languages, () => new Button("answer-word").Sized(236, 78)) { InvisibleOnStart = true };
        var launcher = new Button("answer-word", name: "language").At(Anchor.TopRight, 28, 28);
        place?.Invoke(launcher);
        Add(launcher);
        Add(new Group("Choice")
        {
            new Cover(() => menu.SetVisible(false)),
            new Image("panel", "Board") { Solid = true }.Sized(620, 346).At(Anchor.Middle).Holding(
                new Image("sprig").Sized(76, 40).At(Anchor.TopLeft, -22, -15),
                new Label(fontSize: 36) { Colour = InterfaceColours.Cream, SmallestSize = 24 }
                    .Says("Languages.Title").Sized(500, 50).At(Anchor.Top, 0, 46),
                languages.At(Anchor.Top, 0, 118),
                new Button(icon: "close", clicked: () => menu.SetVisible(false)).At(Anchor.TopRight, -30, -30))
                .With(new KeyTaker(Key.Escape, () => menu.SetVisible(false))),
        }.Fill().With(menu, new GroupViewAnimator { Duration = 0.2 }));
        Thing.Add(new LocaleSelectionMenuController(menu, launcher));
    }
}
