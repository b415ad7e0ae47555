using Pawnhollow.Core;

namespace Pawnhollow.Localisation;

/// <summary>Lets the game have texts, and read them from files.</summary>
public sealed class LocalizationTextInstaller : Installer<LocalizationTypeManager<string>>
{
    protected override void InstallBindings(Container container)
    {
        container.Bind<LocalizationTypeManager<string>>().AsAll();
        container.Bind<TextResources>();
        container.Bind<LocalizationTextBundleDotPropertiesParser>().AsAll();
    }
}
