/*
 * Lets a test server or a stub answer requests for tokens and groups, and checks what the game
 * makes of it. Most tests set server.Answer, drive one call with game.RunToEnd, which passes on
 * its exception, and then inspect server.Requests for what was sent. Server and game are created
 * anew for each test case, so the recorded requests start from none.
 */
using System.Net;
using Pawnhollow.Backend;
using Pawnhollow.Core;

namespace Pawnhollow.Tests;

/// <summary>Servers and gateways may send something other than a token. Each case must end in a clear error.</summary>
public sealed class TokenResponseTests : IDisposable
{
    private readonly TestServer server = new();
    private readonly TestGame game = new(game => new CoreInstaller().Install(game.Services));

    /// <summary>
    /// The game is the client of the server, so it ends first.
    /// </summary>
    public void Dispose()
    {
        game.Dispose();
        server.Dispose();
    }

    /// <summary>The stub responds at once. Refreshing must also work if the response is there before anything waits for it.</summary>
    [Fact]
    public void Login_can_be_refreshed_repeatedly()
    {
        var school = new BackendStub { Teachers = [new() { Id = "ada", FirstName = "Ada" }] };
        var controller = game.Game.Services.Create<LoginAccessController>(new OAuthManagerStub(school, new OAuthSettings()),
            new UserServiceStub<IUserInfo>(school, new NetworkStub { Delay = 0 }), new MemoryDataStorage(game.Game.Log));
        game.RunToEnd(() => controller.Login());
        // The second round matters, because a refresh that has ended must not stop the next one
        // from starting.
        for (var day = 1; day <= 2; day++)
        {
            // Moves the time of issue far into the past, so that the token counts as expired and
            // CheckOrRefreshToken has to get a new one.
            controller.AuthorizationToken!.IssuedAt = 1;
            game.RunToEnd(() => controller.CheckOrRefreshToken());
            Assert.False(controller.TokenExpired);
        }
    }

    /// <summary>A wrong class code is reported, even if the school just sends an empty response then.</summary>
    [Theory]
    [InlineData("")]
    [InlineData("null")]
    public void Empty_response_to_JoinGroup_means_not_found(string answer)
    {
        server.Answer = _ => (200, answer);
        // The address of the server ends with a slash, while GroupService gets its address without
        // one.
        var groups = new GroupService(server.Address.TrimEnd('/'), game.Game.Services.Get<WebRequests>()) { Authenticator = new FakeAuthenticator() };
        // The server reports success with 200. NotFound can only come from the way the game reads
        // the empty body.
        Assert.Equal(HttpStatusCode.NotFound, Assert.Throws<BackendException>(() => game.RunToEnd(() => groups.JoinGroup("CRAB"))).StatusCode);
        Assert.Equal("""{ "group_code": "CRAB" }""", Assert.Single(server.Requests).Text);
    }

    /// <summary>
    /// The columns are status, body, start of the message and whether the login server itself has
    /// refused the token. In these rows only invalid_grant counts as a refusal, be it with 400 or
    /// 200. Another error code, an HTML page, an empty body or broken JSON is a failure that says
    /// nothing about the token. Status 201 fails even with an access token in the body.
    /// </summary>
    [Theory]
    [InlineData(400, """{"error":"invalid_grant","error_description":"It is gone"}""", "Error 400 --> It is gone", true)]
    [InlineData(200, """{"error":"invalid_grant","error_description":"It is gone"}""", "Error : invalid_grant\nIt is gone", true)]
    [InlineData(400, """{"error":"invalid_client"}""", "Error 400 --> ", false)]
    [InlineData(201, """{"access_token":"a"}""", "Error 201 --> ", false)]
    [InlineData(307, "", "Error 307 --> ", false)]
    [InlineData(200, "<html>", "Error 200 --> Received an HTML page", false)]
    [InlineData(200, "", "The server has answered without a token", false)]
    [InlineData(200, """{"access_token":"a",""", "The response of the token endpoint can't be parsed", false)]
    [InlineData(200, """{"access_token":"a","refresh_token":["r"]}""", "The response of the token endpoint can't be parsed", false)]
    public void Token_refusal_is_accepted_only_from_login_server(int status, string body, string message, bool isRefused)
    {
        // Serves the row with 307. The redirect must not be followed, as that would send the
        // refresh token on to another address. The single request expected below proves it.
        server.Headers["Location"] = server.Address + "elsewhere";
        server.Answer = _ => (status, body);
        var settings = new OAuthSettings { TokenEndpoint = server.Address + "token", ClientId = "chess" };
        var manager = new OAuthManager(settings, game.Game.Services.Get<WebRequests>(), game.Game.Browser, game.Game.DeepLinks);
        var failure = Assert.Throws<OAuthException>(() => game.RunToEnd(() => manager.RefreshToken(new() { RefreshToken = "secret" })));
        Assert.StartsWith(message, failure.Message);
        Assert.Equal(isRefused, failure.IsRefused);
        Assert.Equal("grant_type=refresh_token&refresh_token=secret&client_id=chess", Assert.Single(server.Requests).Text);
        // The refresh token is "secret" here, so this finds any line of the log that gives it
        // away.
        Assert.DoesNotContain(game.Lines, line => line.Message.Contains("secret"));
    }

