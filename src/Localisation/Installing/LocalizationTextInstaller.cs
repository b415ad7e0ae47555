/*
 * Registers the manager for string values with TextResources and the bundle parser, the two
 * bindings that it has in common with LocalizationInstaller.
 */
using Pawnhollow.Core;

namespace Pawnhollow.Localisation;

/// <summary>Binds the services for localised texts in files.</summary>
public sealed class LocalizationTextInstaller : Installer<LocalizationTypeManager<string>>
{
    protected override void InstallBindings(Container container)
    {
        container.Bind<LocalizationTypeManager<string>>().AsAll();
        container.Bind<TextResources>();
        container.Bind<LocalizationTextBundleDotPropertiesParser>().AsAll();
    }
}
