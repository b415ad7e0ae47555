namespace Pawnhollow;

/// <summary>Binds the progress of one profile: the file in which it lies, and the record that the game plays with.</summary>
public sealed class ProfileContext(string profileId) : Installer<ProfileStatusManager>
{
    [Inject] private readonly ISerializer<string> dataSerializer = null!;
    [Inject] private readonly DataFolder folder = null!;
    [Inject] private readonly Log log = null!;

    protected override void InstallBindings(Container container)
    {
        var storer = new ObjectFileStorer(dataSerializer, folder, StorageUtility.GetProfileSavePath(profileId), log);
        var storage = new FileBaseStorageWithId(profileId, storer, log);
        // Everybody else who asks for a storage gets that of the app.
        container.Bind<IFullDataStorage>().From(storage).OnlyInto<DataStorageManagerAdderAndRemover>();
        container.Bind<IFullDataStorage>().From(storage).OnlyInto<ProfileStatusManager>();
        container.Bind<DataStorageManagerAdderAndRemover>();
        container.Bind<ProfileStatusManager>();
    }
}
