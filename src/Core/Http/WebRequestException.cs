namespace Pawnhollow.Core;

/// <summary>A request has failed. The status is 0 when nobody answered.</summary>
public sealed class WebRequestException(WebFailure failure, int statusCode, string message, Exception? inner = null)
    : Exception(message, inner)
{
    public WebFailure Failure => failure;

    public int StatusCode => statusCode;

    /// <summary>What the server said beside the status, which may be private.</summary>
    public string Body { get; init; } = "";
}
