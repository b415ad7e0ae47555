/*
 * Keeps files in a CloudStorageStub that several instances can share, each acting as the user of
 * its AuthToken. An operation first checks the limits, then awaits CloudNetworkStub.Pass for the
 * delay or a simulated error, and looks at the stored files after that. Create and Update change
 * the file and leave the generated metadata to Finish. Results hold copies of the metadata, so
 * later changes to a file don't alter them.
 */
using System.Globalization;
using System.Net;

namespace Pawnhollow.Sync;

/// <summary>
/// An in-memory storage that behaves like the real one as far as a game can notice: owners, versions, limits and generated metadata. For
/// offline play, and to test error handling.
/// </summary>
public sealed class CloudStorageServiceStub(string authToken, CloudNetworkStub network, CloudStorageStub storage)
    : ICloudStorageServiceWithRefreshableToken
{
    /// <summary>
    /// Seconds between two progress reports.
    /// </summary>
    private const double Interval = 0.05;

    /// <summary>
    /// RefreshToken goes back to this token, so a test can set AuthToken to another value and then
    /// check that a refresh recovers.
    /// </summary>
    private readonly string original = authToken;

    public CloudNetworkStub NetworkStub => network;

    /// <summary>Identifies the user. The files of other users still exist, but are not visible.</summary>
    public string AuthToken { get; set; } = authToken;

    public bool IsRefused => false;

    /// <summary>How far the clock of the storage is ahead of the clock of this device.</summary>
    public TimeSpan NowDateTimeOffset { get; set; }

    /// <summary>Uses the system clock, not the calendar of the game: a real service has its own clock too.</summary>
    private DateTime UtcNow => TimeProvider.System.UtcNow + NowDateTimeOffset;

    /// <summary>
    /// Does not pass through the simulated network, so it succeeds even while requests fail.
    /// </summary>
    public Task RefreshToken(CancellationToken token = default)
    {
        AuthToken = original;
        return Task.CompletedTask;
    }

    public async Task<UpdateResult> Create(
        CreateRequest create, string resourcePath, IProgress<float>? progress = null, CancellationToken token = default)
    {
        // The limits are checked before the network, so a request that breaks one leaves a pending
        // SingleError for the next request.
        CloudStorageUtility.AssertUriLength(resourcePath);
        CloudStorageUtility.AssertRequestBodySize(create.File);
        MetadataHolderExtensions.AssertLowerCase(create.Metadata);
        await network.Pass(token);
        // The lookup takes the owner as well as the path, so two users can each have a file at the
        // same path. It comes after the wait, and nothing is awaited between it and Add, so two
        // calls on one thread can't both find the path free.
        if (storage.Get(resourcePath, AuthToken) is not null)
            throw Refuse(HttpStatusCode.Forbidden, $"Resource {resourcePath} of this user is already created");
        // The array is stored without a copy, and Read returns the same one. Nobody may change it
        // afterwards, as the hash is computed here once.
        var resource = new CloudStorageResource
        {
            AuthToken = AuthToken,
            Path = resourcePath,
            Data = create.File,
            Identifier = CloudStorageUtility.CalculateBase64EncodedMD5(create.File),
            Metadata = create.Metadata.ToDictionary(),
        };
        // Set after the caller's metadata has been copied, so it replaces a value that the caller
        // sent under this key.
        resource.Metadata[MetadataField.CreatedOn] = Now();
        storage.Add(resource);
        return await Finish(resource, progress, token);
    }

    public async Task<ReadResult> Read(string resourcePath, IProgress<float>? progress = null, CancellationToken token = default)
    {
        CloudStorageUtility.AssertUriLength(resourcePath);
        await network.Pass(token);
        var resource = Find(resourcePath);
        // Data and metadata are taken together before the progress is played, so an update during
        // that wait can't mix two versions in one result.
        var result = new ReadResult(resource.Data, resource.Metadata.ToDictionary());
        await EmulateProgress(progress, 1, token);
        return result;
    }

    public async Task<UpdateResult> Update(
        UpdateRequest update, string resourcePath, IProgress<float>? progress = null, CancellationToken token = default)
    {
        CloudStorageUtility.AssertUriLength(resourcePath);
        CloudStorageUtility.AssertRequestBodySize(update.File);
        MetadataHolderExtensions.AssertLowerCase(update.Metadata);
        await network.Pass(token);
        var resource = Find(resourcePath);
        // If two devices have read version A and the first one writes version B, the second still
        // names A and gets status 412. It has to read the file again before it can write.
        if (resource.Identifier != update.Identifier)
            throw Refuse(HttpStatusCode.PreconditionFailed, $"Resource {resourcePath} of this user has another hash");
        resource.Data = update.File;
        resource.Identifier = CloudStorageUtility.CalculateBase64EncodedMD5(update.File);
        // An update without metadata keeps what the file has. Otherwise the new set replaces the
        // old one as a whole, and a custom key that it leaves out is gone.
        if (update.Metadata.Count > 0) resource.Metadata = update.Metadata.ToDictionary();
        return await Finish(resource, progress, token);
    }

    public async Task Delete(string resourcePath, string identifier, IProgress<float>? progress = null, CancellationToken token = default)
    {
        CloudStorageUtility.AssertUriLength(resourcePath);
        await network.Pass(token);
        // Looks for the user's own file first, then for one of another user at this path, to tell
        // a missing file (412) from a forbidden one (401). Status 412 also means that
        // HasFoundNothing is false here, unlike after a failed Find.
        var resource = storage.Get(resourcePath, AuthToken) ?? storage.Get(resourcePath)
            ?? throw Refuse(HttpStatusCode.PreconditionFailed, $"Resource {resourcePath} not found for token");
        if (resource.AuthToken != AuthToken)
            throw Refuse(HttpStatusCode.Unauthorized, $"Unauthorized resource {resourcePath} for token");
        if (resource.Identifier != identifier)
            throw Refuse(HttpStatusCode.PreconditionFailed, $"Cannot delete because resource {resourcePath} md5 does not match");
        storage.Remove(resource);
    }

    public async Task<MetadataResult> GetMetadata(
        string resourcePath, IProgress<float>? progress = null, CancellationToken token = default)
    {
        CloudStorageUtility.AssertUriLength(resourcePath);
        await network.Pass(token);
        var result = new MetadataResult(Find(resourcePath).Metadata.ToDictionary());
        // Takes half as long as reading a whole file.
        await EmulateProgress(progress, 0.5, token);
        return result;
    }

    public async Task<MetadataListResult> GetMetadataList(IProgress<float>? progress = null, CancellationToken token = default)
    {
        await network.Pass(token);
        await EmulateProgress(progress, 1, token);
        // Read after the wait, so the list includes changes made meanwhile. Create refuses a
        // second file at a path of the same user, which keeps these keys unique.
        return new MetadataListResult(storage.GetResources(AuthToken)
            .ToDictionary(resource => resource.Path, resource => new MetadataResult(resource.Metadata.ToDictionary())));
    }

    private static CloudStorageBackendException Refuse(HttpStatusCode status, string message) => new(status, message);

    private static async Task EmulateProgress(IProgress<float>? progress, double duration, CancellationToken token)
    {
        // Without a receiver there is no extra wait, and the request takes just the delay of the
        // network.
        if (progress is null) return;
        for (var elapsed = 0.0; elapsed < duration;)
        {
            await RealSeconds(Interval, token);
            // For a duration of 1 the reports are 0.05, 0.1 and so on; for 0.5 they are 0.1, 0.2
            // and so on. Rounding could carry the sum past the duration, so the cap makes the last
            // report exactly 1.
            elapsed = Math.Min(elapsed + Interval, duration);
            progress.Report((float)(elapsed / duration));
        }
    }

    /// <summary>
    /// Writes the generated metadata before the first wait, like a real server. So the file is complete even if the caller cancels.
    /// </summary>
    private async Task<UpdateResult> Finish(CloudStorageResource resource, IProgress<float>? progress, CancellationToken token)
    {
        // The generated fields are written over the caller's metadata, so a caller can't set them.
        // All four hold the same hash, which lets the identifier from a result serve for the next
        // Update or Delete.
        foreach (var field in new[] { MetadataField.Identifier, MetadataField.Md5Hash, MetadataField.ETag, MetadataField.ContentMD5 })
            resource.Metadata[field] = resource.Identifier;
        resource.Metadata[MetadataField.LastModified] = Now();
        resource.Metadata[MetadataField.ContentLength] = resource.Data.Length.ToString(CultureInfo.InvariantCulture);
        // Keeps the part after the last slash: saves/slot.json gives slot.json.
        resource.Metadata[MetadataField.FileName] = resource.Path.Split('/')[^1];
        resource.Metadata[MetadataField.ContentType] = "json";
        var result = new UpdateResult(resource.Path, resource.Metadata.ToDictionary());
        await EmulateProgress(progress, 1, token);
        return result;
    }

    /// <summary>
    /// This 404 has no inner web exception, so HasFoundNothing is true and the Find extension
    /// returns null for it.
    /// </summary>
    private CloudStorageResource Find(string path) => storage.Get(path, AuthToken)
        ?? throw Refuse(HttpStatusCode.NotFound, $"Resource {path} not found for this user");

    /// <summary>
    /// The text has whole seconds and no zone. CloudStorageUtility.DeserializeDateTime reads such a
    /// text as UTC, which fits the clock used here.
    /// </summary>
    private string Now() => UtcNow.ToString(CultureInfo.InvariantCulture);
}
