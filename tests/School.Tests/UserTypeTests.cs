using Pawnhollow.Backend;
using Pawnhollow.Core;
using Pawnhollow.School;

namespace Pawnhollow.Tests;

public sealed class UserTypeTests
{
    [Fact]
    public void User_type_is_stored_and_sent_to_login_page()
    {
        using var game = new TestGame();
        var storage = new MemoryDataStorage(game.Game.Log);
        Assert.Equal((UserType.Teacher, "user"), Start(type: null));
        Assert.Equal((UserType.Student, "profile"), Start(UserType.Student));
        Assert.Equal((UserType.Student, "profile"), Start(type: null));
        Assert.Equal((UserType.Parent, "user"), Start(UserType.Parent));

        (UserType, string) Start(UserType? type)
        {
            var login = new OAuthSettings();
            var types = new UserTypeManager(storage, [new OAuthUserTypeParameterBinder(login)]);
            types.Start();
            types.UserType = type ?? types.UserType;
            return (types.UserType, login.AdditionalAuthorizationParameters["user_type"]);
        }
    }

    [Theory]
    [InlineData(200, true)]
    [InlineData(404, true)]
    [InlineData(500, true)]
    [InlineData(0, false)]
    public void ConnectionChecker_accepts_any_server_response(int status, bool reachable)
    {
        using var server = new TestServer { Answer = _ => (status, "") };
        if (status == 0) server.Dispose();
        using var game = new TestGame(game => new CoreInstaller().Install(game.Services));
        var web = game.Game.Services.Get<WebRequests>();
        Assert.Equal(reachable, game.RunToEnd(() => new ConnectionChecker(server.Address, web).Ping()) is null);
        // If a school has no address for this check, it passes.
        Assert.Null(game.RunToEnd(() => new ConnectionChecker("", web).Ping()));
        Assert.All(server.Requests, request => Assert.Equal("HEAD", request.Method));
    }
}
