/*
 * Checks how the game sends HTTP requests and how it reads the answers of services. Each test has
 * its own TestServer, whose Answer and Headers determine the reply and whose Requests record what
 * arrived, and a TestGame that provides WebRequests. Most tests pass Web.Send to game.RunToEnd,
 * which returns the answer or throws the failure. Those that must act while a request is under way
 * start it with RunOnMainThread and wait with WaitForExternal.
 */
using System.Collections.Concurrent;
using System.Net;
using System.Net.Sockets;
using System.Runtime.CompilerServices;
using Pawnhollow.Core;

namespace Pawnhollow.Tests;

public sealed class WebRequestsTests : IDisposable
{
    private readonly TestServer server = new();
    private readonly TestGame game = new(game => new CoreInstaller().Install(game.Services));

    private WebRequests Web => game.Game.Services.Get<WebRequests>();

    /// <summary>
    /// The game goes first, since its requests may still be waiting for the server.
    /// </summary>
    public void Dispose()
    {
        game.Dispose();
        server.Dispose();
    }

    /// <summary>Requests keep no cookies, because a server could take the next user of the device for the previous one.</summary>
    [Fact]
    public void WebRequests_keep_no_cookies()
    {
        server.Headers["Set-Cookie"] = "session=teacher; Path=/";
        // Sends two requests, one for each letter. The first receives the cookie, and only the
        // second could send it back.
        foreach (var _ in "12") game.RunToEnd(() => Web.Send(new HttpRequestMessage(HttpMethod.Get, server.Address)));
        Assert.All(server.Requests, request => Assert.Null(request.Headers["Cookie"]));
    }

    [Fact]
    public void WebRequestException_contains_response_of_server()
    {
        server.Answer = _ => (429, "slowly");
        server.Headers["Retry-After"] = "7";
        var failure = Assert.Throws<WebRequestException>(() => game.RunToEnd(() => Web.Send(new HttpRequestMessage(HttpMethod.Get, server.Address))));
        // The header is looked up in lower case although the server sent capitals: names of
        // headers are not case-sensitive.
        Assert.Equal((429, "slowly", "7"), (failure.StatusCode, failure.Body, failure.Headers["retry-after"]));
    }

    /// <summary>
    /// The game closes idle connections first. A server could do so just when the next request is sent, and that request would be lost.
    /// </summary>
    [Fact]
    public async Task WebRequests_close_idle_connection_before_server_does()
    {
        // A bare listener replaces the test server, because the test has to see when the
        // connection itself is closed. Port 0 lets the system choose a free one.
        using var listener = new TcpListener(IPAddress.Loopback, 0);
        listener.Start();
        var call = listener.AcceptTcpClientAsync(TestContext.Current.CancellationToken);
        var closed = Task.Run(async () =>
        {
            using var line = await call;
            var request = new byte[1000];
            Assert.NotEqual(0, await line.GetStream().ReadAsync(request));
            // A length of 0 completes the answer while the connection stays open and idle. The
            // next read returns 0 only when the game closes its end, as this side keeps the line
            // open until then.
            await line.GetStream().WriteAsync("HTTP/1.1 200 OK\r\nContent-Length: 0\r\n\r\n"u8.ToArray());
            return await line.GetStream().ReadAsync(request);
        }, TestContext.Current.CancellationToken);
        game.RunToEnd(() => Web.Send(new HttpRequestMessage(HttpMethod.Get, $"http://{listener.LocalEndpoint}/")));
        Assert.Equal(0, await closed.WaitAsync(TimeSpan.FromSeconds(30), TestContext.Current.CancellationToken));
    }

    /// <summary>The size in the response to a HEAD request is that of the file, which is not sent.</summary>
    [Fact]
    public void Head_request_accepts_file_above_size_limit()
    {
        // One letter above the limit: if the announced size counted for HEAD too, this request
        // would fail.
        server.Answer = _ => (200, new string('x', WebAnswer.DefaultMaxSize + 1));
        var answer = game.RunToEnd(() => Web.Send(new HttpRequestMessage(HttpMethod.Head, server.Address)));
        Assert.Equal($"{WebAnswer.DefaultMaxSize + 1}", answer.Headers["Content-Length"]);
    }

    [Fact]
    public void Text_of_response_has_no_byte_order_mark()
    {
        server.Answer = _ => (200, "\uFEFF{}");
        Assert.Equal("{}", game.RunToEnd(() => Web.Send(new HttpRequestMessage(HttpMethod.Get, server.Address))).Text);
    }

