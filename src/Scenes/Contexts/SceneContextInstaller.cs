using Pawnhollow.Core;

namespace Pawnhollow.Scenes;

/// <summary>Says where scenes hang, and gives the game and each of its scenes a scene-context loader.</summary>
public sealed class SceneContextInstaller(SceneContextSettings? settings = null) : Installer<ISceneContextLoader>
{
    protected override void InstallBindings(Container container)
    {
        container.Bind(settings ?? new SceneContextSettings()).As<ISceneParents>();
        container.Bind<SceneContextLoader>().AsAll().AsScoped();
    }
}
