using Pawnhollow.Core;

namespace Pawnhollow.Scenes;

/// <summary>Binds the parent settings of scenes, and a context loader for the game and for each scene.</summary>
public sealed class SceneContextInstaller(SceneContextSettings? settings = null) : Installer<ISceneContextLoader>
{
    protected override void InstallBindings(Container container)
    {
        container.Bind(settings ?? new SceneContextSettings()).As<ISceneParents>();
        container.Bind<SceneContextLoader>().AsAll().AsScoped();
    }
}
