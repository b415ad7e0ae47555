namespace Pawnhollow.Core;

/// <summary>
/// Facts about the moment in which something fails, such as who is signed in. The log gets them behind a failure, whenever they have
/// changed since the one before.
/// </summary>
public sealed class CrashReportMetadata : IDisposable
{
    private readonly Log log;
    private readonly SortedDictionary<string, string> values = [];
    private bool hasChanged;

    public CrashReportMetadata(Log log)
    {
        this.log = log;
        log.Written += Hear;
    }

    /// <summary>Never a name or a secret.</summary>
    public void Set(string key, string value)
    {
        lock (values) (values[key], hasChanged) = (value, true);
    }

    public void Dispose() => log.Written -= Hear;

    /// <summary>Something can fail on any thread.</summary>
    private void Hear(LogEntry entry)
    {
        if (entry.Kind != LogKind.Exception) return;
        string known;
        lock (values)
        {
            if (!hasChanged) return;
            hasChanged = false;
            known = string.Join(", ", values.Select(value => $"{value.Key}: {value.Value}"));
        }
        log.Info($"That has failed with {known}");
    }
}
