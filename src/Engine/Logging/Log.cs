namespace Pawnhollow.Engine;

/// <summary>
/// What a game says to those who look after it. Every error names what went wrong, where, and what was expected. Names of
/// children, tokens and secrets never belong here.
/// </summary>
public sealed class Log
{
    private readonly Lock gate = new();

    /// <summary>All lines of the start, for those who keep them and are only being made.</summary>
    private List<LogEntry>? early;

    /// <summary>Hears of each line, in the thread that wrote it. A handler may write lines itself.</summary>
    public event Action<LogEntry>? Written;

    /// <summary>Whether the game is still being built. What is written until then is held for <see cref="Follow"/>.</summary>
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

    /// <summary>An exception that was caught, with all that caused it, and the place where the game went on without it.</summary>
    public void Error(Exception exception, string where) =>
        Write(new LogEntry(LogKind.Exception, $"{where}: {string.Join(" <- ", CausesOf(exception))}", exception.StackTrace ?? ""));

    public void Write(LogEntry entry)
    {
        Action<LogEntry>? hear;
        lock (gate)
        {
            early?.Add(entry);
            hear = Written;
        }
        hear.Raise(entry, static (_, _) => { });
    }

    /// <summary>Lets somebody hear of each line, and first of those that were written since the game began to be built.</summary>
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

    /// <summary>Each with its kind, the first one first. What an exception has said of its cause is not said again.</summary>
    private static IEnumerable<string> CausesOf(Exception exception)
    {
        var said = "";
        for (var one = exception; one is not null; one = one.InnerException)
        {
            if (one != exception && said.Contains(one.Message, StringComparison.Ordinal)) continue;
            said += one.Message;
            yield return $"{one.GetType().Name}: {one.Message}";
        }
    }
}
