using Pawnhollow.Core;

namespace Pawnhollow.Scenes;

/// <summary>
/// Applies the screen orientation of each scene. On devices that can't be rotated, changes the shape of the window instead.
/// </summary>
public sealed class ScreenOrientationInstaller(ScreenOrientationSettings settings) : Installer<ScreenOrientationManager>
{
    protected override void InstallBindings(Container container)
    {
        if (!container.Has<IDeviceScreen>()) container.Bind<WindowShape>().As<IDeviceScreen>();
        container.Bind(settings);
        container.Bind<ScreenOrientationManager>();
    }
}