    /// <summary>Addresses come from a file that is edited by hand.</summary>
    [Theory]
    [InlineData("services/login")]
    [InlineData("ftp://127.0.0.1/login")]
    public void Invalid_address_is_reported_as_connection_failure(string address)
    {
        // The first address has no host and the second is not HTTP. Both must end in the same
        // exception as a lost connection, with status 0 because no server answered.
        var failure = Assert.Throws<WebRequestException>(() => game.RunToEnd(() => Web.Send(new HttpRequestMessage(HttpMethod.Get, address))));
        Assert.Equal((WebFailure.Connection, 0), (failure.Failure, failure.StatusCode));
    }

    [Fact]
    public void Redirect_is_followed_unless_caller_disables_it()
    {
        // The header goes out with every answer, but only the status 302 turns it into a redirect.
        server.Headers["Location"] = server.Address + "there";
        server.Answer = request => request.Path == "/there" ? (200, "here") : (302, "");
        WebAnswer Ask(bool follows) =>
            game.RunToEnd(() => Web.Send(new HttpRequestMessage(HttpMethod.Get, server.Address), followsRedirects: follows));
        Assert.Equal("here", Ask(true).Text);
        Assert.Equal((302, server.Address + "there"), (Ask(false).StatusCode, Ask(false).Headers["Location"]));
    }

    /// <summary>
    /// A redirect or an HTML page counts as a failure. Otherwise the data would be lost, or sent to a stranger: a report, a parent's
    /// address, a pupil's name.
    /// </summary>
    [Theory]
    [InlineData(302, "")]
    [InlineData(307, "")]
    [InlineData(200, " \n<!DOCTYPE html><title>We are back soon</title>")]
    public void Post_request_fails_on_redirect_or_HTML_page(int status, string answer)
    {
        // Status 307 asks for the same POST at the new address, which would hand the content to
        // the stranger. The page comes with status 200 and after white space, so neither the
        // status nor the first letter gives it away.
        server.Headers["Location"] = server.Address + "stranger";
        server.Answer = request => request.Path == "/stranger" ? (200, "thanks") : (status, answer);
        var post = new HttpRequestMessage(HttpMethod.Post, server.Address) { Content = new StringContent("Mia Berg") };
        Assert.Equal(status, Assert.Throws<WebRequestException>(() => game.RunToEnd(() => Web.Send(post))).StatusCode);
        // Just one request arrived, so the address of the redirect was never contacted.
        Assert.Single(server.Requests);
    }

