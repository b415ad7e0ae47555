namespace Pawnhollow.Backend;

/// <summary>Error response of the token endpoint.</summary>
internal sealed class OAuthError
{
    [Stored("error")] public string Error { get; init; } = "";

    [Stored("error_description")] public string Description { get; init; } = "";

    [Stored("errorCode")] public int Code { get; init; }
}
