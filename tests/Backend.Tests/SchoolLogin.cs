using Pawnhollow.Backend;
using Pawnhollow.Core;

namespace Pawnhollow.Tests;

/// <summary>A game whose users log in at a local school server.</summary>
public sealed class SchoolLogin : IDisposable
{
    public SchoolLogin(ServiceAddresses addresses, string? folder = null)
    {
        Game = new TestGame(folder, game =>
        {
            new CoreInstaller().Install(game.Services);
            var web = game.Services.Get<WebRequests>();
            Manager = new OAuthManager(addresses.School.Login, web, game.Browser, game.DeepLinks);
            Teachers = new UserTeacherService(addresses.School.Host, web);
            Students = new UserStudentService(addresses.School.Host, web);
            Groups = new GroupService(addresses.School.Host, web);
            Storage = new MemoryDataStorage(game.Log);
            Controller = game.Services.Create<LoginAccessController>(Manager, new LoggedInUserService(this), Storage);
            Teachers.Authenticator = Students.Authenticator = Groups.Authenticator = new OAuthenticator(Controller);
        });
        Timeout = 60;
        Game.Game.Browser.Opener = BrowserDriver.Open;
        Game.RunOnMainThread(Controller.Start);
    }

    public TestGame Game { get; }

    /// <summary>Timeout of all requests, in seconds. Longer than in the game, because test machines can be slow.</summary>
    public double Timeout
    {
        set => Manager.Timeout = Teachers.Timeout = Students.Timeout = Groups.Timeout = value;
    }

    public BrowserDriver BrowserDriver { get; } = new();

    public OAuthManager Manager { get; private set; } = null!;

    public LoginAccessController Controller { get; private set; } = null!;

    public UserTeacherService Teachers { get; private set; } = null!;

    public UserStudentService Students { get; private set; } = null!;

    public GroupService Groups { get; private set; } = null!;

    public MemoryDataStorage Storage { get; private set; } = null!;

    /// <summary>Logs in the user with this name on the login page.</summary>
    public IUserInfo LogIn(string name, string type)
    {
        BrowserDriver.Name = name;
        Manager.Settings.AdditionalAuthorizationParameters["user_type"] = type;
        return Game.RunToEnd(() => Controller.Login(), within: 60);
    }

    public void Dispose()
    {
        Game.Dispose();
        BrowserDriver.Dispose();
    }

    /// <summary>Requests a pupil or a teacher, depending on the user type for which the login page was opened.</summary>
    private sealed class LoggedInUserService(SchoolLogin login) : IUserService<IUserInfo>
    {
        public IAuthenticator? Authenticator
        {
            get => login.Teachers.Authenticator;
            set => login.Teachers.Authenticator = login.Students.Authenticator = value;
        }

        public async Task<IUserInfo> GetUserInfo(CancellationToken token) =>
            login.Manager.Settings.AdditionalAuthorizationParameters["user_type"] == "profile"
                ? await login.Students.GetUserInfo(token)
                : await login.Teachers.GetUserInfo(token);
    }
}
