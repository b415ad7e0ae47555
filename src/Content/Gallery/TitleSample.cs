using Pawnhollow.Engine;
using SkiaSharp;

namespace Pawnhollow.Content;

/// <summary>The controls of the first screen, to be held beside its drawing.</summary>
/// <param name="ground">A picture to lie behind them.</param>
public sealed class TitleSample(string? ground = null) : SceneTemplate
{
    private static readonly SKColor Leaf = new(0x3a, 0x5a, 0x3c);

    public override void Build(Scene scene)
    {
        scene.Game.Display.Background = new SKColor(0xb7, 0xd0, 0x7a);
        if (ground is not null) scene.Add(new Canvas("Ground", -1) { new Image(ground) });
        scene.Add(new Canvas("Title")
        {
            new Image("interface/name", "name").For(name => name.Sized(764, 232).At(Anchor.Top, 2, -26),
                square: name => name.Sized(666, 202).At(Anchor.Top, 2, -22), upright: name => name.Sized(720, 219).At(Anchor.Top, 0, 150)),
            Captioned("parents", "Parents").At(Anchor.TopLeft, 27, 27),
            Captioned("language", "English").For(button => button.At(Anchor.TopLeft, 147, 27),
                square: button => button.At(Anchor.TopLeft, 28, 157), upright: button => button.At(Anchor.TopLeft, 147, 27)),
            new Toggle(icon: "sound", isOn: true).At(Anchor.TopRight, 28, 27),
            new Flower().For(play => play.Sized(184, 184).At(Anchor.Middle, 0, -56),
                upright: play => play.Sized(224, 224).At(Anchor.Middle, 0, -15)),
            new Label("1.0.0", 22) { FontName = "HollowRound-Medium", Colour = Leaf }.At(Anchor.BottomRight, 30, 20),
        });
    }

    private static Column Captioned(string icon, string words) => new(6) { new Button(icon: icon), new Tag(words) };
}
