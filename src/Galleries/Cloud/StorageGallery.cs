using SkiaSharp;

namespace Pawnhollow.Galleries;

/// <summary>
/// Sends storage requests by hand, for developers of the storage clients. Run tools/services and start with
/// <c>--services=out/services/services.json</c>.
/// </summary>
public sealed class StorageGallery : SceneTemplate
{
    public override void Build(Scene scene)
    {
        scene.Game.Display.Background = new SKColor(0xc9, 0xe3, 0xee);
        scene.Add(new GameObject("Camera", new Camera()));
        scene.Add(new Canvas("Storage") { new StorageDesk().Fill() });
    }
}
