namespace Pawnhollow.Engine;

/// <summary>
/// Log of a game, for its maintainers. Every error says what went wrong, where, and what was expected. Never log names of
/// children, tokens or secrets.
/// </summary>
public sealed class Log
{
    private readonly Lock gate = new();

    /// <summary>Entries written during startup, for handlers that are added later; null after startup.</summary>
    private List<LogEntry>? early;

    /// <summary>Raised for each entry, on the thread that wrote it. A handler may write to the log itself.</summary>
    public event Action<LogEntry>? Written;

    /// <summary>Set during startup. Entries written meanwhile are buffered for <see cref="Follow"/>.</summary>
    internal bool IsStarting
    {
        set
        {
            lock (gate) early = value ? [] : null;
        }
    }

    public void Info(string message) => Write(new LogEntry(LogKind.Log, message));

    public void Warn(string message) => Write(new LogEntry(LogKind.Warning, message));

    public void Error(string message) => Write(new LogEntry(LogKind.Error, message));

    /// <summary>
    /// Logs a caught exception with its inner exceptions. <paramref name="where"/> is a sentence without a full stop that says what failed
    /// and what follows.
    /// </summary>
    public void Error(Exception exception, string where) =>
        Write(new LogEntry(LogKind.Exception, $"{where}: {string.Join(" <- ", CausesOf(exception))}", exception.StackTrace ?? ""));

    /// <summary>
    /// Logs the exception of work that no caller awaits: as information if its cause is an <see cref="ITransientFailure"/>, else as an error.
    /// </summary>
    public void Unobserved(Exception exception, string work)
    {
        for (var cause = exception; cause is not null; cause = cause.InnerException)
        {
            if (cause is not ITransientFailure) continue;
            Info($"{work} failed, and no caller awaits it: {cause.Message}");
            return;
        }
        Error(exception, $"{work} failed, and no caller awaits it");
    }

    public void Write(LogEntry entry)
    {
        Action<LogEntry>? handlers;
        lock (gate)
        {
            early?.Add(entry);
            handlers = Written;
        }
        handlers.Raise(entry, static (_, _) => { });
    }

    /// <summary>Subscribes to <see cref="Written"/>. During startup, the handler first receives the entries written so far.</summary>
    public void Follow(Action<LogEntry> handler)
    {
        LogEntry[] before;
        lock (gate)
        {
            before = [.. early ?? []];
            Written += handler;
        }
        foreach (var entry in before) handler(entry);
    }

    /// <summary>
    /// Type and message of the exception and its inner exceptions, outermost first. Skips messages that an outer one already contains.
    /// </summary>
    private static IEnumerable<string> CausesOf(Exception exception)
    {
        var messages = "";
        for (var one = exception; one is not null; one = one.InnerException)
        {
            if (one != exception && messages.Contains(one.Message, StringComparison.Ordinal)) continue;
            messages += one.Message;
            yield return $"{one.GetType().Name}: {one.Message}";
        }
    }
}
