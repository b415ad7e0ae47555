/*
 * Runs the game's login against the local services and checks what is left of it after faults,
 * restarts, cancellations and unusual redirects. Most tests use SchoolLogin, which connects a test
 * game, an OAuthManager, a LoginAccessController and the school services; its LogIn sets the name
 * and user type before the controller opens the login page. Calls into the game go through
 * RunToEnd, Begin or RunOnMainThread, while WaitForExternal waits for effects that arrive from
 * outside. The fixture's fault settings are shared by the tests, so a test that changes them must
 * restore them.
 */
using System.Net;
using System.Net.Sockets;
using System.Text;
using Pawnhollow.Backend;
using Pawnhollow.Core;
using Pawnhollow.LocalServices;

namespace Pawnhollow.Tests;

/// <summary>Logs in on the web page of the local login server, as users do.</summary>
public sealed class LoginTests(ServicesFixture fixture) : IClassFixture<ServicesFixture>
{
    /// <summary>
    /// Pairs each remaining fault with each of the two steps of a login, for example (ServerError,
    /// "/token") and (ServerError, "/me"). The first step gets the token, the second the user it
    /// belongs to.
    /// </summary>
    public static TheoryData<FaultMode, string> ServerFaults { get; } = new(
        from fault in Enum.GetValues<FaultMode>().Except([FaultMode.None, FaultMode.MissingItems])
        from step in new[] { "/token", "/me" }
        select (fault, step));

    private ServiceHost Services => fixture.Services;

    [Fact]
    public async Task Teacher_login_survives_expired_token_until_logout()
    {
        using var login = new SchoolLogin(Services.Addresses);
        var user = login.LogIn("Ada Berg", "user");
        Assert.Equal(("teacher-ada", "Ada Berg"), (user.Id, user.UserName));
        var token = login.Controller.AuthorizationToken!;
        Assert.Equal("teacher-ada", JwtTokenDecoder.ExtractUserIdFromToken(token.AccessToken));
        var classes = login.Game.RunToEnd(() => login.Groups.GetGroupsInfo());
        Assert.Contains(classes, one => one is { Name: "1 A", Code: "CRAB1", Profiles.Count: > 1 });

        // This token is used only after it has expired: on a busy machine it could expire during a request.
        Services.FaultInjection.SchoolTokenLifetime = TimeSpan.FromSeconds(2);
        // Refreshes through the manager instead of the controller, then writes the result into the
        // token object that the controller holds. The controller thus has a token that lasts two
        // seconds.
        token.Refresh(login.Game.RunToEnd(() => login.Manager.RefreshToken(token)), login.Game.TestTimeProvider);
        // Restored before the wait, because the refresh further down needs a token that does not
        // expire again before the next request.
        Services.FaultInjection.SchoolTokenLifetime = TimeSpan.FromHours(1);
        // Real time has to pass here: 2100 ms is just over the lifetime of two seconds.
        await Task.Delay(2100, TestContext.Current.CancellationToken);
        Assert.True(login.Controller.TokenExpired);
        // The group service passes the 401 on and does not refresh the token itself. Only the call
        // to CheckOrRefreshToken below makes requests work again.
        var refusal = Assert.Throws<BackendException>(() => login.Game.RunToEnd(() => login.Groups.GetGroupsInfo()));
        Assert.Equal(HttpStatusCode.Unauthorized, refusal.StatusCode);
        Assert.Equal(user, login.Game.RunToEnd(() => login.Controller.CheckOrRefreshToken()));
        Assert.False(login.Controller.TokenExpired);
        login.Game.RunToEnd(() => login.Groups.GetGroupsInfo());

        // Both strings are taken before the logout, so that the server can still be asked about
        // them once the controller has given up the login.
        var (given, access) = (new AuthorizationToken { RefreshToken = token.RefreshToken }, token.AccessToken);
        login.Game.RunToEnd(() => login.Manager.RefreshToken(given));
        login.Game.RunToEnd(() => login.Controller.Logout());
        // Without a login, the token counts as expired.
        Assert.Equal((false, true), (login.Controller.LoggedIn, login.Controller.TokenExpired));
        login.Game.WaitForExternal(() => IsRevoked(login, given));
        using var finder = new ServiceClient();
        finder.UseToken(access);
        // Both tokens are revoked in the background, one after the other.
        login.Game.WaitForExternal(() => finder.Request("GET", Services.Addresses.School.Host + "/api/v2/users/me").GetAwaiter().GetResult().Status == 401);
    }

