namespace Pawnhollow.Family;

/// <summary>Replaces the family's records when there are no servers: returns empty data and sends nothing.</summary>
public sealed class OfflineRecords : IFamilyRecords
{
    public Task<string> GetEmail(CancellationToken token = default) => Task.FromResult("");

    public Task<string> UploadAppReport(string profileId, string report, CancellationToken token = default) =>
        Task.FromResult("""{"lastUpdated": 1650888243953}""");

    public Task<LearningPathPayload> GetLearningPath(string profileId, string appId, CancellationToken token = default) =>
        Task.FromResult(new LearningPathPayload());

    public Task PostLearningPath(string profileId, string appId, LearningPathPayload record, CancellationToken token = default) => Task.CompletedTask;
}
