using Pawnhollow.Backend;
using Pawnhollow.Core;
using Pawnhollow.Sync;

namespace Pawnhollow.School;

/// <summary>
/// Binds the login of the school version: the real services if their addresses are configured, else stubs in memory. The stubs are empty,
/// except for testers, who get the <see cref="SampleSchool"/> and can sign in there.
/// </summary>
public sealed class LoginInstaller : Installer<ILoginAccessController>
{
    [Inject] private readonly Game game = null!;
    [Inject] private readonly ServiceAddresses addresses = null!;
    [Inject] private readonly StoredTypes storedTypes = null!;

    protected override void InstallBindings(Container container)
    {
        var school = addresses.School;
        var hasSamples = !school.Login.IsOnline && TesterMode.IsEnabled(game);
        var mode = hasSamples ? LoginAccessMode.Full : school.Login.IsOnline ? new LoginAccessMode(school.LoginMode) : LoginAccessMode.Offline;
        container.Bind(mode);
        // Always ask for the password: on a shared computer the browser may still have the session of another user, for example if the
        // logout did not reach the server.
        school.Login.AdditionalAuthorizationParameters["prompt"] = "login";
        container.Bind(school.Login);
        storedTypes.Add<UserTypeState>().Add<TeacherModeState>();
        container.Bind<OAuthUserTypeParameterBinder>().As<IUserTypeObserver>();
        container.Bind<UserTypeManager>();
        container.Bind<OAuthLocaleParameterBinder>();
        container.Bind<TeacherMode>().With(hasSamples ? SampleSchool.TeacherCodes : school.TeacherCodes);
        container.Bind<AdultGate>();
        container.Bind<TeacherModeTimeout>();
        container.Bind<WebPages>();
        container.Bind<ClassCodes>();
        container.Bind<ConnectionChecker>().With(school.Ping);
        if (hasSamples) BindSamples(container);
        else if (mode.IsOffline) BindMemory(container, new BackendStub());
        else BindServices(container, school.Host);
        container.Bind<UserServiceAdapter>().As<IUserService<IUserInfo>>();
        container.Bind<LoginAccessController>().As<IAuthorizationTokenProvider>();
        if (!hasSamples) container.Bind<ServicesFileCheck>();
        container.Bind<PupilRoster>();
        container.Bind<PupilEditor>();
        container.Bind<SchoolLoginAccessController>().As<ILoginAccessController>();
        if (!container.Has<LoginRefreshControllerSettings>()) container.Bind(new LoginRefreshControllerSettings());
        container.Bind<LoginRefreshController>();
        container.Bind<OAuthenticator>().As<IAuthenticator>();
        container.Bind<AuthenticatorBinder>();
    }

    private static void BindServices(Container container, string host)
    {
        container.Bind<OAuthManager>().As<IOAuthManager>();
        container.Bind<UserStudentService>().AsAll().With(host);
        container.Bind<UserTeacherService>().AsAll().With(host);
        container.Bind<GroupService>().AsAll().With(host);
        container.Bind<ExternalAuthorizationProviderService>().AsAll().With(host);
    }

    /// <summary>Keeps the profiles in memory only, and deletes the login of the last start, so that each tester starts with an empty device.</summary>
    private static void BindSamples(Container container)
    {
        container.Unbind<IAppDataStorage>();
        container.Bind<MemoryDataStorage>().As<IAppDataStorage>();
        var secrets = container.Create<Secrets>("sample.");
        secrets.Delete(LoginAccessController.Key);
        container.Unbind<Secrets>();
        container.Bind(secrets);
        container.Bind<CloudStorageStub>();
        BindMemory(container, SampleSchool.Make());
    }

    private static void BindMemory(Container container, BackendStub school)
    {
        container.Bind(school);
        container.Bind<NetworkStub>();
        container.Bind<OAuthManagerStub>().As<IOAuthManager>();
        container.Bind<UserStudentServiceStub>().AsAll();
        container.Bind<UserServiceStub<UserTeacherInfo>>().AsAll();
        container.Bind<GroupServiceStub>().AsAll();
        container.Bind<ExternalAuthorizationProviderStub>().AsAll();
    }
}