    [Fact]
    public void Unencrypted_login_in_data_storage_is_encrypted()
    {
        using var login = new SchoolLogin(Services.Addresses);
        login.LogIn("Ada Berg", "user");
        var secrets = login.Game.Game.Services.Get<Secrets>();
        // Recreates the state of an unencrypted login: the value goes into plain storage and the
        // secret is deleted. Without the deletion, the check for the secret below would pass even
        // if nothing had been moved.
        login.Storage.SetString(LoginAccessController.Key, secrets.Find(LoginAccessController.Key)!);
        secrets.Delete(LoginAccessController.Key);
        // Start has already run once in the constructor of SchoolLogin. This second call finds the
        // plain value, as a new start of the game would.
        login.Game.RunOnMainThread(login.Controller.Start);
        Assert.NotNull(secrets.Find(LoginAccessController.Key));
        Assert.False(login.Storage.HasKey(LoginAccessController.Key));
    }

    [Fact]
    public void Pupil_joins_class_by_its_code()
    {
        using var login = new SchoolLogin(Services.Addresses);
        Assert.Equal("Leo", login.LogIn("Leo", "profile").UserName);
        Assert.Empty(login.Game.RunToEnd(() => login.Groups.GetGroupsInfo()));
        // The last code contains quotes. Pasted unescaped into a JSON string it would end the
        // string after CRAB1, which is a valid code, and add a second property. NotFound shows
        // that the server got it as one unknown code.
        foreach (var code in new[] { "crab", "", "CRAB1\", \"x\": \"" })
        {
            var failure = Assert.Throws<BackendException>(() => login.Game.RunToEnd(() => login.Groups.JoinGroup(code)));
            Assert.Equal(HttpStatusCode.NotFound, failure.StatusCode);
        }
        var joined = login.Game.RunToEnd(() => login.Groups.JoinGroup("SHEL2"));
        Assert.Equal("2 B", joined.Name);
        // The expected pupil is a new object, so this check relies on comparison by value.
        Assert.Contains(new UserStudentInfo { Id = "pupil-leo", UserName = "Leo" }, joined.Profiles);
        Assert.Equal([joined], login.Game.RunToEnd(() => login.Groups.GetGroupsInfo()));
        Assert.Equal("Leo B", login.Game.RunToEnd(() => login.Students.UpdateStudent(new() { Id = "pupil-leo", UserName = "Leo B" })).UserName);
        // Restores the name, because the services and their users are shared with the other tests,
        // and the login page is given users by name.
        login.Game.RunToEnd(() => login.Students.UpdateStudent(new() { Id = "pupil-leo", UserName = "Leo" }));
        // A pupil's login does not give access to the data of another pupil.
        Assert.Throws<BackendException>(() => login.Game.RunToEnd(() => login.Students.GetStudent("pupil-mia")));
    }

