namespace Pawnhollow.Core;

/// <summary>The address of the service for problem reports.</summary>
public sealed record DiagnosticsReporterSettings(string EndPoint);
