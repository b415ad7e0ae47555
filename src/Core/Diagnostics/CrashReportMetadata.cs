namespace Pawnhollow.Core;

/// <summary>
/// Context for crash reports, such as the id of the signed-in user. After an exception, writes the values to the log if they have changed
/// since the last one.
/// </summary>
public sealed class CrashReportMetadata : IDisposable
{
    private readonly Log log;
    private readonly SortedDictionary<string, string> values = [];
    private bool hasChanged;

    public CrashReportMetadata(Log log)
    {
        this.log = log;
        log.Written += OnLogWritten;
    }

    /// <summary>Don't pass names or secrets: the values are sent with problem reports.</summary>
    public void Set(string key, string value)
    {
        lock (values) (values[key], hasChanged) = (value, true);
    }

    public void Dispose() => log.Written -= OnLogWritten;

    /// <summary>Called on any thread.</summary>
    private void OnLogWritten(LogEntry entry)
    {
        if (entry.Kind != LogKind.Exception) return;
        string known;
        lock (values)
        {
            if (!hasChanged) return;
            hasChanged = false;
            known = string.Join(", ", values.Select(value => $"{value.Key}: {value.Value}"));
        }
        log.Info($"Context of the exception above: {known}");
    }
}
