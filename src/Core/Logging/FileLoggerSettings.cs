namespace Pawnhollow.Core;

/// <summary>Path of the log file, and its size in bytes at which a new file begins.</summary>
public sealed record FileLoggerSettings(string FilePath, int MaxSize = 1 << 20)
{
    /// <summary>Whether each entry is in the file before the game continues, for tests.</summary>
    public bool IsSynchronous { get; init; }

    /// <summary>Whether the folder is available. While it is not, log entries are lost.</summary>
    public Func<bool> IsFolderAvailable { get; init; } = () => true;
}
