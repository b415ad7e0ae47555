/*
 * Drives the analytics services against a local test server and checks which events arrive, in
 * what batches and in what order. Start builds a game on the test's folder, so a second Start in
 * the same test finds the event queue that the first game stored there. Log adds events on the
 * main thread, and Sent waits for a number of requests and hands back the events of the last one.
 * LetPass is the counterpart for requests that must not come. Tests change server.Answer to make
 * the server fail or answer late.
 */
using Newtonsoft.Json.Linq;
using Pawnhollow.Core;

namespace Pawnhollow.Tests;

public sealed class AnalyticsTests : IDisposable
{
    private readonly TestServer server = new();
    /// <summary>
    /// Every game that one test starts shares this folder, which is what carries unsent events from
    /// one game to the next. xUnit creates the class anew for each test, so tests do not see each
    /// other's queue.
    /// </summary>
    private readonly string folder = Directory.CreateTempSubdirectory("pawnhollow-").FullName;

    public void Dispose()
    {
        // The server is stopped before the folder is deleted; the games are gone by then, as each
        // test disposes its own.
        server.Dispose();
        Directory.Delete(folder, true);
    }

    [Fact]
    public void Analytics_sends_fifth_event_then_every_tenth_in_batches()
    {
        using var game = Start();
        var analytics = Analytics(game);
        analytics.SetUserProperty("crowns", 3);
        // Four events stay below the first threshold of five, so the server must still be idle
        // after the wait.
        for (var i = 1; i <= 4; i++) Log(game, i);
        LetPass(game);
        Assert.Empty(server.Requests);
        Log(game, 5);
        // Changed after event 5 was logged but before its request is examined. The request must
        // still show 3 crowns, because an event keeps the user properties of the moment when it
        // was logged.
        analytics.SetUserProperty("crowns", 4);
        var sent = Sent(game, 1);
        Assert.Equal(["1", "2", "3", "4", "5"], sent.Select(one => (string?)one["event_type"]));
        // Compares names and order of the JSON members, so adding, renaming or moving a member of
        // the sent event breaks this test.
        Assert.Equal(["event_type", "event_properties", "time", "user_properties", "EventProperties", "EventType"],
            ((JObject)sent[0]).Properties().Select(member => member.Name));
        Assert.Equal("""{"where":"beach","second":1.5,"first":true}""", sent[0]["event_properties"]!.ToString(Newtonsoft.Json.Formatting.None));
        Assert.Equal((3, "Pawnhollow", true),
            ((int)sent[4]["user_properties"]!["crowns"]!, (string)sent[4]["user_properties"]!["app_name"]!,
                (bool)sent[4]["user_properties"]!["app_genuine"]!));
        // Events 6 to 14 are only nine since the last batch. Event 15 is the tenth and triggers
        // the second request.
        for (var i = 6; i <= 14; i++) Log(game, i);
        LetPass(game);
        Assert.Single(server.Requests);
        Log(game, 15);
        Assert.Equal(10, Sent(game, 2).Count);
        var request = server.Requests.First();
        Assert.Equal(("POST", "/2/httpapi", "*/*", "application/json"),
            (request.Method, request.Path, request.Headers["Accept"], request.Headers["Content-Type"]));
        game.ExpectNoFailures();
    }

    [Fact]
    public void Unsent_events_are_sent_oldest_first_at_next_start()
    {
        // The refused events must stay in the queue for the next game.
        server.Answer = _ => (500, "no");
        using (var game = Start())
        {
            for (var i = 1; i <= 45; i++) Log(game, i);
            // The logged status shows that the game has dealt with the refusal. Leaving the block
            // earlier could end the game while the request is still open.
            game.WaitForExternal(() => game.Lines.Any(line => line.Message.Contains("500")));
        }
        // Sent compares the total number of requests, so the list is emptied to let the next game
        // count from 1.
        server.Requests.Clear();
        server.Answer = _ => (200, "{}");
        using (var game = Start())
        {
            var sent = Sent(game, 1);
            // No event is logged in this game, so starting alone must send the stored ones. Of the
            // 45 events the first 30 fill one batch, and 15 remain for the third game.
            Assert.Equal(Enumerable.Range(1, 30).Select(i => $"{i}"), sent.Select(one => (string?)one["event_type"]));
            Assert.Equal("""{"where":"beach","second":1.5,"first":true}""", sent[0]["event_properties"]!.ToString(Newtonsoft.Json.Formatting.None));
        }
        server.Requests.Clear();
        using (var game = Start()) Assert.Equal(15, Sent(game, 1).Count);
    }

