using Pawnhollow.Core;
using Pawnhollow.School;

namespace Pawnhollow.Tests;

public sealed class UserTypeTests
{
    [Fact]
    public void UserTypeManager_notifies_observers_and_stores_type()
    {
        using var game = new TestGame();
        var storage = new MemoryDataStorage(game.Game.Log);
        var listener = new Listener(storage);
        var types = new UserTypeManager(storage, [listener]);
        types.Start();
        types.UserType = UserType.Teacher;
        Assert.False(storage.HasKey("UserType"));
        types.UserType = UserType.Student;
        Assert.Equal(["Teacher", "Teacher", "Student"], listener.Heard);
        var later = new UserTypeManager(storage, [listener]);
        later.Start();
        Assert.Equal(UserType.Student, later.UserType);
    }

    /// <summary>Checks that observers are notified before the new type is stored, so that they can still read the old one.</summary>
    private sealed class Listener(MemoryDataStorage storage) : IUserTypeObserver
    {
        public List<string> Heard { get; } = [];

        public void OnUserType(UserType userType)
        {
            if (userType == UserType.Student && Heard.Count == 2) Assert.False(storage.HasKey("UserType"));
            Heard.Add(userType.ToString());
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
