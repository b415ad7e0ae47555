using Pawnhollow.Backend;
using Pawnhollow.Core;

namespace Pawnhollow.School;

/// <summary>Binds what a school needs to know its users: the real services where their addresses are known, else a school in memory.</summary>
public sealed class LoginInstaller : Installer<ILoginAccessController>
{
    [Inject] private readonly ServiceAddresses addresses = null!;
    [Inject] private readonly StoredTypes storedTypes = null!;

    protected override void InstallBindings(Container container)
    {
        var school = addresses.School;
        var mode = school.Login.IsOnline ? new LoginAccessMode(school.LoginMode) : LoginAccessMode.Offline;
        container.Bind(mode);
        container.Bind(school.Login);
        storedTypes.Add<UserTypeState>().Add<TeacherModeState>();
        container.Bind<OAuthUserTypeParameterBinder>().As<IUserTypeObserver>();
        container.Bind<UserTypeManager>().AsAll();
        container.Bind<OAuthLocaleParameterBinder>();
        container.Bind<TeacherMode>();
        container.Bind<WebPages>();
        container.Bind<ClassCodes>();
        container.Bind<ConnectionChecker>().As<IConnectionChecker>().With(school.Ping);
        if (mode.IsOffline) BindMemory(container);
        else BindServices(container, school.Host);
        container.Bind<UserServiceAdapter>().As<IUserService<IUserInfo>>().OnlyInto<LoginAccessController>();
        container.Bind<LoginAccessController>().As<IAuthorizationTokenProvider>();
        container.Bind<ComingAndGoing>();
        container.Bind<PupilCare>();
        container.Bind<SchoolLoginAccessController>().As<ILoginAccessController>().As<ILoginAccessForceLogoutController>();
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

    private static void BindMemory(Container container)
    {
        container.Bind(new BackendStub());
        container.Bind<NetworkStub>();
        container.Bind<OAuthManagerStub>().As<IOAuthManager>();
        container.Bind<UserStudentServiceStub>().AsAll();
        container.Bind<UserServiceStub<UserTeacherInfo>>().AsAll();
        container.Bind<GroupServiceStub>().AsAll();
        container.Bind<ExternalAuthorizationProviderStub>().AsAll();
    }
}
