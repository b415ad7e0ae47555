using Pawnhollow.Core;

namespace Pawnhollow.Scenes;

/// <summary>Binds the screen reader of the device, or one that is quiet where there is none.</summary>
public sealed class AccessibilityInstaller(AccessibilitySettings settings) : Installer<AccessibilityManager>
{
    protected override void InstallBindings(Container container)
    {
        if (!container.Has<IScreenReader>()) container.Bind<ScreenReaderStub>().As<IScreenReader>();
        container.Bind<AccessibilityManager>().With(settings);
    }
}
