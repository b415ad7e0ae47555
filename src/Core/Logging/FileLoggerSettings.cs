namespace Pawnhollow.Core;

/// <summary>Where the log is written, and how many bytes it may have before a new file begins.</summary>
public sealed record FileLoggerSettings(string FilePath, int MaxSize = 1 << 20)
{
    /// <summary>Whether its place is there. Lines that come while it is away are lost.</summary>
    public Func<bool> IsThere { get; init; } = () => true;
}
