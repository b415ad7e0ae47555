namespace Pawnhollow.Shelf;

/// <summary>Simulates the report service in memory: accepts activity reports and discards them.</summary>
public sealed class ActivityReportServiceStub(BackendStub backend, NetworkStub network) : BackendServiceStub(backend, network)
{
    /// <summary>Returns false on an internal server error. Other errors are thrown.</summary>
    public async Task<bool> PublishActivityReport(ActivityReport report, CancellationToken token = default)
    {
        await FindUser(token);
        return !Backend.InternalServerError;
    }
}
