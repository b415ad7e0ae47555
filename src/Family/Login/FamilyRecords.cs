/*
 * Reads and writes data of the signed-in account and its profiles over HTTP. The email comes from
 * the account address, while everything about a child goes through AskChildren, which gets the
 * profile id and the further route segments. Only the upload of a learning path catches a
 * ServiceException; the other methods let it reach their caller.
 */
namespace Pawnhollow.Family;

/// <inheritdoc cref="IFamilyRecords"/>
public sealed class FamilyRecords(BackendSettings backend, AccountRequests requests, AppInfo app, Log log) : IFamilyRecords
{
    public async Task<string> GetEmail(CancellationToken token = default) =>
        ServiceAnswer.Read<AuthenticateData>(await requests.Ask(HttpMethod.Get, backend.Addresses.Account, token)).User?.Email ?? "";

    public Task<string> UploadAppReport(string profileId, string report, CancellationToken token = default) =>
        requests.AskChildren(HttpMethod.Post, report, token, profileId, "report", app.BundleId ?? "");

    /// <summary>
    /// The last segment is the default Type of a new record, "LEARNING_PATH", so the route follows
    /// the record if that default changes.
    /// </summary>
    public Task<LearningPathPayload> GetLearningPath(string profileId, string appId, CancellationToken token = default) =>
        requests.AskChildren<LearningPathPayload>(HttpMethod.Get, null, token, profileId, "storage", appId, new LearningPathPayload().Type);

    public async Task PostLearningPath(string profileId, string appId, LearningPathPayload record, CancellationToken token = default)
    {
        try
        {
            await requests.AskChildren(HttpMethod.Put, FieldJsonSerializer.Untyped.Serialize(record), token, profileId, "storage", appId);
        }
        catch (ServiceException exception)
        {
            log.Warn($"Could not upload the learning path of {profileId}: {exception.GetBaseException().Message}");
        }
    }
}
