using Pawnhollow.Core;

namespace Pawnhollow.Scenes;

/// <summary>Binds the game's scene system, which outlives all scenes. Settings that are already bound take precedence.</summary>
public sealed class SceneSystemInstaller(SceneSystemSettings settings) : Installer<SceneSystem>
{
    protected override void InstallBindings(Container container)
    {
        if (!container.Has<SceneSystemSettings>()) container.Bind(settings);
        container.Bind<SceneSystem>();
    }
}
