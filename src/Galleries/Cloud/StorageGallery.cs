using Pawnhollow.Engine;
using SkiaSharp;

namespace Pawnhollow.Galleries;

/// <summary>
/// Each request to a storage by hand, for those who work on its clients: start it with <c>--services=out/services/services.json</c>, while
/// tools/services runs.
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
