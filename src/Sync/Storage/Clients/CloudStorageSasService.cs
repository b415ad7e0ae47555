/*
 * Joins two clients: SasProviderService gets a signed address with the access token, and
 * BlobStorageService uses that address without the token. Every operation on a single file awaits
 * the address first and asks for a new one each time, as an address covers one file and one kind
 * of access. If the first step fails, no request reaches the blob store. The list of files is the
 * exception, since the provider answers it alone.
 */
namespace Pawnhollow.Sync;

/// <summary>
/// Client for version 2 of the storage service, the current one. For each request it gets a signed address, then talks to the blob store
/// behind it. Both steps report their progress.
/// </summary>
public sealed class CloudStorageSasService(WebRequests web, string uri, IStorageToken login, double timeout = 20)
    : ICloudStorageServiceWithRefreshableToken
{
    private readonly SasProviderService provider = new(web, uri, login, timeout);
    private readonly BlobStorageService blobs = new(web, timeout);

    public string AuthToken => login.AuthToken;

    public bool IsRefused => login.IsRefused;

    public Task RefreshToken(CancellationToken token = default) => login.RefreshToken(token);

    public async Task<UpdateResult> Create(
        CreateRequest create, string resourcePath, IProgress<float>? progress = null, CancellationToken token = default) =>
        await blobs.Create(create, await provider.RequestCreateAccess(resourcePath, progress, token), progress, token);

    public async Task<ReadResult> Read(string resourcePath, IProgress<float>? progress = null, CancellationToken token = default) =>
        await blobs.Read(await provider.RequestReadAccess(resourcePath, progress, token), progress, token);

    /// <summary>
    /// The identifier is checked in the second step. A blank one therefore throws after the address
    /// has been fetched, but before anything is written.
    /// </summary>
    public async Task<UpdateResult> Update(
        UpdateRequest update, string resourcePath, IProgress<float>? progress = null, CancellationToken token = default) =>
        await blobs.Update(update, await provider.RequestWriteAccess(resourcePath, progress, token), progress, token);

    /// <summary>
    /// Delete access does not replace the version check: the blob store still compares the
    /// identifier with the current version through if-match.
    /// </summary>
    public async Task Delete(string resourcePath, string identifier, IProgress<float>? progress = null, CancellationToken token = default) =>
        await blobs.Delete(await provider.RequestDeleteAccess(resourcePath, progress, token), identifier, progress, token);

    /// <summary>
    /// Read access is enough here, because the blob client sends a HEAD request to the same kind of
    /// address that Read uses.
    /// </summary>
    public async Task<MetadataResult> GetMetadata(
        string resourcePath, IProgress<float>? progress = null, CancellationToken token = default) =>
        await blobs.GetMetadata(await provider.RequestReadAccess(resourcePath, progress, token), progress, token);

    public Task<MetadataListResult> GetMetadataList(IProgress<float>? progress = null, CancellationToken token = default) =>
        provider.ListAll(progress, token);
}
