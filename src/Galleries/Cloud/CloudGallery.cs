using SkiaSharp;

namespace Pawnhollow.Galleries;

/// <summary>
/// Tests one profile on two devices: start the game twice with <c>--scene=CloudGallery</c>, once with <c>--data=a</c> and once with
/// <c>--data=b</c>, and sign in as the same parent in both windows.
/// </summary>
public sealed class CloudGallery : SceneTemplate
{
    public override void Build(Scene scene)
    {
        scene.Game.Display.Background = new SKColor(0xc9, 0xe3, 0xee);
        scene.Add(new GameObject("Camera", new Camera()));
        scene.Add(new Canvas("Cloud") { new CloudDesk().Fill() });
    }
}
