using Pawnhollow.Core;

namespace Pawnhollow.Scenes;

/// <summary>Binds the settings that define the parents of scenes.</summary>
public sealed class SceneContextInstaller(SceneContextSettings settings) : Installer<ISceneParents>
{
    protected override void InstallBindings(Container container) => container.Bind(settings).As<ISceneParents>();
}
