namespace Pawnhollow.Shelf;

/// <summary>Binds a context loader for the game and for each scene.</summary>
public sealed class SceneContextLoaderInstaller : Installer<ISceneContextLoader>
{
    protected override void InstallBindings(Container container) => container.Bind<SceneContextLoader>().AsAll().AsScoped();
}
