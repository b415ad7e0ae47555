namespace Pawnhollow.Core;

/// <summary>Binds a storage in the preferences, and a text serializer if there is none yet.</summary>
public sealed class DataStorageInstaller(string dataStoragePrefix) : Installer<IDataStorage>
{
    /// <summary>Whether to delete all preferences of the program first.</summary>
    public bool FreshStart { get; init; }

    protected override void InstallBindings(Container container)
    {
        if (FreshStart) container.Get<Preferences>().DeleteAll();
        if (!container.Has<StoredTypes>()) container.Bind<StoredTypes>();
        if (!container.Has<ISerializer<string>>()) container.Bind<JsonTextSerializer>().As<ISerializer<string>>();
        container.Bind<DataPersistence>().As<IDataStorage>().With(dataStoragePrefix);
    }
}
