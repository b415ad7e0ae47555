namespace Pawnhollow.Shelf;

/// <summary>Takes reports of the pupils of the school in memory, and forgets them.</summary>
public sealed class ActivityReportServiceStub(BackendStub backend, NetworkStub network) : BackendServiceStub(backend, network)
{
    /// <summary>False when the school has trouble of its own. Any other failure is passed on.</summary>
    public async Task<bool> PublishActivityReport(ActivityReport report, CancellationToken token = default)
    {
        await FindUser(token);
        return !Backend.InternalServerError;
    }
}