    [Fact]
    public void Events_are_neither_repeated_nor_lost_during_upload()
    {
        using var release = new ManualResetEventSlim();
        // The answer is held back until the test has filled the queue. The limit of ten seconds
        // keeps the server from hanging if the test fails before the release.
        server.Answer = _ =>
        {
            release.Wait(10_000);
            return (200, "{}");
        };
        using var game = Start(new AmplitudeWebSettings { MaxUnsentEventStorage = 20, MaxEventPerBatch = 10 });
        // The queue overflows and drops events that are just being sent.
        for (var i = 1; i <= 25; i++) Log(game, i);
        game.WaitForExternal(() => server.Requests.Count == 1);
        release.Set();
        // The second batch must be 6 to 15. If the game removed as many events as it had sent,
        // instead of those it had sent, it would also take out events that never left.
        var second = Sent(game, 2);
        Assert.Equal(Enumerable.Range(6, 10).Select(i => $"{i}"), second.Select(one => (string?)one["event_type"]));
    }

    [Fact]
    public void Events_being_sent_at_exit_are_not_sent_again()
    {
        // The delay keeps the request open while the game is being disposed.
        server.Answer = _ =>
        {
            Thread.Sleep(100);
            return (200, "{}");
        };
        using (var game = Start())
        {
            // Gives the exit ample time to wait for the delayed answer, so that the sent events
            // can be removed from the stored queue.
            game.Game.ShutdownTimeout = 60;
            for (var i = 1; i <= 5; i++) Log(game, i);
            game.WaitForExternal(() => server.Requests.Count == 1);
        }
        // A start sends whatever is still stored, so a second request would reveal events that
        // were kept although they had been sent.
        using (var game = Start()) LetPass(game);
        Assert.Single(server.Requests);
    }

    [Fact]
    public void Analytics_without_api_key_sends_nothing()
    {
        using var game = Start(new AmplitudeWebSettings(), withKey: false);
        // Thirty events pass the thresholds at 5, 15 and 25, so silence cannot come from too few
        // events.
        for (var i = 1; i <= 30; i++) Log(game, i);
        LetPass(game);
        Assert.Empty(server.Requests);
    }

    [Theory]
    [InlineData("pawnhollow-dev", "Ada")]
    [InlineData("pawnhollow", "***")]
    public void Analytics_log_hides_names_except_in_development_build(string product, string shown)
    {
        // BuildEnv reads this file from the assets folder, so it has to exist before the object is
        // created below.
        File.WriteAllText(Path.Combine(folder, "BuildEnv.json"), $$"""{"BUILD_PRODUCT_ID":"{{product}}"}""");
        using var game = new Game(new GameSettings { DataFolder = Path.Combine(folder, "data"), AssetsFolder = folder });
        var lines = new List<string>();
        var log = new Log();
        log.Written += entry => lines.Add(entry.Message);
        var analytics = new DebugLogAnalytics(log, new BuildEnv(game));
        analytics.Initialize("key", "Pawnhollow");
        analytics.LogEvent("Select Profile", new Dictionary<string, object> { ["profile_name"] = "Ada", ["crowns"] = 3 });
        analytics.LogEvent("Start", new Dictionary<string, object>());
        analytics.SetUserId("Ada");
        // The key is masked in both builds, while the profile name and the user ID depend on the
        // product. A harmless number such as the crowns stays readable in both.
        Assert.Equal(["Set API Key : ***; Set Project Name : Pawnhollow",
            $"Analytics Event: Select Profile with properties [profile_name] = {shown}, [crowns] = 3,",
            "Analytics Event: Start with properties ", $"Set user ID : {shown}"], lines);
    }

