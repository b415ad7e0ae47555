namespace Pawnhollow.Family;

/// <summary>Binds the film loader and the settings of the film about this game.</summary>
public sealed class FilmsInstaller : Installer<VideoLoader>
{
    protected override void InstallBindings(Container container)
    {
        container.Bind<VideoLoader>();
        if (!container.Has<VideoSettings>()) container.Bind(MakeSettings());
    }

    private static VideoSettings MakeSettings() =>
        new() { UseEmbeddedVideo = true, Settings = [new("About the game", 1280, 720) { EmbeddedVideoPath = "parents" }] };
}
