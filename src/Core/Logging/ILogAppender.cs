namespace Pawnhollow.Core;

/// <summary>A target for log entries. Called from several threads, also at the same time.</summary>
public interface ILogAppender
{
    void Log(LogEntry entry);
}