    [Theory]
    [MemberData(nameof(ServerFaults))]
    public void Server_fault_neither_logs_user_in_nor_out(FaultMode faultMode, string step)
    {
        using var login = new SchoolLogin(Services.Addresses);
        // Switches the fault together with the clock and the timeout that suit it.
        void SetFault(FaultMode to)
        {
            // With these two faults only the timeout ends a request, so it is cut to 2 seconds and
            // the test clock follows game time. The other faults answer by themselves and keep 60
            // seconds, so that a slow machine does not cause a timeout instead of the intended
            // failure.
            var neverEnds = to is FaultMode.Slow or FaultMode.Endless;
            (Services.FaultInjection.FaultMode, login.Game.TestTimeProvider.FollowsGameTime, login.Timeout) = (to, neverEnds, neverEnds ? 2 : 60);
        }

        // Limits the fault to one step. With "/me" the token is still issued, and the login fails
        // only when the user is requested.
        Services.FaultInjection.PathFilter = step;
        try
        {
            SetFault(faultMode);
            // IsRefused separates a server that said no from one that failed. A fault must not
            // look like a refusal, or the game would discard a login that is still valid.
            Assert.False(Assert.Throws<LoginAccessException>(() => login.LogIn("Ada Berg", "user")).IsRefused);
            // The failed attempt must also leave the LoggingIn state, since a login that is still
            // under way blocks the next one.
            Assert.Equal((false, false), (login.Controller.LoggedIn, login.Controller.LoggingIn));
            SetFault(FaultMode.None);
            login.LogIn("Ada Berg", "user");
            SetFault(faultMode);
            Assert.False(Assert.Throws<LoginAccessException>(() => login.Game.RunToEnd(() => login.Controller.RefreshToken())).IsRefused);
            // The failed refresh leaves the current user in place, and the refresh after the fault
            // shows that the kept token still works.
            Assert.Equal("Ada Berg", login.Controller.CurrentUser!.UserName);
            SetFault(FaultMode.None);
            login.Game.RunToEnd(() => login.Controller.RefreshToken());

            // The logout must work even if the server fails.
            Services.FaultInjection.PathFilter = "";
            SetFault(faultMode);
            // Shows that the fault now hits other requests as well, before the logout is tried
            // under the same conditions.
            Assert.ThrowsAny<Core.ServiceException>(() => login.Game.RunToEnd(() => login.Groups.JoinGroup("CRAB1")));
            login.Game.RunToEnd(() => login.Controller.Logout());
            Assert.False(login.Controller.LoggedIn);
            // If the server reports success, the content of its response does not matter.
            if (faultMode is not (FaultMode.TooManyItems or FaultMode.TooLongText or FaultMode.TooDeepNesting or FaultMode.WrongType or FaultMode.Truncated))
                login.Game.WaitForExternal(() => login.Game.Lines.Any(line => line.Message.Contains("Revoking the token failed")));
        }
        finally
        {
            // Runs after a failed assertion too; otherwise the fault would carry over into the
            // tests that share this fixture.
            fixture.ResetFaults();
        }
    }

    /// <summary>The user is still known the next day, after a restart of the game and of the services.</summary>
    [Fact]
    public async Task User_stays_logged_in_without_connection()
    {
        // The login is passed from one game to the next only through this folder. Each game is
        // disposed before the next one opens it.
        var folder = Directory.CreateTempSubdirectory("pawnhollow-").FullName;
        using (var login = new SchoolLogin(Services.Addresses, folder)) login.LogIn("Mia", "profile");
        await fixture.WhileStopped(() =>
        {
            using var login = new SchoolLogin(Services.Addresses, folder);
            // The user is known without any request, because the services are stopped at this
            // point.
            Assert.Equal("Mia", login.Controller.CurrentUser!.UserName);
            // A missing connection is not a refusal, so the controller stays logged in, as the
            // last check of this block confirms.
            Assert.False(Assert.Throws<LoginAccessException>(() => login.Game.RunToEnd(() => login.Controller.RefreshToken())).IsRefused);
            Assert.Throws<BackendNetworkException>(() => login.Game.RunToEnd(() => login.Groups.GetGroupsInfo()));
            Assert.True(login.Controller.LoggedIn);
        });
        using (var login = new SchoolLogin(Services.Addresses, folder))
        {
            // LogIn normally sets the user type but is not called on this game.
            // LoggedInUserService reads it to choose between the pupil and the teacher service,
            // and Mia is a pupil.
            login.Manager.Settings.AdditionalAuthorizationParameters["user_type"] = "profile";
            Assert.Equal("Mia", login.Game.RunToEnd(() => login.Controller.RefreshToken()).UserName);
            login.Game.RunToEnd(() => login.Controller.Logout());
        }
        var files = Directory.GetFiles(folder, "*", SearchOption.AllDirectories);
        // After the logout, no file in the folder may contain the pupil's id in readable form.
        Assert.DoesNotContain(files, file => File.ReadAllText(file).Contains("pupil-mia"));
        using (var login = new SchoolLogin(Services.Addresses, folder)) Assert.False(login.Controller.LoggedIn);
        Directory.Delete(folder, true);
    }

