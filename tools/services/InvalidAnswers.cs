using System.Text.Json;
using System.Text.Json.Nodes;

namespace Pawnhollow.LocalServices;

/// <summary>Invalid responses with a status that reports no error.</summary>
internal static class InvalidAnswers
{
    /// <summary>Target of the redirect. It accepts every request.</summary>
    public const string MaintenancePath = "/back-soon";

    /// <summary>Size in bytes of a response that the game still reads.</summary>
    private const int UsualSize = 900_000;

    public static IReadOnlyDictionary<FaultMode, Func<HttpResponse, Task>> All { get; } = new Dictionary<FaultMode, Func<HttpResponse, Task>>
    {
        [FaultMode.Redirected] = response =>
        {
            response.StatusCode = StatusCodes.Status307TemporaryRedirect;
            response.Headers.Location = MaintenancePath;
            return Task.CompletedTask;
        },
        [FaultMode.LoginPortal] = Send("<html><body>Please sign in to this network.</body></html>"),
        [FaultMode.TooManyBytes] = response => SendForever(response, "[\"", new string('a', 1 << 20), TimeSpan.Zero),
        [FaultMode.TooManyItems] =
            Send(JsonSerializer.Serialize(Enumerable.Range(0, UsualSize / 40).Select(at => new { id = $"{at}", nickname = $"Child {at}" }))),
        [FaultMode.TooLongText] = Send(JsonSerializer.Serialize(new { id = "1", nickname = new string('a', UsualSize), name = "b" })),
        [FaultMode.TooDeepNesting] = Send(new string('[', UsualSize)),
        [FaultMode.WrongType] = Send("7"),
        [FaultMode.Truncated] = Send("{\"id\": \"1\", \"nickname\": \"Mi"),
        [FaultMode.Endless] = response => SendForever(response, "", " ", TimeSpan.FromSeconds(0.5)),
    };

    /// <summary>Handles the request normally, but replaces the first record of each JSON list with null.</summary>
    public static async Task ReplaceFirstItemsWithNull(HttpContext context, RequestDelegate next)
    {
        var (buffer, body) = (new MemoryStream(), context.Response.Body);
        context.Response.Body = buffer;
        await next(context);
        context.Response.Body = body;
        var bytes = buffer.ToArray();
        if (context.Response.ContentType?.StartsWith("application/json", StringComparison.Ordinal) == true && JsonNode.Parse(bytes) is { } json)
        {
            ReplaceFirstItems(json);
            bytes = JsonSerializer.SerializeToUtf8Bytes(json);
            context.Response.ContentLength = bytes.Length;
        }
        await body.WriteAsync(bytes, context.RequestAborted);
    }

    private static void ReplaceFirstItems(JsonNode? json)
    {
        if (json is JsonArray and [JsonObject, ..]) json[0] = null;
        foreach (var part in json switch
        {
            JsonArray list => list.ToArray(),
            JsonObject record => record.Select(member => member.Value).ToArray(),
            _ => [],
        }) ReplaceFirstItems(part);
    }

    private static Func<HttpResponse, Task> Send(string text) => response => response.WriteAsync(text);

    private static async Task SendForever(HttpResponse response, string start, string portion, TimeSpan pause)
    {
        var aborted = response.HttpContext.RequestAborted;
        await response.WriteAsync(start, aborted);
        while (!aborted.IsCancellationRequested)
        {
            await response.WriteAsync(portion, aborted);
            await response.Body.FlushAsync(aborted);
            if (pause > TimeSpan.Zero) await response.HttpContext.RequestServices.GetRequiredService<FaultInjection>().Pause(pause, response.HttpContext);
        }
    }
}
