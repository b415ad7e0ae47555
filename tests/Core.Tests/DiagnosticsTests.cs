using System.IO.Compression;
using System.Text;
using System.Text.RegularExpressions;
using Pawnhollow.Core;

namespace Pawnhollow.Tests;

public sealed class DiagnosticsTests : IDisposable
{
    private readonly TestServer server = new();
    private readonly TestGame game;

    public DiagnosticsTests() => game = new TestGame(game =>
    {
        new CoreInstaller().Install(game.Services);
        game.Services.Bind<IAuthenticator>().From(new Authenticator());
        new DiagnosticsInstaller(new DiagnosticsReporterSettings(server.Address + "report")).Install(game.Services);
    });

    private DiagnosticsReporter Reporter => game.Game.Services.Get<DiagnosticsReporter>();

    public void Dispose()
    {
        game.Dispose();
        server.Dispose();
    }

    [Fact]
    public void Diagnostics_report_contains_no_secrets_or_child_names()
    {
        Write("data/app.json", """{"dataKeys":["a","LoginAccess.Save","b"],"dataValues":[{"w":"1"},{"$type":"StringWrapper","wrapped":"token"},{"w":"2"}]}""");
        Write("data/app.json.unreadable-1", """{"dataKeys":["LoginAccess.Save"],"dataValues":[{"wrapped":"tok""");
        Write("data/children.json",
            """{"profiles":[{"id":"1","nickname":"Ze\"n \\o"},{"id":"2", "nickname" : "Åse","newNickname":"Åse 2","birthday":[2019,4,9]}],"groups":[{"name":"3b","code":"QX7P"}],"email":"a@b.test","coins":7}""");
        Write("data/children.json.unreadable-1", """[{"id":"1","nickname":"Ze\""");
        Write("data/.hidden", "x");
        Write("data/sub/.keep", "kept");
        Write("elsewhere.json", "x");
        game.Game.Services.Get<Secrets>().Set("token", "hunter2");
        game.Game.Log.Info("Nothing lies under \"LoginAccess.Save\".");
        game.Game.Log.Info($"{Environment.GetFolderPath(Environment.SpecialFolder.UserProfile)}/saves is full.");
        List<float> progress = [];
        Report("The crab æ is stuck", new ProgressRecorder(progress.Add));

        var request = Assert.Single(server.Requests);
        Assert.Equal("Bearer 1234", request.Headers["Authorization"]);
        Assert.Equal(
            ["File", "message", "version", "isEditor", "buildProductId", "bundleId", "os", "deviceModel", "deviceName", "processorType",
            "systemMemorySize", "graphicsMemorySize", "graphicsDeviceName", "graphicsDeviceVendor", "graphicsDeviceVersion",
            "graphicsDeviceType"],
            Regex.Matches(request.Raw, " name=\"(\\w+)\"").Select(match => match.Groups[1].Value));
        Assert.Contains("; filename=\"DiagnosticsReport.zip\"\r\n", request.Raw);
        Assert.Contains("The crab æ is stuck", request.Text);
        Assert.Equal(1, progress[^1]);

        var files = Unpack(request);
        Assert.Equal(["app.json", "children.json", "children.json.unreadable-1", "debugger.log", "sub/.keep"], files.Keys.Order(StringComparer.Ordinal));
        Assert.Equal(
            """{"profiles":[{"id":"1","nickname":""},{"id":"2", "nickname" : "","newNickname":"","birthday":[]}],"groups":[{"name":"3b","code":""}],"email":"","coins":7}""",
            files["children.json"]);
        Assert.Equal("[{\"id\":\"1\",\"nickname\":\"", files["children.json.unreadable-1"]);
        Assert.Equal("""{"dataKeys":["a","b"],"dataValues":[{"w":"1"},{"w":"2"}]}""", files["app.json"]);
        Assert.Contains("Log: Nothing lies under", files["debugger.log"]);
        Assert.Contains("Log: ~/saves is full.", files["debugger.log"]);
    }

    /// <summary>
    /// Many computers are named after a child, so that name is removed. The rest often tells the model, which helps to find a fault.
    /// </summary>
    [Theory]
    [InlineData("NORAS-PC", "Nora Berg", "…S-PC")]
    [InlineData("Ase-Laptop", "Åse", "…-Laptop")]
    [InlineData("LAB-3", "B", "LAB-3")]
    public void Computer_name_is_redacted_if_it_contains_child_name(string computer, string child, string expected) =>
        Assert.Equal(expected, Redaction.Redact([child, "Bo"], computer));

    /// <summary>Records are stored as text in other records, on several levels.</summary>
    [Theory]
    [InlineData("""{"nickname":"A \"B\" \\","coins":1}""")]
    [InlineData("""{"code":["AB"],"coins":1}""")]
    public void Redaction_removes_names_from_nested_records(string record)
    {
        for (var depth = 0; depth < 4; depth++)
        {
            var rest = Redaction.Redact(record);
            Assert.DoesNotContain('B', rest);
            Assert.Contains("coins", rest);
            record = $"{{\"a\":{FieldJsonSerializer.Untyped.Serialize(record)}}}";
        }
    }

    [Fact]
    public void Report_of_whole_data_folder_contains_no_secrets()
    {
        game.Game.Services.Get<Secrets>().Set("token", "hunter2");
        foreach (var source in new[] { "", "." })
        {
            var builder = game.Game.Services.Create<DiagnosticsFolderReportBuilder>(new DiagnosticsFolderSettings { SourceFolder = source });
            using var archive = new ZipArchive(new MemoryStream(builder.GetData().Archive));
            Assert.Contains("data/debugger.log", archive.Entries.Select(entry => entry.FullName));
            Assert.DoesNotContain(archive.Entries, entry => new StreamReader(entry.Open()).ReadToEnd().Contains("hunter2"));
        }
    }

    [Fact]
    public void Report_is_sent_without_unreadable_file()
    {
        Write("data/app.json", "{}");
        using (var large = File.Create(game.Game.Data.PathOf("data/large.json"))) large.SetLength(1 << 30);
        Report("Nothing is saved");
        Assert.Equal(["app.json", "debugger.log"], Unpack(Assert.Single(server.Requests)).Keys.Order(StringComparer.Ordinal));
    }

    /// <summary>A report about a broken login must arrive, too.</summary>
    [Fact]
    public void Report_is_sent_without_login_if_server_refuses_it()
    {
        server.Answer = request => (request.Headers["Authorization"] is null ? 200 : 401, "{}");
        Report("I can't log in");
        Assert.Equal(["Bearer 1234", null], server.Requests.Select(request => request.Headers["Authorization"]));
    }

    [Fact]
    public void Reporter_distinguishes_server_error_from_network_error()
    {
        var web = game.Game.Services.Get<WebRequests>();
        WebAnswer? answer = null;
        game.RunToEnd(async () => answer = await web.Send(new HttpRequestMessage(HttpMethod.Get, server.Address)));
        Assert.Equal((200, "{}", "2"), (answer!.StatusCode, answer.Text, answer.Headers["content-length"]));
        server.Answer = _ => (500, "broken");
        Assert.Equal(500, Assert.Throws<DiagnosticsReporterException>(() => Report("x")).StatusCode);
        server.Dispose();
        var failure = Assert.Throws<DiagnosticsReporterNetworkException>(() => Report("x"));
        Assert.StartsWith("Network Error: ", failure.Message);
        Assert.Equal(0, failure.StatusCode);
    }

    private void Write(string name, string text) => game.Game.Data.Write(name, Encoding.UTF8.GetBytes(text));

    private void Report(string message, IProgress<float>? progress = null) => game.RunToEnd(() => Reporter.Report(message, default, progress));

    private static Dictionary<string, string> Unpack(TestServer.Request request)
    {
        var start = request.Raw.IndexOf("PK\x3\x4", StringComparison.Ordinal);
        var end = request.Raw.IndexOf("\r\n--", start, StringComparison.Ordinal);
        using var archive = new ZipArchive(new MemoryStream(request.Bytes[start..end]));
        return archive.Entries.ToDictionary(entry => entry.FullName, entry => new StreamReader(entry.Open()).ReadToEnd());
    }

    private sealed class Authenticator : IAuthenticator
    {
        public bool CanAuthenticate => true;

        public void AuthenticateRequestHeaders(IDictionary<string, string> headers) => headers["Authorization"] = "Bearer 1234";
    }
}
