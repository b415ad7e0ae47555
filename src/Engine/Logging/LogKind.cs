namespace Pawnhollow.Engine;

/// <summary>The numbers are written to files, so don't change them.</summary>
public enum LogKind
{
    Error = 0,
    Assert = 1,
    Warning = 2,
    Log = 3,
    Exception = 4,
}
