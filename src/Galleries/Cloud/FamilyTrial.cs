using Pawnhollow.Backend;
using Pawnhollow.Core;
using Pawnhollow.Sync;

namespace Pawnhollow.Galleries;

/// <summary>
/// A family account for tests, with cloud synchronisation of its profiles. Lives longer than the scenes, as in the real game, and sends
/// no request before it is used.
/// </summary>
public sealed class FamilyTrial(Game game) : IDisposable, IChildrenCloud, IUserService<IUserInfo>
{
    private readonly ServiceAddresses addresses = game.Services.Find<ServiceAddresses>() ?? new ServiceAddresses();
    private Container? services;

    IAuthenticator? IAuthenticable.Authenticator { get; set; }

    public bool IsOnline => addresses.Family.Login.IsOnline;

    public ILoginAccessController Login => Services.Get<ILoginAccessController>();

    public ISyncProfileManager Children => Services.Get<ISyncProfileManager>();

    public ProfileSynchronizerManager Synchronizers => Services.Get<ProfileSynchronizerManager>();

    private Container Services => services ??= Open();

    public ProfileStorage StorageOf(IProfile profile) => new(
        new CloudStorageSasService(Services.Get<WebRequests>(), addresses.Family.Storage, Services.Get<LoginToken>()),
        ProfileStorage.FolderOf(profile, Services.Get<AppInfo>().BundleId!));

    /// <summary>Returns a client for the same storage: with signed URLs or, as in older schools, with files embedded in JSON.</summary>
    public ICloudStorageService ClientOf(bool isOlder) => isOlder
        ? new CloudStorageFrontEndProxyService(Services.Get<WebRequests>(), addresses.Family.Storage, Services.Get<LoginToken>())
        : new CloudStorageSasService(Services.Get<WebRequests>(), addresses.Family.Storage, Services.Get<LoginToken>());

    public void Dispose() => services?.Dispose();

    /// <summary>Reads the user ID from the token, without a request.</summary>
    Task<IUserInfo> IUserService<IUserInfo>.GetUserInfo(CancellationToken token) =>
        Task.FromResult<IUserInfo>(new UserTeacherInfo { Id = Services.Get<IProfileService>().Account });

    private Container Open()
    {
        var container = new Container(game.Services);
        container.Bind(addresses.Family.Login);
        container.Bind<OAuthManager>().As<IOAuthManager>();
        container.Bind(this).As<IUserService<IUserInfo>>().As<IChildrenCloud>();
        container.Bind<LoginAccessController>().AsAll();
        container.Bind<LoginToken>().As<IStorageToken>();
        container.Bind<FamilyChildren>().As<IProfileService>();
        new CloudInstaller().Install(container);
        services = container;
        container.Start();
        // The scene system finds it only among the game's services. Without it, no scene loads better progress from the cloud.
        game.Services.Bind(container.Get<PrePlaySync>()).As<Scenes.ISceneRedirect>();
        return container;
    }
}
