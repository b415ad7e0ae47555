namespace Pawnhollow.Shelf;

/// <summary>Stands for the server that would take an <see cref="ActivityReport"/>. Nobody has told yet where it takes them.</summary>
public sealed class ActivityReportService(string endPoint, WebRequests web) : BackendService(endPoint, web);
