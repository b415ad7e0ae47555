namespace Pawnhollow.Core;

/// <summary>Hands every line of the log to all appenders, from the moment in which it is made.</summary>
public sealed class ApplicationLogger : IDisposable
{
    private readonly Log log;

    public ApplicationLogger(Log log, IEnumerable<ILogAppender> logAppenders)
    {
        this.log = log;
        LogAppenders = [.. logAppenders];
        log.Written += Hear;
    }

    public IReadOnlyList<ILogAppender> LogAppenders { get; }

    public void Dispose() => log.Written -= Hear;

    private void Hear(LogEntry entry)
    {
        foreach (var appender in LogAppenders) appender.Log(entry);
    }
}
