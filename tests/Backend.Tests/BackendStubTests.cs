/*
 * Tests the in-memory stubs of the group, student and login services inside a TestGame, whose
 * RunToEnd drives a request to its end. The group and student stubs share one school and one
 * network, so a change made through one shows in the other. SignIn decides who is asking. xUnit
 * creates a new instance for each test case, so none sees the classes or switches of another.
 */
using Pawnhollow.Backend;

namespace Pawnhollow.Tests;

/// <summary>The in-memory school allows the same actions as the real service.</summary>
public sealed class BackendStubTests : IDisposable
{
    private readonly TestGame game = new();
    private readonly NetworkStub network = new() { Delay = 0.1 };
    private readonly BackendStub school;
    private readonly GroupServiceStub groups;
    private readonly UserStudentServiceStub students;

    public BackendStubTests()
    {
        // The class lists the id "gone", which no pupil of the school has, so reading the class
        // must skip it.
        school = new BackendStub
        {
            Students = [new() { Id = "mia", UserName = "Mia" }, new() { Id = "leo", UserName = "Leo" }],
            Teachers = [new() { Id = "ada", FirstName = "Ada" }, new() { Id = "ben", FirstName = "Ben" }],
            Groups = [new() { Id = "1a", Name = "1 A", Code = "CRAB", Teachers = ["ada"], Students = ["leo", "gone"] }],
        };
        groups = new GroupServiceStub(school, network);
        students = new UserStudentServiceStub(school, network);
    }

    public void Dispose() => game.Dispose();

    [Fact]
    public void Pupil_joins_class_once_and_in_order_of_school()
    {
        SignIn("mia");
        Assert.Empty(game.RunToEnd(() => groups.GetGroupsInfo()));
        // Joins twice, and the second time must not add Mia again. She comes first because the
        // order is that of Students in the school, not of the ids in the class, where "leo" stands
        // before her.
        foreach (var _ in "12")
            Assert.Equal(["Mia", "Leo"], game.RunToEnd(() => groups.JoinGroup("CRAB")).Profiles.Select(one => one.UserName));
        SignIn("ada");
        Assert.Equal("Mia B", game.RunToEnd(() => students.UpdateStudent(new() { Id = "mia", UserName = "Mia B" })).UserName);
        Assert.Equal("Mia B", game.RunToEnd(() => groups.GetGroupInfo("1a")).Profiles[0].UserName);
    }

    /// <summary>
    /// The status depends on both user and target: ben, who does not teach 1a, gets 403 for reading
    /// it but 401 for adding to it, and ada gets 404 for 2b, which does not exist.
    /// </summary>
    [Theory]
    [InlineData("mia", "read", 403)]
    [InlineData("ben", "read", 403)]
    [InlineData("ada", "read other", 404)]
    [InlineData("mia", "join other", 401)]
    [InlineData("ada", "join", 403)]
    [InlineData("mia", "add", 403)]
    [InlineData("ben", "add", 401)]
    [InlineData("ada", "add nobody", 404)]
    [InlineData("mia", "see", 403)]
    [InlineData("ada", "see nobody", 404)]
    [InlineData("nobody", "read", 401)]
    public void Forbidden_action_is_rejected_with_matching_status(string who, string what, int status)
    {
        SignIn(who);
        Func<Task> work = what switch
        {
            "read" => () => groups.GetGroupInfo("1a"),
            "read other" => () => groups.GetGroupInfo("2b"),
            "join" => () => groups.JoinGroup("CRAB"),
            "join other" => () => groups.JoinGroup("SHELL"),
            "add" => () => groups.AddStudentToGroup("mia", "1a"),
            "add nobody" => () => groups.AddStudentToGroup("nobody", "1a"),
            "see" => () => students.GetStudent("leo"),
            _ => () => students.GetStudent("nobody"),
        };
        Assert.Equal(status, (int)Assert.Throws<BackendException>(() => game.RunToEnd(work)).StatusCode);
    }

    [Fact]
    public void NetworkStub_simulates_delay_and_errors()
    {
        Assert.Throws<CannotAuthenticateException>(() => game.RunToEnd(() => groups.GetGroupsInfo()));
        SignIn("ada");
        network.Delay = 2;
        var start = game.Game.Clock.RealTime;
        // The delay has to pass although the game clock is paused, so it must run in real time.
        using (game.Game.Clock.Pause()) game.RunToEnd(() => groups.GetGroupsInfo());
        Assert.InRange(game.Game.Clock.RealTime - start, 1.99, 2.1);
        network.NetworkError = true;
        Assert.Throws<BackendNetworkException>(() => game.RunToEnd(() => groups.GetGroupsInfo()));
        network.InternalError = true;
        // The network error is still on. Assert.Throws accepts only the exact type, so the
        // internal error has to win.
        Assert.Throws<BackendException>(() => game.RunToEnd(() => groups.GetGroupsInfo()));
    }

    [Fact]
    public void Login_that_never_ends_can_be_cancelled()
    {
        using var end = new CancellationTokenSource();
        var login = new OAuthManagerStub(school, new OAuthSettings()) { Error = true };
        // Both tasks run together, since the login ends only through the token that GiveUp cancels
        // after a second.
        Assert.ThrowsAny<OperationCanceledException>(() => game.RunToEnd(() => All(login.Authenticate(end.Token), GiveUp())));

        async Task GiveUp()
        {
            await Seconds(1);
            end.Cancel();
        }
    }

    /// <summary>
    /// Both stubs get the same user, whose id serves as the access token.
    /// </summary>
    private void SignIn(string id) => groups.Authenticator = students.Authenticator = new OAuthenticator(new UserToken(id));

    private sealed class UserToken(string id) : IAuthorizationTokenProvider
    {
        public AuthorizationToken AuthorizationToken { get; } = new() { AccessToken = id };
    }
}
