namespace Pawnhollow.Core;

/// <summary>Where the log is written, and how many bytes it may have before a new file begins.</summary>
public sealed record FileLoggerSettings(string FilePath, int MaxSize = 1 << 20);
