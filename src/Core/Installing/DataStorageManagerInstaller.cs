namespace Pawnhollow.Core;

/// <summary>Binds the manager of all storages that are bound in the same container.</summary>
public sealed class DataStorageManagerInstaller(DataStorageManagerSettings settings) : Installer<IDataStorageManager>
{
    protected override void InstallBindings(Container container) => container.Bind<DataStorageManager>().AsAll().With(settings);
}
