namespace Pawnhollow.Core;

/// <summary>A request has failed. The status is 0 if no server responded.</summary>
public sealed class WebRequestException(WebFailure failure, int statusCode, string message, Exception? inner = null)
    : ServiceException(message, inner)
{
    public WebFailure Failure => failure;

    public int StatusCode => statusCode;

    /// <summary>Whether the request timed out. The device may be online all the same.</summary>
    public bool IsLate { get; init; }

    /// <summary>Whether an HTML page, such as that of a web filter, was received instead of the service's response.</summary>
    public bool IsPage { get; init; }

    /// <summary>The body of the response, which may be private.</summary>
    public string Body { get; init; } = "";

    /// <summary>The headers of the response, such as `Retry-After`. Their names are case-insensitive.</summary>
    public IReadOnlyDictionary<string, string> Headers { get; init; } = new Dictionary<string, string>();
}
