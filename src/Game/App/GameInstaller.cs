namespace Pawnhollow;

/// <summary>
/// Binds the services that every product needs before the first scene: storages, the profile list, and <see cref="ProfileContext"/>, the
/// parent scene of all play.
/// </summary>
public sealed class GameInstaller : Installer
{
    protected override void InstallBindings(Container container)
    {
        new CoreInstaller().Install(container);
        container.Get<StoredTypes>().Add<ProfileStatus>();
        container.Bind<IAppDataStorage>().From(CreateAppDataStorage);
        new DataStorageManagerInstaller(container.Find<DataStorageManagerSettings>() ?? new DataStorageManagerSettings()).Install(container);
        new DataStorageInstaller("PAWNHOLLOW").Install(container);
        if (!container.Has<IProfileManager>()) new LocalProfilesInstaller().Install(container);
        container.Bind<ProfileFiles>();
        if (!container.Has<IAnalytics>()) InstallAnalytics(container);
        if (!container.Has<IAppContextServiceLayer>()) container.Bind<DefaultServiceLayer>().AsContracts();
        container.Bind<SoundSettings>();
        container.Bind<CurrentProfile>();
        container.Bind<StoryPositionReader>();
        container.Bind<StoryLauncher>();
        container.Bind<MatchLauncher>();
        container.Bind<LoginDialogs>();
        container.Get<Catalogue>().Add<SceneTemplate>(nameof(ProfileContext), () => new ProfileContext());
    }

    private static void InstallAnalytics(Container container)
    {
        var settings = container.Find<AmplitudeWebSettings>() ?? new AmplitudeWebSettings();
        new AnalyticsInstaller(settings).Install(container);
        if (settings.CanSend) container.Get<IAnalytics>().Initialize(settings.ApiKey, "Pawnhollow");
    }

    private static AppDataStorage CreateAppDataStorage(Container container)
    {
        var log = container.Get<Log>();
        var (serializer, folder) = (container.Get<ISerializer<string>>(), container.Get<DataFolder>());
        return new AppDataStorage(StorageUtility.AppId, new ObjectFileStorer(serializer, folder, StorageUtility.GetAppSavePath(), log), log);
    }
}
