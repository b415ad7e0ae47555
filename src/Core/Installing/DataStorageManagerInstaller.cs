namespace Pawnhollow.Core;

/// <summary>Binds a <see cref="DataStorageManager"/> for all storages in the same container.</summary>
public sealed class DataStorageManagerInstaller(DataStorageManagerSettings settings) : Installer<IDataStorageManager>
{
    protected override void InstallBindings(Container container) => container.Bind<DataStorageManager>().AsAll().With(settings);
}
