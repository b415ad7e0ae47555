/*
 * Maps the storage operations to JSON requests below v1/storage. Every request goes through Send,
 * which adds the current access token and returns the text of the response for CloudStorageAnswers
 * to parse. WithIdentifier then puts the MD5 hash into the metadata as the identifier, which
 * callers pass back to Update or Delete to name the version they mean. Nothing here refreshes an
 * expired token: the caller does that with RefreshToken and repeats the request.
 */
using System.Net.Http.Headers;
using Newtonsoft.Json;

namespace Pawnhollow.Sync;

/// <summary>
/// Client for version 1 of the storage service, which older schools use. Files are sent inside JSON, and the hash of a file is its version.
/// </summary>
public sealed class CloudStorageFrontEndProxyService(WebRequests web, string uri, IStorageToken login, double timeout = 20)
    : ICloudStorageServiceWithRefreshableToken
{
    private const string StorageVersion = "v1/storage";

    /// <summary>Maximum size of a response, in bytes. Inside JSON a file is a third larger.</summary>
    private const int LargestFile = CloudStorageUtility.MaxRequestBodySize / 3 * 4 + WebAnswer.DefaultMaxSize;

    private static readonly MediaTypeHeaderValue Json = new("application/json");

    private readonly CloudStorageRequests requests = new(web, timeout);

    public string AuthToken => login.AuthToken;

    public bool IsRefused => login.IsRefused;

    public Task RefreshToken(CancellationToken token = default) => login.RefreshToken(token);

    /// <summary>Sends the hash of the new file as the identifier, since there is no version to replace.</summary>
    public Task<UpdateResult> Create(
        CreateRequest create, string resourcePath, IProgress<float>? progress = null, CancellationToken token = default)
    {
        // This makes a create request look like an update whose old and new hash are the same. The
        // content type of the request is not passed on.
        var identifier = CloudStorageUtility.CalculateBase64EncodedMD5(create.File);
        var update = new UpdateRequest { Identifier = identifier, File = create.File, Metadata = create.Metadata };
        return Update(update, resourcePath, progress, token);
    }

    public async Task<ReadResult> Read(string resourcePath, IProgress<float>? progress = null, CancellationToken token = default)
    {
        // This request needs the larger limit: 32,000,000 bytes allow 42,666,664 characters of
        // Base64, and DefaultMaxSize is added for the metadata and the JSON around it.
        var read = CloudStorageAnswers.ReadFile(await Send(HttpMethod.Get, resourcePath, null, progress, token, LargestFile));
        return read with { Metadata = WithIdentifier(read) };
    }

    public async Task<UpdateResult> Update(
        UpdateRequest update, string resourcePath, IProgress<float>? progress = null, CancellationToken token = default)
    {
        MetadataHolderExtensions.AssertLowerCase(update.Metadata);
        // The property names become the JSON names, so renaming one changes what the server
        // receives. Json.NET writes the byte array as Base64, and the replaced hash goes out under
        // two names.
        var body = new { update.File, update.Metadata, Md5HashOfFileToReplace = update.Identifier, update.Identifier };
        var written = CloudStorageAnswers.ReadUpdate(await Send(HttpMethod.Post, resourcePath, body, progress, token));
        return written with { Metadata = WithIdentifier(written) };
    }

    /// <summary>
    /// The hash travels in a JSON body, although the method is DELETE. The text of the response is
    /// not parsed.
    /// </summary>
    public Task Delete(string resourcePath, string identifier, IProgress<float>? progress = null, CancellationToken token = default) =>
        Send(HttpMethod.Delete, resourcePath, new { Md5HashOfFileToDelete = identifier }, null, token);

    /// <summary>
    /// The path gets the prefix meta/, so a/b is requested as v1/storage/meta/a/b. The response is
    /// then the metadata alone.
    /// </summary>
    public async Task<MetadataResult> GetMetadata(
        string resourcePath, IProgress<float>? progress = null, CancellationToken token = default) =>
        new(WithIdentifier(CloudStorageAnswers.ReadMetadata(await Send(HttpMethod.Get, $"meta/{resourcePath}", null, progress, token))));

    public async Task<MetadataListResult> GetMetadataList(IProgress<float>? progress = null, CancellationToken token = default)
    {
        // An empty endpoint makes the address end in v1/storage/, which stands for the list
        // instead of one file.
        var list = CloudStorageAnswers.ReadList(await Send(HttpMethod.Get, "", null, progress, token));
        return new(list.Inventory.ToDictionary(file => file.Key, file => new MetadataResult(WithIdentifier(file.Value))));
    }

    /// <summary>
    /// Works on a copy and overwrites an identifier that the server may have sent, so that the hash
    /// is what callers get.
    /// </summary>
    private static Dictionary<string, string> WithIdentifier(IMetadataHolder holder) =>
        new(holder.Metadata) { [MetadataField.Identifier] = holder.GetMD5Hash() };

    private async Task<string> Send(HttpMethod method, string endpoint, object? body, IProgress<float>? progress, CancellationToken token,
        int largest = WebAnswer.DefaultMaxSize)
    {
        // Requests without a body object have no content at all, rather than the JSON text null.
        var content = body is null ? null : new StringContent(JsonConvert.SerializeObject(body), Json);
        var address = CloudStorageRequests.AddressOf(uri, StorageVersion, endpoint);
        // The token is read anew for each request, so a refreshed one takes effect with the next
        // call.
        return (await requests.Send(method, address, [new("Authorization", $"Bearer {login.AuthToken}")], content, progress, token, largest)).Text;
    }
}
