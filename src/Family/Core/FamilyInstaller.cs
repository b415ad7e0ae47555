/*
 * Registers the family edition's services in a container that the game has already filled, so it
 * removes a binding of the game before adding its replacement. Launch and backend settings come
 * first, because they are read during installation to choose storage keys, profile capacity,
 * languages and the set of account services. One of three private methods then binds that set:
 * samples, offline or real servers. The launch, navigation and screen services that follow are
 * bound the same way for all three.
 */
using Pawnhollow.Localisation;
using Pawnhollow.Scenes;

namespace Pawnhollow.Family;

/// <summary>
/// Binds the services that the family edition adds to the game or replaces in it: accounts, profiles on all devices, and navigation.
/// </summary>
public sealed class FamilyInstaller : Installer<LaunchController>
{
    protected override void InstallBindings(Container container)
    {
        // Settings that were bound beforehand win; the defaults only fill the gap, so that the Get
        // below finds an instance.
        if (!container.Has<LaunchSettings>()) container.Bind(new LaunchSettings());
        container.Get<StoredTypes>().Add<ProfileMetadata>().Add<UnsentChange>();
        container.Bind<LaunchLink>();
        container.Bind<TestSettings>();
        container.Bind<BackendSettings>();
        // Both are resolved here, not at first use, so whatever they are built from must be bound
        // above.
        var (backend, settings) = (container.Get<BackendSettings>(), container.Get<LaunchSettings>());
        if (container.Find<LocaleSettings>() is { } languages)
        {
            // The filter's choice takes the place of the game's languages. If the game has bound
            // none, nothing is filtered.
            container.Unbind<LocaleSettings>();
            container.Bind(settings.LocaleFilter.Choose(languages));
        }
        container.Unbind<IProfileManager>();
        container.Unbind<IProfileSessionManager>();
        container.Unbind<IProfileLanguage>();
        container.Unbind<IAppContextServiceLayer>();
        container.Bind<IProfileManager>().From(new ProfileManager(settings.ProfileCapacity));
        // ProfileKeyOf derives this key from the backend settings, as it does for ProfileArchive
        // below. Changing how it does so would make both look for their data under other keys.
        container.Bind<ProfileManagerStorer>().With(backend.ProfileKeyOf(settings.ProfileManagerStorageKey));
        container.Bind<GameSessionManager>().As<IProfileSessionManager>();
        container.Bind<DeviceLanguage>().As<IProfileLanguage>();
        // The layer takes the navigators as Lazy, so they can be bound further down and are not
        // created along with it.
        container.Bind<FamilyServiceLayer>().As<IAppContextServiceLayer>().As<IRateApp>();
        container.Bind<TitleIntroState>();
        container.Bind<Tracking>();
        container.Bind<FamilyRequests>();
        container.Bind<LoginStore>();
        container.Bind<SharedKeystore>();
        // Must run before BindServices, which checks whether these settings exist. Settings bound
        // earlier take precedence over the default, and a null default leaves none.
        if (!container.Has<SharedLoginSettings>() && SharedLoginSettings.Default is { } usual) container.Bind(usual);
        // Samples are checked first, so a backend that has samples and is also offline gets the
        // samples.
        if (backend.HasSamples) BindSamples(container, backend);
        else if (backend.IsOffline) BindOffline(container);
        else BindServices(container, backend);
        container.Bind<FamilyLoginAccessController>().AsAll();
        container.Bind<OAuthenticator>().As<IAuthenticator>();
        container.Bind<LoginToken>().As<IStorageToken>();
        container.Bind<AccountRequests>();
        container.Bind<AccountEmail>();
        container.Bind<FamilyCloud>().As<IChildrenCloud>();
        container.Bind<ProfileArchive>().With(backend.ProfileKeyOf(ProfileArchive.DefaultKey));
        new CloudInstaller().Install(container);
        new ProfileSystemInstaller().Install(container);
        container.Bind<StartReport>();
        container.Bind<LaunchQuestions>();
        container.Bind<AnonymousAccount>();
        container.Bind<ChildrenOnlyHere>();
        container.Bind<LaunchLogin>();
        container.Bind<LaunchSteps>();
        container.Bind<LaunchController>();
        container.Bind<InternetGate>();
        container.Bind<ParentGate>();
        container.Bind<LoginErrorDialog>();
        container.Bind<SharedLoginMenu>();
        container.Bind<BrowserLogin>();
        container.Bind<LoginMenu>();
        container.Bind<LogoutMenu>();
        container.Bind<NavigationLock>();
        container.Bind<PublisherPages>();
        container.Bind<PlayLauncher>();
        container.Bind<FamilyNavigator>();
        container.Bind<LinkListener>();
        container.Bind<ParentsNavigator>();
        container.Bind<AccountNavigator>();
        new MessagesInstaller().Install(container);
        new RemoteContentInstaller().Install(container);
        new LaunchpadInstaller().Install(container);
        container.Bind<StreamSubtitles>();
        new FilmsInstaller().Install(container);
        new LearningPathInstaller().Install(container);
        container.RunWithoutProfile(FamilyProduct.Scenes);
    }

    private static void BindSamples(Container container, BackendSettings backend)
    {
        // This stub is created at once and starts with the sample family's shared login, while the
        // offline one is left to the container.
        container.Bind<ISharedLoginStorage>().From(new SharedLoginStorageStub(SampleFamily.CreateSharedLogin(backend)));
        container.Bind(new NetworkStub { Delay = 0 });
        container.Bind<SampleFamily>().AsAll();
        container.Bind<OfflineRecords>().As<IFamilyRecords>();
        container.Bind<SampleChildren>().As<IProfileService>();
        container.Bind<CloudStorageStub>();
    }

    /// <summary>
    /// Shares OfflineRecords with the samples and LoginPages with the real services, so a change to
    /// either class affects those setups too.
    /// </summary>
    private static void BindOffline(Container container)
    {
        container.Bind<SharedLoginStorageStub>().As<ISharedLoginStorage>();
        container.Bind<OfflineFamily>().AsAll();
        container.Bind<OfflineChildren>().As<IProfileService>();
        container.Bind<OfflineRecords>().As<IFamilyRecords>();
        container.Bind<LoginPages>().As<ILoginPages>();
    }

    private static void BindServices(Container container, BackendSettings backend)
    {
        // Without settings, neither bound earlier nor taken from the default, the real storage
        // can't be used, so the stub takes its place.
        if (container.Has<SharedLoginSettings>()) container.Bind<SharedLoginStorage>().As<ISharedLoginStorage>();
        else container.Bind<SharedLoginStorageStub>().As<ISharedLoginStorage>();
        // Built by hand because it needs the login address and two properties. Sign is the method
        // that FamilyRequests applies to its own requests, so login requests are signed alike. The
        // limit is 20 seconds, not the 10 that FamilyRequests starts with for requests that change
        // nothing.
        container.Bind<OAuthManager>().AsAll()
            .From(all => new OAuthManager(backend.Addresses.Login, all.Get<WebRequests>(), all.Get<Browser>(), all.Get<DeepLinks>())
            {
                PrepareRequest = all.Get<Tracking>().Sign,
                Timeout = FamilyRequests.LoginTimeout,
            });
        container.Bind<FamilyServiceBackend>().As<IFamilyService>();
        container.Bind<ProfileServiceBackend>().As<IProfileService>();
        container.Bind<FamilyRecords>().As<IFamilyRecords>();
        container.Bind<LoginPages>().As<ILoginPages>();
    }
}
