using System.Text.Json;
using System.Text.Json.Nodes;

namespace Pawnhollow.LocalServices;

/// <summary>Invalid responses with a status that reports no error.</summary>
internal static class InvalidAnswers
{
    /// <summary>Target of the redirect. It accepts every request.</summary>
    public const string BackSoon = "/back-soon";

    /// <summary>Size in bytes of a response that the game still reads.</summary>
    private const int UsualSize = 900_000;

    public static IReadOnlyDictionary<FaultMode, Func<HttpResponse, Task>> All { get; } = new Dictionary<FaultMode, Func<HttpResponse, Task>>
    {
        [FaultMode.Redirected] = response =>
        {
            response.StatusCode = StatusCodes.Status307TemporaryRedirect;
            response.Headers.Location = BackSoon;
            return Task.CompletedTask;
        },
        [FaultMode.LoginPortal] = Say("<html><body>Please sign in to this network.</body></html>"),
        [FaultMode.TooManyBytes] = response => SendForever(response, "[\"", new string('a', 1 << 20), TimeSpan.Zero),
        [FaultMode.TooManyItems] = Say(JsonSerializer.Serialize(Enumerable.Range(0, UsualSize / 40).Select(at => new { id = $"{at}", nickname = $"Child {at}" }))),
        [FaultMode.TooLongText] = Say(JsonSerializer.Serialize(new { id = "1", nickname = new string('a', UsualSize), name = "b" })),
        [FaultMode.TooDeepNesting] = Say(new string('[', UsualSize)),
        [FaultMode.WrongType] = Say("7"),
        [FaultMode.Truncated] = Say("{\"id\": \"1\", \"nickname\": \"Mi"),
        [FaultMode.Endless] = response => SendForever(response, "", " ", TimeSpan.FromSeconds(0.5)),
    };

    /// <summary>Handles the request normally, but replaces the first record of each JSON list with null.</summary>
    public static async Task LeaveGaps(HttpContext context, RequestDelegate next)
    {
        var (answer, line) = (new MemoryStream(), context.Response.Body);
        context.Response.Body = answer;
        await next(context);
        context.Response.Body = line;
        var bytes = answer.ToArray();
        if (context.Response.ContentType?.StartsWith("application/json", StringComparison.Ordinal) == true && JsonNode.Parse(bytes) is { } said)
        {
            Tear(said);
            bytes = JsonSerializer.SerializeToUtf8Bytes(said);
            context.Response.ContentLength = bytes.Length;
        }
        await line.WriteAsync(bytes, context.RequestAborted);
    }

    private static void Tear(JsonNode? said)
    {
        if (said is JsonArray and [JsonObject, ..]) said[0] = null;
        foreach (var part in said switch
        {
            JsonArray list => list.ToArray(),
            JsonObject record => record.Select(member => member.Value).ToArray(),
            _ => [],
        }) Tear(part);
    }

    private static Func<HttpResponse, Task> Say(string text) => response => response.WriteAsync(text);

    private static async Task SendForever(HttpResponse response, string start, string portion, TimeSpan pause)
    {
        var gone = response.HttpContext.RequestAborted;
        await response.WriteAsync(start, gone);
        while (!gone.IsCancellationRequested)
        {
            await response.WriteAsync(portion, gone);
            await response.Body.FlushAsync(gone);
            if (pause > TimeSpan.Zero) await response.HttpContext.RequestServices.GetRequiredService<FaultInjection>().Pause(pause, response.HttpContext);
        }
    }
}