    [Fact]
    public void Unreadable_analytics_event_is_skipped()
    {
        using var game = Start();
        var storage = game.Game.Services.Get<IAppDataStorage>();
        // Properties are stored as name;type;value. In "a;b;c" the type b is unknown, which spoils
        // that event alone. In "a;string;b;c" only the first two semicolons separate, so the value
        // is "b;c".
        storage.Set("amplitudeQueue", new UnsentEvents
        {
            Events = [new() { EventType = "bad", UserProperties = ["a;b;c"] },
                new() { EventType = "good", EventProperties = ["a;string;b;c", "d;int;7"] }],
        });
        var good = Assert.Single(game.Game.Services.Get<AmplitudeWebUnsentEventStorer>().GetUnsentEvents());
        Assert.Equal(("b;c", 7), (good.EventProperties!["a"], good.EventProperties["d"]));
        Assert.Single(game.Lines, line => line.Message.Contains("left out"));
    }

    private static IAnalytics Analytics(TestGame game) => game.Game.Services.Get<IAnalytics>();

    /// <summary>
    /// The values cover a string, a float and a bool. 1.5 has an exact binary form, so the JSON
    /// text that the tests compare shows no rounding.
    /// </summary>
    private static void Log(TestGame game, int name) => game.RunOnMainThread(() =>
        Analytics(game).LogEvent($"{name}", new Dictionary<string, object> { ["where"] = "beach", ["second"] = 1.5f, ["first"] = true }));

    /// <summary>Waits long enough to notice a request that should not be sent.</summary>
    private static void LetPass(TestGame game)
    {
        var end = DateTime.UtcNow.AddMilliseconds(50);
        game.WaitForExternal(() => DateTime.UtcNow > end);
    }

    /// <summary>Waits for this number of requests and returns the events of the last one.</summary>
    private JArray Sent(TestGame game, int count)
    {
        // The number must match exactly and counts from the last time that the test cleared the
        // list.
        game.WaitForExternal(() => server.Requests.Count == count);
        var body = JObject.Parse(server.Requests.Last().Text);
        Assert.Equal("key", (string?)body["api_key"]);
        var events = (JArray)body["events"]!;
        var last = (string?)events[^1]!["event_type"];
        // A request reaches the server before the game has handled the answer. Waiting until the
        // last event has left the queue lets the caller log more or end the game without a race.
        // Events are told apart by type, so a test needs a different name for each.
        game.WaitForExternal(
            () => game.Game.Services.Get<AmplitudeWebUnsentEventStorer>().GetUnsentEvents().All(one => one.EventType != last));
        return events;
    }

    private TestGame Start(AmplitudeWebSettings? settings = null, bool withKey = true)
    {
        // Longer than in the game, because test machines can be slow.
        settings = (settings ?? new AmplitudeWebSettings()) with { Timeout = 60 };
        // The copy made by the with expression leaves the caller's settings as they are. Without a
        // key the endpoint is not set either.
        if (withKey) settings = settings with { ApiKey = "key", Endpoint = server.Address + "2/httpapi" };
        var game = new TestGame(folder, game =>
        {
            new CoreInstaller().Install(game.Services);
            // The storage writes to data/app.json below the shared folder, which is why the queue
            // outlives the game.
            game.Services.Bind<AppDataStorage>().As<IAppDataStorage>().From(services =>
                new AppDataStorage("app",
                    new ObjectFileStorer(services.Get<ISerializer<string>>(), game.Data, "data/app.json", game.Log), game.Log));
            new DataStorageManagerInstaller(new()).Install(game.Services);
            new AnalyticsInstaller(settings).Install(game.Services);
        });
        game.RunOnMainThread(() => Analytics(game).Initialize("", "Pawnhollow"));
        game.Step();
        return game;
    }
}
