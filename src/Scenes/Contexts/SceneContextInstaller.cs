using Pawnhollow.Core;

namespace Pawnhollow.Scenes;

/// <summary>Gives the game and each of its scenes a scene-context loader.</summary>
public sealed class SceneContextInstaller(SceneContextSettings? settings = null) : Installer<ISceneContextLoader>
{
    protected override void InstallBindings(Container container)
    {
        container.Bind(settings ?? new SceneContextSettings());
        container.Bind<SceneContextLoader>().AsAll().PerContainer();
    }
}
