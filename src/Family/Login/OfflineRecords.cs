namespace Pawnhollow.Family;

/// <summary>Without servers nobody keeps anything of a child but this computer.</summary>
public sealed class OfflineRecords : IFamilyRecords
{
    public Task<string> GetEmail(CancellationToken token = default) => Task.FromResult("");

    public Task<string> UploadAppReport(string profileId, string report, CancellationToken token = default) => Task.FromResult("{}");

    public Task<LearningPathPayload> GetLearningPath(string profileId, string appId, CancellationToken token = default) =>
        Task.FromResult(new LearningPathPayload());

    public Task PostLearningPath(string profileId, string appId, LearningPathPayload record, CancellationToken token = default) => Task.CompletedTask;
}
