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
        ["still.json"] = SendAnimation(Dots(0), length: 0),
        ["inside-itself.json"] = SendAnimation(Show("a"), compositions: Composition("a", "a")),
        ["boxes.json"] = SendAnimation(Show("0"), compositions: Enumerable.Range(0, 40).Select(box => Composition($"{box}", $"{box + 1}", 10))),
        ["repeated.json"] = SendAnimation(Dots(3)),
        ["painted-often.json"] = SendAnimation(Dots(0, count: 4000, colours: 4000)),
        ["deep.json"] = SendAnimation(Show("0"), compositions: Enumerable.Range(0, 10_000).Select(level => Composition($"{level}", $"{level + 1}"))),
        ["cut-out.json"] = SendAnimation(Shapes(Zigzag(4000), Zigzag(4000), new { ty = "mm", mm = 2 }, Red)),
        ["glimpse.json"] = SendAnimation(Shapes(Zigzag(15_000), Red)),
        ["star.json"] =
            SendAnimation(Shapes(new { ty = "sr", sy = 1, pt = Still(100_000), p = Still(640, 360), r = Still(0), or = Still(600), ir = Still(9) }, Red)),
        ["far.json"] = SendAnimation(Shapes(Zigzag(300, 1_000_000), new { ty = "st", c = Still(1, 0, 0, 1), o = Still(100), w = Still(3) })),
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

    /// <summary>Sends a Lottie animation with one layer.</summary>
    private static Func<HttpResponse, Task> SendAnimation(object layer, int length = 60, params IEnumerable<object> compositions) =>
        Send(JsonSerializer.Serialize(
            new { v = "5.7.0", fr = 30, ip = 0, op = length, w = 1280, h = 720, assets = compositions, layers = new[] { layer } }));

    /// <summary>A composition that contains another one <paramref name="times"/> times.</summary>
    private static object Composition(string id, string held, int times = 1) => new { id, layers = Enumerable.Repeat(Show(held), times) };

    private static object Show(string composition) => new { ty = 0, refId = composition, ip = 0, op = 60, st = 0, w = 1280, h = 720, ks = new { } };

    /// <summary>Dots that are filled once for each colour. Each repeater multiplies all of them by 1000.</summary>
    private static object Dots(int repeaters, int count = 1, int colours = 1) => new
    {
        ty = 4,
        ip = 0,
        op = 60,
        st = 0,
        ks = new { },
        shapes = (object[])
        [
            .. Enumerable.Range(0, count).Select(at => new { ty = "el", p = Still(at % 99, 0), s = Still(9, 9) }),
            .. Enumerable.Repeat(new { ty = "fl", c = Still(1, 1, 1, 1), o = Still(50) }, colours),
            .. Enumerable.Repeat(new { ty = "rp", c = Still(1000), o = Still(0) }, repeaters),
        ],
    };

    private static object Red => new { ty = "fl", c = Still(1, 0, 0, 1), o = Still(100) };

    /// <summary>A layer that is visible for a third of a second only, between the frames that a check would render first.</summary>
    private static object Shapes(params object[] shapes) => new { ty = 4, ip = 1, op = 12, st = 0, ks = new { }, shapes };

    /// <summary>A closed path with many long lines across the whole picture.</summary>
    private static object Zigzag(int points, int width = 1280)
    {
        var corners = Enumerable.Range(0, points).Select(at => new[] { at * 7919L % width, at * 104_729L % 720 }).ToArray();
        var straight = Enumerable.Repeat(new[] { 0, 0 }, points).ToArray();
        return new { ty = "sh", ks = new { a = 0, k = new { c = true, v = corners, i = straight, o = straight } } };
    }

    private static object Still(params IReadOnlyList<int> values) => new { a = 0, k = values.Count == 1 ? (object)values[0] : values };
}
