namespace Pawnhollow.Core;

/// <summary>Keeps the lines of the log somewhere. They can come from several threads at once.</summary>
public interface ILogAppender
{
    void Log(LogEntry entry);
}
