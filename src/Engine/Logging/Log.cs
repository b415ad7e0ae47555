namespace Pawnhollow.Engine;

/// <summary>
/// What a game says to those who look after it. Every error names what went wrong, where, and what was expected. Names of
/// children, tokens and secrets never belong here.
/// </summary>
public sealed class Log
{
    /// <summary>Hears of each line, in the thread that wrote it. A handler may write lines itself.</summary>
    public event Action<LogEntry>? Written;

    public void Info(string message) => Write(new LogEntry(LogKind.Log, message));

    public void Warn(string message) => Write(new LogEntry(LogKind.Warning, message));

    public void Error(string message) => Write(new LogEntry(LogKind.Error, message));

    /// <summary>An exception that was caught, with all that caused it, and the place where the game went on without it.</summary>
    public void Fail(Exception exception, string where) =>
        Write(new LogEntry(LogKind.Exception, $"{where}: {string.Join(" <- ", CausesOf(exception))}", exception.StackTrace ?? ""));

    public void Write(LogEntry entry) => Written.Raise(entry, static (_, _) => { });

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