    /// <summary>
    /// Servers differ in the types they use. A lifetime may be a string, where "3600" is read as
    /// 3600 and an empty one as 0. A scope may be a list, even a nested one, and an object as token
    /// type does no harm.
    /// </summary>
    [Theory]
    [InlineData("""{"access_token":"a","refresh_token":"r","expires_in":"","issued_at":"2026-01-01T00:00:00Z","scope":["public"],"token_type":{}}""", 0)]
    [InlineData("""{"scope":["public",["device_sso"]],"access_token":"a","expires_in":"3600","refresh_token":"r"}""", 3600)]
    public void Login_succeeds_despite_unusual_token_response(string body, int lifetime)
    {
        server.Answer = _ => (200, body);
        var manager = new OAuthManager(
            new() { TokenEndpoint = server.Address + "token" }, game.Game.Services.Get<WebRequests>(), game.Game.Browser, game.Game.DeepLinks);
        AuthorizationToken? token = null;
        game.RunToEnd(async () => token = await manager.RefreshToken(new() { RefreshToken = "old" }));
        Assert.Equal(("a", "r", lifetime), (token!.AccessToken, token.RefreshToken, token.ExpiresIn));
    }

    /// <summary>If revoking fails for one of the two tokens, both are revoked again.</summary>
    [Fact]
    public void Failed_token_revocation_is_repeated()
    {
        // In the first round, the access token gets 503 and the refresh token 200, since only the
        // latter has "refresh_token" in its request. Once more than two requests are recorded,
        // both get 200.
        server.Answer = request => (server.Requests.Count > 2 || request.Text.Contains("refresh_token") ? 200 : 503, "");
        var manager = new OAuthManager(new() { RevokeTokenEndpoint = server.Address, ClientId = "chess" }, game.Game.Services.Get<WebRequests>(),
            game.Game.Browser, game.Game.DeepLinks);
        // The revocation runs in the background and returns nothing to wait for, so the test
        // watches the requests that reach the server.
        game.RunOnMainThread(() =>
            manager.RevokeInBackground(new() { AccessToken = "short", RefreshToken = "long" }, game.Game.Services.Get<RoutineScope>(), game.Game));
        game.WaitForExternal(() => server.Requests.Count == 4, 40);
        // Waiting on after the fourth request shows that success ends the repetition. A fifth
        // would break the comparison below.
        game.Wait(40);
        string[] sent = ["token=short&token_type_hint=access_token&client_id=chess", "token=long&token_type_hint=refresh_token&client_id=chess"];
        Assert.Equal([.. sent, .. sent], server.Requests.Select(request => request.Text));
    }

    /// <summary>
    /// Lets GroupService send requests without a login. It claims to be able to authenticate but
    /// adds no header.
    /// </summary>
    private sealed class FakeAuthenticator : IAuthenticator
    {
        public bool CanAuthenticate => true;

        public void AuthenticateRequestHeaders(IDictionary<string, string> headers)
        {
        }
    }
}
