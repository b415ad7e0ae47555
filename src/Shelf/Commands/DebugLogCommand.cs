namespace Pawnhollow.Shelf;

/// <summary>Writes a message to the log, followed by its context, if any.</summary>
public sealed class DebugLogCommand(string message, object? context = null, LogKind kind = LogKind.Log) : ICommand
{
    [Inject] private readonly Log log = null!;

    public Task Execute(CancellationToken token = default, IProgress<float>? progress = null)
    {
        log.Write(new LogEntry(kind, context is null ? message : $"{message} ({context})"));
        return Task.CompletedTask;
    }
}
