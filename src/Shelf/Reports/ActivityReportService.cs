namespace Pawnhollow.Shelf;

/// <summary>
/// Placeholder for the service that receives each <see cref="ActivityReport"/>. It has no requests yet, because their address is not known.
/// </summary>
public sealed class ActivityReportService(string endPoint, WebRequests web) : BackendService(endPoint, web);
