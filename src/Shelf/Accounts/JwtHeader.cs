namespace Pawnhollow.Shelf;

/// <summary>How a token is signed.</summary>
[Stored("JWTHeader")]
public sealed record JwtHeader
{
    [Stored("kid")] public string KeyId { get; init; } = "";
    [Stored("typ")] public string Type { get; init; } = "";
    [Stored("alg")] public string Algorithm { get; init; } = "";
}
