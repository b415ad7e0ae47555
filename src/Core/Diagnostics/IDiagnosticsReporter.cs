namespace Pawnhollow.Core;

/// <summary>Sends those who make the game what they need to find out why something went wrong.</summary>
public interface IDiagnosticsReporter
{
    /// <summary>Fails with a <see cref="DiagnosticsReporterException"/> when the report does not arrive.</summary>
    Task Report(string message, CancellationToken token = default, IProgress<float>? progress = null);
}
