using Pawnhollow.Core;

namespace Pawnhollow.Scenes;

/// <summary>Binds the settings of the screen reader. If no reader is bound for this device, binds a silent stub.</summary>
public sealed class AccessibilityInstaller(AccessibilitySettings settings) : Installer<AccessibilityManager>
{
    protected override void InstallBindings(Container container)
    {
        if (!container.Has<IScreenReader>()) container.Bind<ScreenReaderStub>().As<IScreenReader>();
        container.Bind<AccessibilityManager>().With(settings);
    }
}