    /// <summary>The server invalidates the old token as soon as it sends the new one.</summary>
    [Fact]
    public void Exit_during_token_refresh_keeps_user_logged_in()
    {
        var folder = Directory.CreateTempSubdirectory("pawnhollow-").FullName;
        string before;
        using (var login = new SchoolLogin(Services.Addresses, folder))
        {
            login.LogIn("Mia", "profile");
            before = login.Controller.AuthorizationToken!.RefreshToken;
            // Gives the exit enough time for the refresh that is still running, even on a slow
            // machine.
            login.Game.Game.ShutdownTimeout = 60;
            // Only starts the refresh. The end of the using block then closes the game while the
            // request is under way.
            login.Game.RunOnMainThread(() => _ = login.Controller.RefreshToken());
        }
        using (var login = new SchoolLogin(Services.Addresses, folder))
        {
            // A different token shows that the exit waited for the answer and stored it. The
            // refresh below shows that the server accepts it.
            Assert.NotEqual(before, login.Controller.AuthorizationToken!.RefreshToken);
            Assert.Equal("Mia", login.Game.RunToEnd(() => login.Controller.RefreshToken()).UserName);
        }
        Directory.Delete(folder, true);
    }

    /// <summary>A slow server rejects the login of a teacher who has logged out. This must not log out the next one.</summary>
    [Fact]
    public void Late_rejection_of_previous_user_does_not_affect_next_one()
    {
        using var login = new SchoolLogin(Services.Addresses);
        login.LogIn("Ada Berg", "user");
        var token = login.Controller.AuthorizationToken!;
        var answer = new TaskCompletionSource();
        (Services.FaultInjection.PathFilter, Services.FaultInjection.RequestGate) = ("/token", answer.Task);
        var late = login.Game.Begin(() => login.Controller.RefreshToken());
        // The request must have reached the gate before the faults are reset. Otherwise it could
        // pass without delay, and nothing would arrive late.
        login.Game.WaitForExternal(() => Services.FaultInjection.DelayedCount > 0);
        // Opens the way for the logout and the next login. The request already held still waits
        // for the answer task.
        fixture.ResetFaults();
        login.Game.RunToEnd(() => login.Controller.Logout());
        // The old token must be revoked before the held request continues, so that the server
        // rejects it.
        login.Game.WaitForExternal(() => IsRevoked(login, token));
        login.LogIn("Ben Holm", "user");
        answer.SetResult();
        var failure = Assert.Throws<LoginAccessException>(() => login.Game.RunToEnd(() => late));
        // The server's answer is a refusal, but the controller does not report it as one, because
        // it concerns a login that has since been replaced.
        Assert.Equal((true, false), (OAuthException.IsRefusal(failure), failure.IsRefused));
    }

