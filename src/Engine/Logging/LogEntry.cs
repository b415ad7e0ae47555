namespace Pawnhollow.Engine;

public sealed record LogEntry(LogKind Kind, string Message, string StackTrace = "")
{
    public bool IsFailure => Kind is LogKind.Error or LogKind.Assert or LogKind.Exception;
}
