using Pawnhollow.Core;

namespace Pawnhollow.Localisation;

/// <summary>Binds the service for localised values of type <typeparamref name="T"/>, such as pictures, sounds or fonts.</summary>
public sealed class LocalizationValueInstaller<T> : Installer<LocalizationTypeManager<T>>
{
    protected override void InstallBindings(Container container) => container.Bind<LocalizationTypeManager<T>>().AsAll();
}
