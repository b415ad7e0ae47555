using System.Text;

namespace Pawnhollow.LocalServices;

/// <summary>Services that only receive data: analytics events, milestones, problem reports, feedback.</summary>
internal sealed class MessageReceivers(Received received) : IServiceModule
{
    private const string StoredData = "Stored data";
    private const int MaxTextLength = 4000;

    public void Map(IEndpointRouteBuilder routes)
    {
        routes.MapPost("2/httpapi", request => Receive(request, "Analytics"));
        routes.MapPost("milestones", request => Receive(request, "Milestone"));
        routes.MapPost("diagnostics", request => Receive(request, "Diagnostics"));
        routes.MapPost("feedback/review", request => Receive(request, "Feedback"));
        routes.MapPost("upload/uploadxxx.php", request => Receive(request, StoredData));
    }

    private async Task Receive(HttpContext context, string service)
    {
        var text = context.Request.HasFormContentType
            ? await ReadForm(context.Request)
            : await new StreamReader(context.Request.Body).ReadToEndAsync();
        received.Add(service, text.Length > MaxTextLength ? text[..MaxTextLength] + "…" : text);
        // The response to an upload of stored data is a report number, with which support finds the upload.
        await context.Response.WriteAsync(service == StoredData ? $"report-{received.Messages.Count}" : "OK");
    }

    /// <summary>Returns the form as text. Of a file it contains only the header, which shows the name as it was sent, and the size.</summary>
    private static async Task<string> ReadForm(HttpRequest request)
    {
        var form = await request.ReadFormAsync();
        var lines = new StringBuilder();
        foreach (var (name, value) in form) lines.AppendLine($"{name}: {value}");
        foreach (var file in form.Files) lines.AppendLine($"{file.ContentDisposition}, {file.Length} bytes");
        return lines.ToString();
    }
}
