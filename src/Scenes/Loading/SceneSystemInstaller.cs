using Pawnhollow.Core;

namespace Pawnhollow.Scenes;

/// <summary>Binds the scene system of the game, which outlives all scenes. Settings that are bound already go before these.</summary>
public sealed class SceneSystemInstaller(SceneSystemSettings settings) : Installer<SceneSystem>
{
    protected override void InstallBindings(Container container)
    {
        if (!container.Has<SceneSystemSettings>()) container.Bind(settings);
        container.Bind<SceneSystem>();
    }
}
