namespace Pawnhollow.Core;

/// <summary>The address to which reports go.</summary>
public sealed record DiagnosticsReporterSettings(string EndPoint);
