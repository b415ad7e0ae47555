namespace Pawnhollow.Backend;

/// <summary>What the server says when it gives no token.</summary>
internal sealed class OAuthError
{
    [Stored("error")] public string Error { get; init; } = "";

    [Stored("error_description")] public string Description { get; init; } = "";

    [Stored("errorCode")] public int Code { get; init; }
}
