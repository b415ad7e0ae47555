namespace Pawnhollow.Core;

/// <summary>Sends problem reports to the developers.</summary>
public interface IDiagnosticsReporter
{
    /// <summary>Throws a <see cref="DiagnosticsReporterException"/> if the report does not arrive.</summary>
    Task Report(string message, CancellationToken token = default, IProgress<float>? progress = null);
}
