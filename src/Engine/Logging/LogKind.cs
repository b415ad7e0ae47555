namespace Pawnhollow.Engine;

/// <summary>What sort of line it is. The numbers are written to files.</summary>
public enum LogKind
{
    Error = 0,
    Assert = 1,
    Warning = 2,
    Log = 3,
    Exception = 4,
}
