using System.Text;
using System.Text.Json;

namespace Pawnhollow.LocalServices;

/// <summary>Serves invalid and hostile files, each at its own address, to test the download checks of the game.</summary>
internal sealed class BadFiles : IServiceModule
{
    /// <summary>
    /// Path traversal from the download folder of a game to its preferences. The address serves a valid picture, so only the path is bad.
    /// </summary>
    public const string TraversalPath = "../preferences.json";

    private static readonly string Picture = Path.Combine(AppContext.BaseDirectory, "files", "icon-chess-winter.png");

    /// <summary>The responses, by file name.</summary>
    public static IReadOnlyDictionary<string, Func<HttpResponse, Task>> All { get; } = new Dictionary<string, Func<HttpResponse, Task>>
    {
        ["endless"] = response => SendForever(response, 64 << 10, TimeSpan.Zero),
        ["dripping"] = response => SendForever(response, 1, TimeSpan.FromSeconds(1)),
        ["huge"] = response =>
        {
            response.ContentLength = 100 << 20;
            return SendForever(response, 1 << 20, TimeSpan.Zero);
        },
        ["nothing"] = Send(""),
        // The login page of a captive portal, as in hotels and trains.
        ["page"] = Send("<html><body>Please sign in to this network.</body></html>"),
        // A valid picture, but the redirect leads to a host that is not allowed.
        ["moved"] = response =>
        {
            response.Redirect($"http://localhost:{response.HttpContext.Request.Host.Port}/files/{Path.GetFileName(Picture)}");
            return Task.CompletedTask;
        },
        ["half.png"] = async response =>
        {
            var whole = await File.ReadAllBytesAsync(Picture);
            await response.Body.WriteAsync(whole.AsMemory(0, whole.Length / 2));
        },
        ["wide.bmp"] = Send([.. "BM"u8, .. Numbers(1000, 0, 54, 40, 60_000, 60_000, 1 | 32 << 16, 0, 0, 0, 0, 0, 0), .. new byte[1000]]),
        ["still.json"] = SendAnimation(length: 0, width: 1280),
        ["wide.json"] = SendAnimation(length: 60, width: 60_000),
        ["noise.mp3"] = Send([0xff, 0xfb, .. Enumerable.Range(0, 50_000).Select(at => (byte)(at * 7919 >> 3))]),
        ["choir.wav"] =
            Send([.. "RIFF"u8, .. Numbers(240_036), .. "WAVEfmt "u8, .. Numbers(16, 1 | 60_000 << 16, 44_100, 0, 16 << 16), .. "data"u8, .. Numbers(240_000),
            .. new byte[240_000]]),
        ["head.wav"] = Send([.. "RIFF"u8, .. Numbers(100), .. "WAVEfmt "u8, .. Numbers(int.MaxValue, 1), .. new byte[100]]),
    };

    /// <summary>Returns true if the response is invalid for every request, not only for one file type.</summary>
    public static bool IsInvalidForAnyType(string name) => !name.Contains('.');

    public void Map(IEndpointRouteBuilder routes)
    {
        foreach (var (name, send) in All) routes.MapGet($"files/{name}", context => send(context.Response));
        routes.MapGet(Path.GetFileName(TraversalPath), () => Results.File(Picture));
    }

    private static Func<HttpResponse, Task> Send(string text) => Send(Encoding.UTF8.GetBytes(text));

    private static Func<HttpResponse, Task> Send(byte[] bytes) => response => response.Body.WriteAsync(bytes).AsTask();

    private static async Task SendForever(HttpResponse response, int portion, TimeSpan pause)
    {
        var (bytes, aborted) = (Encoding.ASCII.GetBytes(new string(' ', portion)), response.HttpContext.RequestAborted);
        for (var left = response.ContentLength ?? long.MaxValue; left > 0 && !aborted.IsCancellationRequested; left -= portion)
        {
            await response.Body.WriteAsync(bytes, aborted);
            await response.Body.FlushAsync(aborted);
            if (pause > TimeSpan.Zero) await response.HttpContext.RequestServices.GetRequiredService<FaultInjection>().Pause(pause, response.HttpContext);
        }
    }

    private static IEnumerable<byte> Numbers(params IEnumerable<int> numbers) => numbers.SelectMany(BitConverter.GetBytes);

    private static Func<HttpResponse, Task> SendAnimation(int length, int width) =>
        Send(JsonSerializer.Serialize(new { v = "5.7.0", fr = 30, ip = 0, op = length, w = width, h = 720, layers = Array.Empty<object>() }));
}