    [Fact]
    public async Task Login_accepts_only_redirect_with_matching_state()
    {
        using var login = new SchoolLogin(Services.Addresses);
        using var outside = new HttpClient();
        Task<IUserInfo>? waiting = null;
        using var cancel = new CancellationTokenSource();
        login.Game.RunOnMainThread(() => waiting = login.Controller.Login(cancel.Token));
        // A second login is rejected while the first still waits for its redirect.
        Assert.Throws<LoginAccessException>(() => login.Game.RunToEnd(() => login.Controller.Login()));
        cancel.Cancel();
        // The state is free as soon as the cancellation is requested, before the waiting task has
        // been run to its end.
        Assert.False(login.Controller.LoggingIn);
        Assert.ThrowsAny<OperationCanceledException>(() => login.Game.RunToEnd(() => waiting!));

        login.Game.RunOnMainThread(() => waiting = login.Controller.Login());
        var back = System.Web.HttpUtility.ParseQueryString(new Uri(login.Manager.Page!).Query)["redirect_uri"];
        // Browsers request this icon on their own. It must not be taken for the redirect and end
        // the login.
        Assert.Equal(HttpStatusCode.NotFound, (await outside.GetAsync(back + "favicon.ico")).StatusCode);
        // Covers a wrong, an empty and a missing state. Each gets NotFound, and the login goes on
        // waiting.
        foreach (var guess in new[] { "?session_state=1&code=stolen&state=guessed", "?error=access_denied&state=", "?code=stolen" })
            Assert.Equal(HttpStatusCode.NotFound, (await outside.GetAsync(back + guess)).StatusCode);
        Assert.True(login.Controller.LoggingIn);
        // The true state is part of the address of the login page. With it, even a redirect that
        // reports an error is accepted and ends the attempt.
        var state = System.Web.HttpUtility.ParseQueryString(new Uri(login.Manager.Page!).Query)["state"];
        Assert.Contains("go back", await outside.GetStringAsync(back + "?session_state=1&error=closed&state=" + state));
        Assert.Contains("closed", Assert.Throws<LoginAccessException>(() => login.Game.RunToEnd(() => waiting!)).InnerException!.Message);

        login.BrowserDriver.Name = "Nobody";
        var refusal = Assert.Throws<LoginAccessException>(() => login.Game.RunToEnd(() => login.Controller.Login()));
        Assert.Contains("access_denied", refusal.InnerException!.Message);
        // The code from the rejected redirects must not show up in the log.
        Assert.DoesNotContain(login.Game.Lines, line => line.Message.Contains("stolen"));
    }

    /// <summary>A teacher cancels because the browser opens slowly, tries again, and logs in on the first of the two pages.</summary>
    [Fact]
    public void Login_succeeds_on_page_of_cancelled_attempt()
    {
        // Another test may take the default port between the two attempts.
        var school = Services.Addresses.School;
        using var login = new SchoolLogin(new ServiceAddresses
        {
            School = new SchoolAddresses { Host = school.Host, Login = school.Login with { RedirectUri = FindFreeAddress() } },
        });
        login.Manager.Settings.AdditionalAuthorizationParameters["user_type"] = "user";
        var pages = new List<string>();
        // Replaces the opener that SchoolLogin sets. The first page is only recorded; when the
        // second one opens, the user logs in on the first, so the redirect carries the state of
        // the cancelled attempt.
        login.Game.Game.Browser.Opener = page =>
        {
            pages.Add(page);
            if (pages.Count == 2) login.BrowserDriver.Open(pages[0]);
            return true;
        };
        login.BrowserDriver.Name = "Ada Berg";
        using var cancel = new CancellationTokenSource();
        login.Game.RunOnMainThread(() => _ = login.Controller.Login(cancel.Token));
        login.Game.WaitForExternal(() => pages.Count == 1);
        cancel.Cancel();
        // Lets the game deal with the cancellation before the second attempt starts.
        login.Game.Wait(1);
        Assert.Equal("Ada Berg", login.Game.RunToEnd(() => login.Controller.Login(), within: 60).UserName);
    }

    /// <summary>A parent cancels the login here, and signs in to another game that runs on this computer.</summary>
    [Fact]
    public void Cancelled_login_frees_its_port_for_another_game()
    {
        using var login = new SchoolLogin(Services.Addresses);
        var settings = login.Manager.Settings with { RedirectUri = FindFreeAddress() };
        // Each round has its own manager but the same redirect address. The second round can
        // listen there only if the cancelled first one has released the port.
        for (var i = 0; i < 2; i++)
        {
            var manager = new OAuthManager(settings, login.Game.Game.Services.Get<WebRequests>(), login.Game.Game.Browser, login.Game.Game.DeepLinks);
            using var cancel = new CancellationTokenSource();
            Task<AuthorizationToken>? waiting = null;
            login.Game.RunOnMainThread(() => waiting = manager.Authenticate(cancel.Token));
            cancel.Cancel();
            Assert.ThrowsAny<OperationCanceledException>(() => login.Game.RunToEnd(() => waiting!));
        }
    }

