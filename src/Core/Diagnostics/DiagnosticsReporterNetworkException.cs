namespace Pawnhollow.Core;

/// <summary>A problem report did not arrive because there was no connection.</summary>
public sealed class DiagnosticsReporterNetworkException(string message, int statusCode, Exception? inner = null)
    : DiagnosticsReporterException(message, statusCode, inner);
