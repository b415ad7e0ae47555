namespace Pawnhollow.Engine;

/// <summary>Severity of a log entry. The names are written to the log file and must never change.</summary>
public enum LogKind
{
    Error = 0,
    Assert = 1,
    Warning = 2,
    Log = 3,
    Exception = 4,
}
