using Pawnhollow.Engine;

namespace Pawnhollow.Content;

/// <summary>
/// Grows out of its button and closes by the flower, the button, Escape or a touch on the paper. The game rests meanwhile.
/// </summary>
public sealed class SampleMenu : Group
{
    private readonly Button button;
    private readonly Cover paper;
    private readonly Image board;

    public SampleMenu() : base("Menu")
    {
        Add(paper = new Cover(Toggle));
        Add(board = new Image("panel", "Board") { Solid = true }.Sized(540, 424).At(Anchor.Middle, 0, -8).Holding(
            new Image("sprig").Sized(76, 40).At(Anchor.TopLeft, -22, -15),
            new Image("sprig").Sized(76, 40).At(Anchor.TopRight, -22, -15),
            new Flower(Toggle, 168, name: "go on").At(Anchor.Top, 0, 54),
            new Button(icon: "leave").Sized(84, 88).At(Anchor.BottomLeft, 42, 41),
            new Button(icon: "home").Sized(84, 88).At(Anchor.BottomLeft, 150, 41),
            new Toggle(icon: "sound", isOn: true).Sized(84, 88).At(Anchor.BottomRight, 150, 41),
            new Toggle(icon: "music", isOn: true).Sized(84, 88).At(Anchor.BottomRight, 42, 41)).With(new KeyTaker(Key.Escape, Toggle)));
        Add(button = new Button(icon: "menu", clicked: Toggle).At(Anchor.TopRight, 28, 27));
        paper.Thing.Active = board.Thing.Active = false;
    }

    private void Toggle()
    {
        StopRoutines();
        _ = Run(board.Thing.Active ? Close : Open);
    }

    private async Task Open()
    {
        Game.Clock.Scale = 0;
        paper.Thing.Active = board.Thing.Active = button.StaysDown = true;
        paper.Opacity = 0;
        await All(paper.FadeTo(1).AsTask(), board.GrowFrom(button).AsTask());
    }

    private async Task Close()
    {
        button.StaysDown = false;
        await All(paper.FadeTo(0).AsTask(), board.ShrinkInto(button).AsTask());
        paper.Thing.Active = board.Thing.Active = false;
        Game.Clock.Scale = 1;
    }
}
