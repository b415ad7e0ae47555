namespace Pawnhollow.Family;

/// <summary>Data of the signed-in account and its profiles that all games of the family share.</summary>
public interface IFamilyRecords
{
    /// <summary>Returns the email address of the account; empty if it has none.</summary>
    Task<string> GetEmail(CancellationToken token = default);

    /// <summary>Uploads what a child has done in this game, as JSON, and returns the answer.</summary>
    Task<string> UploadAppReport(string profileId, string report, CancellationToken token = default);

    Task<LearningPathPayload> GetLearningPath(string profileId, string appId, CancellationToken token = default);

    /// <summary>
    /// Uploads the learning path of a child. Logs a service error instead of throwing it, because the child plays on anyway.
    /// </summary>
    Task PostLearningPath(string profileId, string appId, LearningPathPayload record, CancellationToken token = default);
}
