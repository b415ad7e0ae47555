namespace Pawnhollow.Core;

/// <summary>A report did not arrive since there was no connection.</summary>
public sealed class DiagnosticsReporterNetworkException(string message, int statusCode, Exception? inner = null)
    : DiagnosticsReporterException(message, statusCode, inner);