    /// <summary>Some users close the tab right after the login, and some browsers then cancel the page's other requests.</summary>
    [Fact]
    public void Login_succeeds_even_if_browser_closes_at_once()
    {
        using var login = new SchoolLogin(Services.Addresses);
        // Redirects are not followed, so that the test can read the address and send that request
        // itself.
        using var browser = new HttpClient(new HttpClientHandler { AllowAutoRedirect = false });
        login.Manager.Settings.AdditionalAuthorizationParameters["user_type"] = "user";
        login.Game.Game.Browser.Opener = page =>
        {
            // Runs in the background so that the opener returns at once and the game can go on to
            // wait for the redirect.
            _ = Task.Run(async () =>
            {
                using var answer = await browser.GetAsync(page + "&person=teacher-ada");
                var back = answer.Headers.Location!;
                await RequestAndDisconnect(new Uri(back, "favicon.ico"));
                await RequestAndDisconnect(back);
            });
            return true;
        };
        Assert.Equal("Ada Berg", login.Game.RunToEnd(() => login.Controller.Login(), within: 60).UserName);

        static async Task RequestAndDisconnect(Uri address)
        {
            // Lingering for zero seconds makes closing reset the connection at once. The game
            // receives the request but can no longer count on delivering its answer.
            using var line = new TcpClient { LingerState = new(true, 0) };
            await line.ConnectAsync(address.Host, address.Port);
            // A minimal request written by hand; the empty line at its end completes the headers.
            // The answer is never read.
            await line.GetStream().WriteAsync(Encoding.ASCII.GetBytes($"GET {address.PathAndQuery} HTTP/1.1\r\nHost: {address.Authority}\r\n\r\n"));
        }
    }

    /// <summary>With a custom URL scheme as redirect address, the system passes the redirect to the game as a link.</summary>
    [Fact]
    public void Login_redirect_can_arrive_as_deep_link()
    {
        var school = Services.Addresses.School.Login;
        using var game = new TestGame(game => new Core.CoreInstaller().Install(game.Services));
        var settings = new OAuthSettings
        {
            AuthorizationEndpoint = school.AuthorizationEndpoint,
            TokenEndpoint = school.TokenEndpoint,
            ClientId = school.ClientId,
            RedirectUri = "pawnhollow://login",
        };
        var manager = new OAuthManager(settings, game.Game.Services.Get<Core.WebRequests>(), game.Game.Browser, game.Game.DeepLinks);
        using var browser = new HttpClient(new HttpClientHandler { AllowAutoRedirect = false });
        game.Game.Browser.Opener = page =>
        {
            // This link has a code but a different address and no state. The login must ignore it
            // and wait for the right link.
            game.Game.DeepLinks.Open("pawnhollow://play?code=1");
            _ = Task.Run(async () =>
            {
                using var answer = await browser.GetAsync(page + "&person=parent-eva");
                // Hands the redirect address to the game as a link, where a browser would have
                // requested it over HTTP.
                game.Game.DeepLinks.Open(answer.Headers.Location!.AbsoluteUri);
            });
            return true;
        };
        Assert.Equal("parent-eva", JwtTokenDecoder.ExtractUserIdFromToken(game.RunToEnd(() => manager.Authenticate()).AccessToken));
    }

