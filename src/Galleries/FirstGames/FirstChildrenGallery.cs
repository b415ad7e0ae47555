using SkiaSharp;

namespace Pawnhollow.Galleries;

/// <summary>Profile cards of the legacy games, with controls to test their save slots.</summary>
public sealed class FirstChildrenGallery : SceneTemplate
{
    public override void Install(Container services) => FirstGames.Install(services);

    public override void Build(Scene scene)
    {
        scene.Game.Display.Background = new SKColor(0xc9, 0xe3, 0xee);
        scene.Add(new GameObject("Camera", new Camera()));
        scene.Add(new Canvas("Children") { new FirstChildrenDesk().Fill() });
    }
}
