using Pawnhollow.Engine;
using SkiaSharp;

namespace Pawnhollow.Content;

/// <summary>The menu over a resting game, to be held beside its drawing.</summary>
/// <param name="ground">A picture to lie behind it.</param>
public sealed class MenuSample(string? ground = null) : SceneTemplate
{
    public override void Build(Scene scene)
    {
        scene.Game.Display.Background = new SKColor(0xb7, 0xd0, 0x7a);
        if (ground is not null) scene.Add(new Canvas("Ground", -1) { new Image(ground) });
        scene.Add(new Canvas("Menu")
        {
            new Cover(),
            new Button(icon: "menu").At(Anchor.TopRight, 28, 27),
            new Image("panel", "Board") { Solid = true }.Sized(540, 424).At(Anchor.Middle, 0, -8).Holding(
                new Image("sprig").Sized(76, 40).At(Anchor.TopLeft, -22, -15),
                new Image("sprig").Sized(76, 40).At(Anchor.TopRight, -22, -15),
                new Flower(ring: 168).At(Anchor.Top, 0, 54),
                new Button(icon: "leave").Sized(84, 88).At(Anchor.BottomLeft, 42, 41),
                new Button(icon: "home").Sized(84, 88).At(Anchor.BottomLeft, 150, 41),
                new Toggle(icon: "sound", isOn: true).Sized(84, 88).At(Anchor.BottomRight, 150, 41),
                new Toggle(icon: "music", isOn: true).Sized(84, 88).At(Anchor.BottomRight, 42, 41)),
        });
    }
}
