using Pawnhollow.Content;
using Pawnhollow.Core;

namespace Pawnhollow.Tests;

/// <summary>Analytics events of the complete game, whose storages are loaded only after all services are installed.</summary>
public sealed class UnsentEventsTests : IDisposable
{
    private readonly TestServer server = new();
    private readonly string folder = Directory.CreateTempSubdirectory("pawnhollow-").FullName;

    public void Dispose()
    {
        server.Dispose();
        Directory.Delete(folder, true);
    }

    /// <summary>Some services log events while they are installed, and a product may change the key before the first frame.</summary>
    [Fact]
    public void Unsent_events_are_sent_with_final_key_after_restart()
    {
        server.Answer = _ => (500, "no");
        using (var game = Start("first"))
        {
            for (var i = 1; i <= 5; i++) game.RunOnMainThread(() => game.Game.Services.Get<IAnalytics>().LogEvent($"old {i}"));
            game.WaitForExternal(() => game.Lines.Any(line => line.Message.Contains("500")));
        }
        server.Requests.Clear();
        server.Answer = _ => (200, "{}");
        using (var game = Start("second")) game.WaitForExternal(() => server.Requests.Count > 0);
        var sent = Assert.Single(server.Requests).Text;
        Assert.Contains("\"old 1\"", sent);
        Assert.Contains("\"installed\"", sent);
        Assert.Contains("\"second\"", sent);
    }

    private TestGame Start(string key)
    {
        var settings = new AmplitudeWebSettings { ApiKey = "key of the file", Endpoint = server.Address + "2/httpapi", Timeout = 60 };
        return new TestGame(folder, game => game.Services.Bind(settings), AllContent.Install, game =>
        {
            game.Services.Get<IAnalytics>().LogEvent("installed");
            settings.ApiKey = key;
        });
    }
}
