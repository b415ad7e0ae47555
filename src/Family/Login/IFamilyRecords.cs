namespace Pawnhollow.Family;

/// <summary>What the family keeps of the account that is signed in and of each of its children, for all games.</summary>
public interface IFamilyRecords
{
    /// <summary>The mail address of the account; empty when it has none.</summary>
    Task<string> GetEmail(CancellationToken token = default);

    /// <summary>Sends what a child has done in this game, as JSON, and brings the answer.</summary>
    Task<string> UploadAppReport(string profileId, string report, CancellationToken token = default);

    Task<LearningPathPayload> GetLearningPath(string profileId, string appId, CancellationToken token = default);

    /// <summary>Never fails: the child plays on, whether the service hears of it or not.</summary>
    Task PostLearningPath(string profileId, string appId, LearningPathPayload record, CancellationToken token = default);
}
