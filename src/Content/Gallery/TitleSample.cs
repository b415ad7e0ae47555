using System.Numerics;
using Pawnhollow.Engine;
using SkiaSharp;

namespace Pawnhollow.Content;

/// <summary>The controls of the first screen, to be held beside its drawing.</summary>
/// <param name="ground">A picture to lie behind them.</param>
public sealed class TitleSample(string? ground = null) : SceneTemplate
{
    public override void Build(Scene scene)
    {
        scene.Game.Display.Background = new SKColor(0xb7, 0xd0, 0x7a);
        if (ground is not null) scene.Add(new Canvas("Ground", -1) { new Image(ground) });
        scene.Add(new Canvas("Title")
        {
            new Image("interface/name", "name").At(Anchor.Top, 2, -26),
            new Row(10)
            {
                new Column(6) { new Button(icon: "parents"), new Tag("Parents") },
                new Column(6) { new Button(icon: "language"), new Tag("English") },
            }.At(Anchor.TopLeft, 27, 27),
            new Toggle(icon: "sound", isOn: true).At(Anchor.TopRight, 28, 27),
            new Flower().At(Anchor.Middle, 0, -56),
            new Label("1.0.0", 22) { FontName = "HollowRound-Medium", Colour = new SKColor(0x3a, 0x5a, 0x3c) }.At(Anchor.BottomRight, 30, 20),
        });
    }
}
