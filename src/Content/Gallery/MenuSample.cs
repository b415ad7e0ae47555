using Pawnhollow.Engine;
using SkiaSharp;

namespace Pawnhollow.Content;

/// <summary>The menu over a resting game, to be held beside its drawing and to be tried.</summary>
/// <param name="ground">A picture to lie behind it.</param>
public sealed class MenuSample(string? ground = null) : SceneTemplate
{
    public override void Build(Scene scene)
    {
        scene.Game.Display.Background = new SKColor(0xb7, 0xd0, 0x7a);
        if (ground is not null) scene.Add(new Canvas("Ground", -1) { new Image(ground) });
        scene.Add(new Canvas("Play") { new SampleMenu() });
    }
}
