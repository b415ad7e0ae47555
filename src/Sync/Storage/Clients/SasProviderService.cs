/*
 * Asks the storage service for signed addresses and for the list of files. The HTTP method tells
 * the server which access is wanted, and the path names the file. All requests go through
 * SendRequest, and CloudStorageAnswers turns the text into an address or a list. The files
 * themselves are not touched here: the caller uses the returned address for that.
 */
namespace Pawnhollow.Sync;

/// <summary>Requests signed addresses (SAS). Each gives one kind of access to one file for a few minutes.</summary>
public sealed class SasProviderService(WebRequests web, string uri, IStorageToken login, double timeout = 20)
{
    private const string StorageVersion = "v2/storage";

    private readonly CloudStorageRequests requests = new(web, timeout);

    /// <summary>Tells the server which requests belong together.</summary>
    private readonly string clientId = Guid.NewGuid().ToString();

    public Task<Uri> RequestReadAccess(string resourcePath, IProgress<float>? progress, CancellationToken token) =>
        RequestAccess(HttpMethod.Get, resourcePath, progress, token);

    /// <summary>
    /// POST asks for the right to create a file and PUT for the right to replace one. Swapping them
    /// would request the wrong kind of access.
    /// </summary>
    public Task<Uri> RequestCreateAccess(string resourcePath, IProgress<float>? progress, CancellationToken token) =>
        RequestAccess(HttpMethod.Post, resourcePath, progress, token);

    public Task<Uri> RequestWriteAccess(string resourcePath, IProgress<float>? progress, CancellationToken token) =>
        RequestAccess(HttpMethod.Put, resourcePath, progress, token);

    /// <summary>
    /// The DELETE request fetches an address and deletes nothing yet. The file goes when
    /// BlobStorageService.Delete uses that address.
    /// </summary>
    public Task<Uri> RequestDeleteAccess(string resourcePath, IProgress<float>? progress, CancellationToken token) =>
        RequestAccess(HttpMethod.Delete, resourcePath, progress, token);

    /// <summary>
    /// The list is the GET request with an empty path. RequestReadAccess with an empty path would
    /// send the same request, so it needs a real one.
    /// </summary>
    public async Task<MetadataListResult> ListAll(IProgress<float>? progress, CancellationToken token) =>
        CloudStorageAnswers.ReadList(await SendRequest(HttpMethod.Get, "", progress, token));

    private async Task<Uri> RequestAccess(HttpMethod method, string resourcePath, IProgress<float>? progress, CancellationToken token) =>
        CloudStorageAnswers.ReadSignedAddress(await SendRequest(method, resourcePath, progress, token));

    private async Task<string> SendRequest(HttpMethod method, string endpoint, IProgress<float>? progress, CancellationToken token)
    {
        // The client identifier stays the same for the life of this object, while the token is
        // read for each request and may have been refreshed in between.
        KeyValuePair<string, string>[] headers = [new("X-ClientId", clientId), new("Authorization", $"Bearer {login.AuthToken}")];
        var address = CloudStorageRequests.AddressOf(uri, StorageVersion, endpoint);
        return (await requests.Send(method, address, headers, null, progress, token)).Text;
    }
}
