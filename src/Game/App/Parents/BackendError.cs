namespace Pawnhollow;

/// <summary>An error that the parent service reports for a field of the form.</summary>
public sealed record BackendError([property: Stored("message")] string Message, [property: Stored("code")] string Code);
