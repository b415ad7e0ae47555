using Pawnhollow.Backend;
using Pawnhollow.Core;
using Pawnhollow.LocalServices;
using Pawnhollow.Sync;

namespace Pawnhollow.Tests;

/// <summary>A game with a parent or pupil signed in at real local servers, to open cloud storages there.</summary>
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
        // Longer than in the game, because test machines can be slow.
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

    /// <summary>Signs in with a new browser without cookies, also in place of the current user.</summary>
    public Task SignIn(string person)
    {
        browserDriver?.Dispose();
        browserDriver = new BrowserDriver { Name = person };
        Game.Game.Browser.Opener = browserDriver.Open;
        return Controller.Login();
    }

    /// <summary>The current storage service of families.</summary>
    public ICloudStorageServiceWithRefreshableToken Family() => new CloudStorageSasService(Web, addresses.Family.Storage, Token, 60);

    /// <summary>The school storage, opened with the pupil's own token. If `isOld` is true, the service of older schools.</summary>
    public ICloudStorageServiceWithRefreshableToken School(string pupil, bool isOld)
    {
        var provider = new ExternalAuthorizationProviderService(addresses.School.Host, Web) { Authenticator = new OAuthenticator(Controller), Timeout = 60 };
        var token = new ProfileToken(new Profile(pupil, ""), Token, provider);
        return isOld
            ? new CloudStorageFrontEndProxyService(Web, addresses.School.Storage, token, 60)
            : new CloudStorageSasService(Web, addresses.School.Storage, token, 60);
    }

    /// <summary>Simulates a month without the game, after which the access token has expired.</summary>
    public void ExpireAccessToken()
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
