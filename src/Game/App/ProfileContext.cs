using Pawnhollow.Core;

namespace Pawnhollow;

/// <summary>
/// All that belongs to the child who plays: its file, its progress, its place in the world. The scenes of the game hang under it, so it
/// comes with the first of them, and with it goes all that they know of the child.
/// </summary>
public sealed class ProfileContext : SceneTemplate
{
    /// <summary>Under this name other scenes ask for it.</summary>
    public const string Contract = "Profile";

    public override bool IsContext => true;

    public override void Install(Container services)
    {
        var storage = OpenStorage(services, services.Get<CurrentProfile>().Id);
        // Everybody else who asks for a storage gets that of the app.
        services.Bind<IFullDataStorage>().From(storage).OnlyInto<DataStorageManagerAdderAndRemover>();
        services.Bind<IFullDataStorage>().From(storage).OnlyInto<ProfileStatusManager>();
        services.Bind<DataStorageManagerAdderAndRemover>();
        services.Bind<ProfileStatusManager>();
        services.Bind<SmartTimerManager>();
        services.Bind<WorldSystem>();
    }

    public override void Build(Scene scene)
    {
    }

    /// <summary>Of two that write the same file one would lose everything, so the second one is refused.</summary>
    private static FileBaseStorageWithId OpenStorage(Container services, string profileId)
    {
        if (services.Get<DataStorageManager>().Contains(profileId))
            throw new InvalidOperationException($"The profile \"{profileId}\" is open already. Let your scene hang under it.");
        var (serializer, folder, log) = (services.Get<ISerializer<string>>(), services.Get<DataFolder>(), services.Get<Log>());
        var storer = new ObjectFileStorer(serializer, folder, StorageUtility.GetProfileSavePath(profileId), log);
        return new FileBaseStorageWithId(profileId, storer, log);
    }
}
