using Pawnhollow.Core;

namespace Pawnhollow.Localisation;

/// <summary>Lets the game have pictures, sounds or fonts of its own in each language.</summary>
public sealed class LocalizationValueInstaller<T> : Installer<LocalizationTypeManager<T>>
{
    protected override void InstallBindings(Container container) => container.Bind<LocalizationTypeManager<T>>().AsAll();
}
