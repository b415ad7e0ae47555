namespace Pawnhollow;

/// <summary>What the service finds wrong with a field.</summary>
public sealed record BackendError([property: Stored("message")] string Message, [property: Stored("code")] string Code);
