namespace Pawnhollow.Family;

/// <summary>Takes the place of the family's records where there are no servers: then only this computer keeps what is known of a child.</summary>
public sealed class OfflineRecords : IFamilyRecords
{
    public Task<string> GetEmail(CancellationToken token = default) => Task.FromResult("");

    public Task<string> UploadAppReport(string profileId, string report, CancellationToken token = default) => Task.FromResult("""{"lastUpdated": 1650888243953}""");

    public Task<LearningPathPayload> GetLearningPath(string profileId, string appId, CancellationToken token = default) =>
        Task.FromResult(new LearningPathPayload());

    public Task PostLearningPath(string profileId, string appId, LearningPathPayload record, CancellationToken token = default) => Task.CompletedTask;
}