    [Theory]
    [InlineData("""["a", "b"]""", null)]
    [InlineData("""["a", {"b": 1}]""", "String")]
    [InlineData("<html>", "String")]
    [InlineData("null", "String")]
    [InlineData("long", "20001 letters")]
    [InlineData("many", "one more than the 1000")]
    [InlineData("deep", "String")]
    public void Invalid_service_answer_throws_UnreadableAnswerException(string answer, string? complaint)
    {
        // The three names stand for texts too long for an attribute. The first two exceed their
        // limits by one: 20001 letters and 1001 entries. The third must end in an exception
        // instead of exhausting the stack.
        answer = answer switch
        {
            "long" => $"[\"{new string('a', 20_001)}\"]",
            "many" => $"[{string.Join(',', Enumerable.Repeat("\"a\"", 1001))}]",
            "deep" => new string('[', 100_000),
            _ => answer,
        };
        if (complaint is null) Assert.Equal(["a", "b"], ServiceAnswer.Read<string[]>(answer));
        else Assert.Contains(complaint, Assert.Throws<UnreadableAnswerException>(() => ServiceAnswer.Read<string[]>(answer)).Message);
    }

    /// <summary>Valid entries are used. If any entry was dropped, a missing item may still exist.</summary>
    [Theory]
    [InlineData("""[{"id": "a"}, {"id": "b"}]""", 2, true)]
    [InlineData("""[{"id": "a"}, null]""", 1, false)]
    [InlineData("""[{"name": "x"}, {"id": "a"}]""", 1, false)]
    [InlineData("""[{"id": null}, {"id": ""}]""", 0, false)]
    public void ReceivedList_drops_invalid_entries_and_is_incomplete(string answer, int count, bool isWhole)
    {
        var receivedList = ServiceAnswer.Read<ReceivedList<Pupil>>(answer);
        // The same flag is expected twice: only a complete list can prove that "c" doesn't exist.
        // In [{"id": "a"}, null] the dropped entry might have been "c", so the answer is no.
        Assert.Equal((count, isWhole, isWhole), (receivedList.Count, receivedList.IsComplete, receivedList.As(one => one.Id).IsKnownToLack("c")));
        if (count == 0) Assert.Throws<UnreadableAnswerException>(receivedList.ThrowIfNothingValid);
    }

    [Stored("Pupil")]
    private sealed class Pupil : IHasId
    {
        [Stored("id")] public string Id { get; set; } = "";
    }

    [Fact]
    public void Download_reports_its_progress()
    {
        var music = new string('m', 1_000_000);
        var rest = new TaskCompletionSource();
        server.Answer = _ => (200, music);
        // Holds back the rest of the body until the test completes this task.
        server.BodyDelay = rest.Task;
        List<float> progress = [];
        Task<WebAnswer>? answer = null;
        game.RunOnMainThread(() => answer = Web.Send(new HttpRequestMessage(HttpMethod.Get, server.Address), progress: new ProgressRecorder(progress.Add)));
        // Waits until half of the letters have been reported, and only then releases the rest.
        // This proves that progress is reported during the download and not just at its end.
        game.WaitForExternal(() => progress.LastOrDefault() == 0.5f);
        rest.SetResult();
        Assert.Equal(music.Length, game.RunToEnd(() => answer!).Bytes.Length);
        // Progress must never go back, and it ends at exactly 1.
        Assert.Equal(progress.Order(), progress);
        Assert.Equal(1, progress[^1]);
    }

    /// <summary>A cancelled request is not a failure. Otherwise the log would show one whenever a child leaves a screen early.</summary>
    [Fact]
    public void Stopped_request_leaves_no_unobserved_exception()
    {
        using var answered = new ManualResetEventSlim();
        // The server doesn't answer until the end of the test, so each request is still open when
        // it is stopped.
        server.Answer = _ =>
        {
            answered.Wait();
            return (200, "");
        };
        // The event is raised on another thread, which is why the bag is concurrent and the flag
        // is read with Volatile.
        var failures = new ConcurrentBag<Exception>();
        var known = new InvalidOperationException("Of this one nobody takes notice.");
        var isObserved = false;
        EventHandler<UnobservedTaskExceptionEventArgs> observe = (_, task) =>
        {
            // Other tests may leave failed tasks behind.
            if (task.Exception.InnerException is WebRequestException failure) failures.Add(failure);
            if (task.Exception.InnerException == known) isObserved = true;
        };
        TaskScheduler.UnobservedTaskException += observe;
        for (var i = 0; i < 3; i++) SendAndStop();
        // Only finished tasks can be collected and reported, so the stopped requests have to end
        // first.
        game.WaitForExternal(() => Web.PendingRequests == 0);
        // Once a later failure has been reported, those of the requests would have been, too.
        FailUnobserved(known);
        // A task reports its unobserved exception when it is finalized. Collecting is repeated
        // until the known failure has come through.
        game.WaitForExternal(() =>
        {
            GC.Collect();
            GC.WaitForPendingFinalizers();
            return Volatile.Read(ref isObserved);
        });
        // The event is static: a handler left attached would go on receiving failures from other
        // tests.
        TaskScheduler.UnobservedTaskException -= observe;
        answered.Set();
        Assert.Empty(failures);
    }

    /// <summary>
    /// A method of its own, so that no local variable of the test keeps the failed task alive.
    /// </summary>
    [MethodImpl(MethodImplOptions.NoInlining)]
    private static void FailUnobserved(Exception exception) => _ = Task.FromException(exception);

    /// <summary>Not inlined, so that no local variable keeps the request alive.</summary>
    [MethodImpl(MethodImplOptions.NoInlining)]
    private void SendAndStop()
    {
        var seen = server.Requests.Count;
        Routine asking = null!;
        game.RunOnMainThread(() => asking = game.Game.Services.Get<RoutineScope>().Run(() => Web.Send(new HttpRequestMessage(HttpMethod.Get, server.Address))));
        // The request has to reach the server before it is stopped, otherwise the test would only
        // cover one that was never sent.
        game.WaitForExternal(() => server.Requests.Count > seen);
        game.RunOnMainThread(asking.Stop);
        game.Step();
    }

    [Fact]
    public void Request_timeout_is_reported_as_connection_failure()
    {
        using var release = new ManualResetEventSlim();
        server.Answer = _ =>
        {
            // The limit lets the server finish even if an assertion fails before the release.
            release.Wait(10_000);
            return (200, "");
        };
        game.TestTimeProvider.FollowsGameTime = true;
        var failure = Assert.Throws<WebRequestException>(
            () => game.RunToEnd(() => Web.Send(new HttpRequestMessage(HttpMethod.Get, server.Address), 0.1)));
        Assert.Equal((WebFailure.Connection, 0, "Request timeout"), (failure.Failure, failure.StatusCode, failure.Message));

        // A cancellation by the caller must stay one and not turn into a WebRequestException like
        // the timeout above. ThrowsAny also accepts derived types such as TaskCanceledException.
        using var cancel = new CancellationTokenSource(50);
        Assert.ThrowsAny<OperationCanceledException>(
            () => game.RunToEnd(() => Web.Send(new HttpRequestMessage(HttpMethod.Get, server.Address), token: cancel.Token)));
        release.Set();
    }
}
