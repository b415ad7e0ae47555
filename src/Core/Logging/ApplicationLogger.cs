namespace Pawnhollow.Core;

/// <summary>
/// Hands every line of the log to all appenders, from the moment in which it is made until all others in its container have ended.
/// </summary>
public sealed class ApplicationLogger : ILateDisposed
{
    private readonly Log log;

    public ApplicationLogger(Log log, IEnumerable<ILogAppender> logAppenders)
    {
        this.log = log;
        LogAppenders = [.. logAppenders];
        log.Written += Hear;
    }

    public IReadOnlyList<ILogAppender> LogAppenders { get; }

    public void LateDispose() => log.Written -= Hear;

    private void Hear(LogEntry entry)
    {
        foreach (var appender in LogAppenders) appender.Log(entry);
    }
}
