using Pawnhollow.Core;

namespace Pawnhollow.Scenes;

/// <summary>Lets each scene say how the device is held. Without a screen that can be turned, the window changes its shape.</summary>
public sealed class ScreenOrientationInstaller(ScreenOrientationSettings settings) : Installer<ScreenOrientationManager>
{
    protected override void InstallBindings(Container container)
    {
        if (!container.Has<IDeviceScreen>()) container.Bind<WindowShape>().As<IDeviceScreen>();
        container.Bind(settings);
        container.Bind<ScreenOrientationManager>();
    }
}
