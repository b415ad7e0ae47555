/*
 * Passes its message to the log synchronously, ignoring token and progress.
 */
namespace Pawnhollow.Core;

/// <summary>Writes a line to the log.</summary>
public sealed class DebugLogCommand(string message, LogKind kind = LogKind.Log) : ICommand
{
    /// <summary>
    /// Null until injected, so Execute must come after Container.Inject.
    /// </summary>
    [Inject] private readonly Log log = null!;

    public Task Execute(CancellationToken token = default, IProgress<float>? progress = null)
    {
        log.Write(new LogEntry(kind, message));
        return Task.CompletedTask;
    }
}
