namespace Pawnhollow.Core;

/// <summary>
/// Forwards all log entries to the appenders, including those written at startup before this object existed. Ends after all other services
/// of its container.
/// </summary>
public sealed class ApplicationLogger : ILateDisposable
{
    private readonly Log log;

    public ApplicationLogger(Log log, IEnumerable<ILogAppender> logAppenders)
    {
        this.log = log;
        LogAppenders = [.. logAppenders];
        log.Follow(Forward);
    }

    public IReadOnlyList<ILogAppender> LogAppenders { get; }

    public void LateDispose() => log.Written -= Forward;

    private void Forward(LogEntry entry)
    {
        foreach (var appender in LogAppenders) appender.Log(entry);
    }
}
