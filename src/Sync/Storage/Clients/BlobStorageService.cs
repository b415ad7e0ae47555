/*
 * Transfers one file per call to or from a signed address and builds the metadata of the result
 * from the response headers. Create and Update share Put, which differs for them in the if-match
 * header alone. Read, GetMetadata and Put pass their answer to GenerateMetadata, which takes the
 * ETag as the identifier. A caller keeps that identifier and hands it back to Update or Delete, so
 * that the store can refuse the request if the file has changed since.
 */
namespace Pawnhollow.Sync;

/// <summary>
/// Reads and writes files at signed addresses, which need no other authorisation. The identifier of a version is its ETag.
/// </summary>
public sealed class BlobStorageService(WebRequests web, double timeout = 20)
{
    private const string MetadataHeader = "x-ms-meta-";

    /// <summary>Metadata that the blob store writes itself. The response headers have the same names.</summary>
    private static readonly string[] GeneratedFields =
    [
        MetadataField.ETag, MetadataField.CreatedOn, MetadataField.LastModified, MetadataField.ContentMD5, MetadataField.ContentLength,
    ];

    private readonly CloudStorageRequests requests = new(web, timeout);

    public Task<UpdateResult> Create(CreateRequest create, Uri address, IProgress<float>? progress, CancellationToken token) =>
        Put(create.File, create.ContentType, create.Metadata, address, null, progress, token);

    /// <summary>
    /// A blank identifier throws here directly, before Put has returned a task and before a request
    /// is sent.
    /// </summary>
    public Task<UpdateResult> Update(UpdateRequest update, Uri address, IProgress<float>? progress, CancellationToken token) =>
        Put(update.File, update.ContentType, update.Metadata, address, RequireIdentifier(update.Identifier), progress, token);

    public async Task<ReadResult> Read(Uri address, IProgress<float>? progress, CancellationToken token)
    {
        // The limit is raised to MaxRequestBodySize because the answer is the file itself, not a
        // short text.
        var answer = await requests.Send(HttpMethod.Get, address, [], null, progress, token, CloudStorageUtility.MaxRequestBodySize);
        var metadata = GenerateMetadata(address, answer);
        var hash = metadata[MetadataField.ContentMD5];
        // A response without a content-md5 header leaves an empty hash, and the bytes are then
        // returned unchecked. Otherwise the hash must match the received bytes exactly.
        return hash.Length == 0 || hash == CloudStorageUtility.CalculateBase64EncodedMD5(answer.Bytes)
            ? new ReadResult(answer.Bytes, metadata)
            : throw new CloudStorageNetworkException($"{metadata[MetadataField.FileName]} was damaged on the way: the checksum is wrong.");
    }

    public async Task Delete(Uri address, string identifier, IProgress<float>? progress, CancellationToken token) =>
        await requests.Send(HttpMethod.Delete, address, [new("if-match", RequireIdentifier(identifier))], null, progress, token);

    public async Task<MetadataResult> GetMetadata(Uri address, IProgress<float>? progress, CancellationToken token) =>
        new(GenerateMetadata(address, await requests.Send(HttpMethod.Head, address, [], null, progress, token)));

    /// <summary>Throws if there is no identifier: without one, the store would replace any version.</summary>
    private static string RequireIdentifier(string identifier) => string.IsNullOrWhiteSpace(identifier)
        ? throw new ArgumentException("Identifier can't be null.", nameof(identifier))
        : identifier;

    /// <summary>
    /// Later steps win over earlier ones: first the metadata that was sent, then the custom headers
    /// of the response, then the generated fields. A header x-ms-meta-Level with value 3 becomes
    /// the key level with value 3. Generated fields that the response lacks become empty strings,
    /// so that callers can index them without a check.
    /// </summary>
    private static Dictionary<string, string> GenerateMetadata(
        Uri address, WebAnswer answer, IReadOnlyDictionary<string, string>? sent = null)
    {
        var metadata = sent?.ToDictionary() ?? [];
        foreach (var (name, value) in answer.Headers)
        {
            if (name.StartsWith(MetadataHeader, StringComparison.OrdinalIgnoreCase))
                metadata[name[MetadataHeader.Length..].ToLowerInvariant()] = value;
        }
        foreach (var name in GeneratedFields) metadata[name] = answer.Headers.GetValueOrDefault(name, "");
        metadata[MetadataField.FileName] = address.AbsolutePath.Split('/')[^1];
        // The tag is kept just as the header gives it, since Update and Delete send it back in
        // if-match. Delete does not come through here, so its response needs no ETag.
        metadata[MetadataField.Identifier] = metadata[MetadataField.ETag] is { Length: > 0 } tag
            ? tag
            : throw new UnreadableAnswerException("The response has no ETag, so it does not come from the storage.");
        return metadata;
    }

    private async Task<UpdateResult> Put(byte[] file, string contentType, IReadOnlyDictionary<string, string> metadata, Uri address,
        string? replaced, IProgress<float>? progress, CancellationToken token)
    {
        if (string.IsNullOrWhiteSpace(contentType)) throw new ArgumentException("ContentType cannot be null or empty!", nameof(contentType));
        // Keys come back from GenerateMetadata in lower case, so a key with capitals would not be
        // found again under its own name.
        MetadataHolderExtensions.AssertLowerCase(metadata);
        var headers = new Dictionary<string, string>();
        if (replaced is not null) headers["if-match"] = replaced;
        // This header and content-type belong to the content in .NET. CloudStorageRequests.Send
        // moves them to the body when the request refuses them, so they depend on a body being
        // present.
        headers["content-md5"] = CloudStorageUtility.CalculateBase64EncodedMD5(file);
        headers["content-type"] = contentType;
        foreach (var (key, value) in metadata) headers[MetadataHeader + key] = value;
        headers["x-ms-blob-type"] = "BlockBlob";
        var answer = await requests.Send(HttpMethod.Put, address, headers, new ByteArrayContent(file), progress, token);
        // The metadata that was sent is passed on, because the result must hold it even if the
        // response to a write does not repeat it.
        return new UpdateResult(address.AbsolutePath, GenerateMetadata(address, answer, metadata));
    }
}
