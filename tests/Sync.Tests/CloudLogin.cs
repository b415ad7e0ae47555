using Pawnhollow.Backend;
using Pawnhollow.Core;
using Pawnhollow.LocalServices;
using Pawnhollow.Sync;

namespace Pawnhollow.Tests;

/// <summary>A game in which a parent or a pupil is signed in at real servers on this machine, so that it can open storages there.</summary>
public sealed class CloudLogin : IDisposable, IUserService<IUserInfo>
{
    private readonly ServiceAddresses addresses;
    private BrowserDriver? browserDriver;
    private readonly OAuthManager manager;

    public CloudLogin(ServiceHost services, string person, bool isSchool = false)
    {
        addresses = services.Addresses;
        Game = new TestGame(game => new CoreInstaller().Install(game.Services));
        Web = Game.Game.Services.Get<WebRequests>();
        // A busy machine needs much more than a player would wait.
        manager = new OAuthManager(isSchool ? addresses.School.Login : addresses.Family.Login, Web, Game.Game.Browser, Game.Game.DeepLinks) { Timeout = 60 };
        if (isSchool) manager.Settings.AdditionalAuthorizationParameters["user_type"] = "profile";
        Controller = Game.Game.Services.Create<LoginAccessController>(manager, this, new MemoryDataStorage(Game.Game.Log));
        Token = new LoginToken(Controller, Controller);
        Game.RunToEnd(() => SignIn(person), within: 60);
    }

    public IAuthenticator? Authenticator { get; set; }

    public TestGame Game { get; }

    public WebRequests Web { get; }

    public LoginAccessController Controller { get; }

    public LoginToken Token { get; }

    /// <summary>In a browser that remembers nobody, also in place of who is signed in.</summary>
    public Task SignIn(string person)
    {
        browserDriver?.Dispose();
        browserDriver = new BrowserDriver { Name = person };
        Game.Game.Browser.Opener = browserDriver.Open;
        return Controller.Login();
    }

    /// <summary>The storage of today, or that of older schools.</summary>
    public ICloudStorageServiceWithRefreshableToken Family() => new CloudStorageSasService(Web, addresses.Family.Storage, Token, 60);

    /// <summary>At school the pupil's own token opens it.</summary>
    public ICloudStorageServiceWithRefreshableToken School(string pupil, bool isOld)
    {
        var provider = new ExternalAuthorizationProviderService(addresses.School.Host, Web) { Authenticator = new OAuthenticator(Controller), Timeout = 60 };
        var token = new ProfileToken(new Profile(pupil, ""), Token, provider);
        return isOld
            ? new CloudStorageFrontEndProxyService(Web, addresses.School.Storage, token, 60)
            : new CloudStorageSasService(Web, addresses.School.Storage, token, 60);
    }

    /// <summary>The game was away for so long that its token is worth nothing any more.</summary>
    public void SleepForAMonth()
    {
        var token = Controller.AuthorizationToken!;
        token.AccessToken = "worthless";
        token.IssuedAt = Game.TestTimeProvider.Now.AddDays(-31).Ticks;
    }

    public Task<IUserInfo> GetUserInfo(CancellationToken token = default) =>
        Task.FromResult<IUserInfo>(new UserTeacherInfo { Id = JwtTokenDecoder.ExtractUserIdFromToken(Controller.AuthorizationToken!.AccessToken)! });

    public void Dispose()
    {
        Game.Dispose();
        browserDriver?.Dispose();
    }
}
