namespace Pawnhollow.Core;

/// <summary>
/// Hands every line of the log to all appenders, also those that were written while the game was built and it was not there yet, until all others
/// in its container have ended.
/// </summary>
public sealed class ApplicationLogger : ILateDisposable
{
    private readonly Log log;

    public ApplicationLogger(Log log, IEnumerable<ILogAppender> logAppenders)
    {
        this.log = log;
        LogAppenders = [.. logAppenders];
        log.Follow(Hear);
    }

    public IReadOnlyList<ILogAppender> LogAppenders { get; }

    public void LateDispose() => log.Written -= Hear;

    private void Hear(LogEntry entry)
    {
        foreach (var appender in LogAppenders) appender.Log(entry);
    }
}
