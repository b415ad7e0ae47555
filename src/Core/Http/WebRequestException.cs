namespace Pawnhollow.Core;

/// <summary>A request has failed. The status is 0 when no server answered.</summary>
public sealed class WebRequestException(WebFailure failure, int statusCode, string message, Exception? inner = null)
    : ServiceException(message, inner)
{
    public WebFailure Failure => failure;

    public int StatusCode => statusCode;

    /// <summary>Whether the answer took too long. There may be a connection all the same.</summary>
    public bool IsLate { get; init; }

    /// <summary>Whether a page for people has answered, such as that of a filter, and not the service.</summary>
    public bool IsPage { get; init; }

    /// <summary>What the server said beside the status, which may be private.</summary>
    public string Body { get; init; } = "";

    /// <summary>The headers of that answer, such as how long to leave the server alone. Their names can be asked for in any case.</summary>
    public IReadOnlyDictionary<string, string> Headers { get; init; } = new Dictionary<string, string>();
}