    /// <summary>A parent who has logged in to one of the publisher's games is known in the next.</summary>
    [Fact]
    public void Other_game_of_family_gets_its_own_token()
    {
        using var game = new TestGame(game => new Core.CoreInstaller().Install(game.Services));
        using var browserDriver = new BrowserDriver { Name = "Eva Lind" };
        game.Game.Browser.Opener = browserDriver.Open;
        var web = game.Game.Services.Get<Core.WebRequests>();
        var manager = new OAuthManager(Services.Addresses.Family.Login, web, game.Game.Browser, game.Game.DeepLinks);
        var token = game.RunToEnd(() => manager.Authenticate());
        token.Stamp(game.TestTimeProvider);
        // The server grants about 30 days; one day of tolerance on either side absorbs differences
        // between the clocks.
        Assert.InRange(token.ExpiresAt!.Value, game.TestTimeProvider.Now.AddDays(29), game.TestTimeProvider.Now.AddDays(31));
        // The second token is obtained without opening a page, from the id token and the device
        // secret of the first login.
        var other = game.RunToEnd(() => manager.ExchangeToken(token.IdToken, token.DeviceSecret));
        Assert.NotEqual(token.AccessToken, other.AccessToken);
        Assert.Equal("parent-eva", JwtTokenDecoder.ExtractUserIdFromToken(other.AccessToken));
        // Each entry holds an id token, a device secret and the error code expected for them. Only
        // 91, the answer to the malformed id token, counts as a refusal below.
        var wrong = new[] { (token.IdToken, "", 214), (token.IdToken, "wrong", 214), ("a.b.c", token.DeviceSecret, 91) };
        foreach (var (id, secret, code) in wrong)
        {
            var refusal = Assert.Throws<OAuthException>(() => game.RunToEnd(() => manager.ExchangeToken(id, secret)));
            Assert.Equal((code, code == 91), (refusal.ErrorCode, refusal.IsRefused));
        }
    }

    /// <summary>
    /// A server may omit the lifetime of a token and the refresh token. Without them, the token does not count as expired.
    /// </summary>
    [Theory]
    [InlineData(3600, 0, "next", false)]
    [InlineData(3600, 2, "next", true)]
    [InlineData(0, 9999, "next", false)]
    [InlineData(3600, 2, "", false)]
    public void Token_expires_after_lifetime_sent_by_server(int seconds, int hoursAgo, string refreshToken, bool hasExpired)
    {
        // Issue and check use the same test clock, so the result depends on the parameters alone.
        // A token for 3600 seconds issued 2 hours ago ran out an hour ago and counts as expired,
        // but not if its refresh token is empty.
        var testTimeProvider = new TestTimeProvider();
        var token = new AuthorizationToken { ExpiresIn = seconds, RefreshToken = refreshToken, IssuedAt = testTimeProvider.Now.AddHours(-hoursAgo).Ticks };
        Assert.Equal(hasExpired, token.HasExpired(testTimeProvider));
    }

    /// <summary>
    /// Ticks of -1 and long.MaxValue lie outside the range of DateTime. One tick plus int.MaxValue
    /// seconds, about 68 years, ends in the first century, and one day minus about 68 years falls
    /// before the earliest date. None of them may throw.
    /// </summary>
    [Theory]
    [InlineData(-1, int.MaxValue)]
    [InlineData(1, int.MaxValue)]
    [InlineData(long.MaxValue, int.MaxValue)]
    [InlineData(TimeSpan.TicksPerDay, int.MinValue)]
    public void Token_with_invalid_time_counts_as_expired(long issuedAt, int seconds) =>
        Assert.True(new AuthorizationToken { ExpiresIn = seconds, RefreshToken = "next", IssuedAt = issuedAt }.HasExpired(new TestTimeProvider()));

    private static string FindFreeAddress()
    {
        using var probe = new TcpListener(IPAddress.Loopback, 0);
        probe.Start();
        return $"http://{probe.LocalEndpoint}/";
    }

    /// <summary>
    /// Finds out by trying to refresh with the token. If that works, the server has issued a new
    /// token, which is dropped here. Only a refusal counts as revoked; another OAuth error fails
    /// the test.
    /// </summary>
    private static bool IsRevoked(SchoolLogin login, AuthorizationToken token)
    {
        try
        {
            login.Game.RunToEnd(() => login.Manager.RefreshToken(token));
            return false;
        }
        catch (OAuthException exception)
        {
            Assert.True(exception.IsRefused);
            return true;
        }
    }
}
