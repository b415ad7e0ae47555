/*
 * Keeps blobs in a dictionary and handles the signed requests itself. Sign puts the permission,
 * the expiry and an HMAC of both and the name into the address; Answer computes the HMAC again
 * before it lets Handle touch a blob. Signed uploads and direct calls of Put both store through
 * Store, which gives each write a new version. The lock guards the dictionary and the version
 * counter.
 */
using System.Globalization;
using System.Security.Cryptography;
using System.Text;
using Microsoft.IdentityModel.Tokens;

namespace Pawnhollow.LocalServices;

/// <summary>Replaces the real blob store where it is not installed, with the same responses. The files are lost on a restart.</summary>
internal sealed class MemoryBlobs : IBlobs
{
    private const string MetadataPrefix = "x-ms-meta-";

    private static readonly TimeSpan Lifetime = TimeSpan.FromMinutes(5);

    private readonly Dictionary<string, Blob> blobs = [];
    private readonly Lock gate = new();
    /// <summary>
    /// Random for each instance, so signed addresses end with it, as the blobs do.
    /// </summary>
    private readonly byte[] key = RandomNumberGenerator.GetBytes(32);
    /// <summary>
    /// Counts the writes of all blobs together, so a blob that is deleted and stored again does not
    /// get its old version back.
    /// </summary>
    private int version;

    public string Sign(string name, BlobAccess access)
    {
        var end = (TimeProvider.System.GetUtcNow() + Lifetime).ToUnixTimeSeconds().ToString(CultureInfo.InvariantCulture);
        // Escapes each segment but keeps the slashes: "a b/c" becomes "a%20b/c". The signature
        // covers the plain name, because Answer sees the decoded path.
        var path = string.Join('/', name.Split('/').Select(Uri.EscapeDataString));
        return $"/{BlobStore.Root}/profiles/{path}?sp={access}&se={end}&sig={Signature(name, $"{access}", end)}";
    }

    public async Task Answer(HttpContext context)
    {
        var request = context.Request;
        // Expects a path that begins with this prefix; the rest is the name of the blob.
        var name = request.Path.Value![$"/{BlobStore.Root}/profiles/".Length..];
        string Query(string key) => request.Query[key].ToString();
        // The signature is compared first, so the expiry is parsed only if Sign has written it. An
        // address is still valid in the second of its expiry.
        var isSigned = Query("sig") == Signature(name, Query("sp"), Query("se"))
            && long.Parse(Query("se"), CultureInfo.InvariantCulture) >= TimeProvider.System.GetUtcNow().ToUnixTimeSeconds();
        var body = new MemoryStream();
        // The body is read before the lock is taken, because a lock cannot be held across an
        // await.
        await request.Body.CopyToAsync(body);
        var (status, found) = (StatusCodes.Status403Forbidden, (Blob?)null);
        if (isSigned)
        {
            lock (gate) (status, found) = Handle(request, name, Enum.Parse<BlobAccess>(Query("sp")), body.ToArray());
        }
        context.Response.StatusCode = status;
        // Errors and deletions have no blob, so the status is the whole answer.
        if (found is null) return;
        context.Response.Headers.ETag = found.Version;
        context.Response.Headers.LastModified = found.LastModified.ToString("R");
        context.Response.Headers.ContentMD5 = Hash(found.Bytes);
        // An upload returns the new version and hash, but neither metadata nor content.
        if (request.Method == "PUT") return;
        foreach (var (note, value) in found.Metadata) context.Response.Headers[MetadataPrefix + note] = value;
        context.Response.ContentType = found.Type;
        context.Response.ContentLength = found.Bytes.Length;
        // HEAD gets the same headers as GET, including the length, but no body.
        if (request.Method == "GET") await context.Response.Body.WriteAsync(found.Bytes);
    }

    /// <summary>
    /// Copies the matching entries inside the lock, so that the caller can go through them while
    /// others write.
    /// </summary>
    public Task<IReadOnlyDictionary<string, Blob>> List(string start)
    {
        lock (gate)
        {
            return Task.FromResult<IReadOnlyDictionary<string, Blob>>(
                blobs.Where(blob => blob.Key.StartsWith(start, StringComparison.Ordinal)).ToDictionary());
        }
    }

    public Task<Blob?> Find(string name)
    {
        lock (gate) return Task.FromResult(blobs.GetValueOrDefault(name));
    }

    public Task Put(string name, byte[]? bytes, IReadOnlyDictionary<string, string> metadata)
    {
        lock (gate)
        {
            if (bytes is null) blobs.Remove(name);
            else Store(name, bytes, "application/octet-stream", metadata);
        }
        return Task.CompletedTask;
    }

    public ValueTask DisposeAsync() => default;

    /// <summary>
    /// The caller must hold the lock, so that the version check and the change are one step.
    /// </summary>
    private (int Status, Blob? Found) Handle(HttpRequest request, string name, BlobAccess access, byte[] body)
    {
        var existing = blobs.GetValueOrDefault(name);
        // Without If-Match nothing is stale. With it, a missing blob counts as stale too, because
        // there is no version to match.
        var isStale = request.Headers.IfMatch.Count > 0 && request.Headers.IfMatch != existing?.Version;
        switch (request.Method, access)
        {
            case ("GET" or "HEAD", BlobAccess.Read):
                return existing is null ? (StatusCodes.Status404NotFound, null) : (StatusCodes.Status200OK, existing);
            // Create never replaces a blob, whatever version the client names. This case must come
            // before the next one, which accepts both permissions.
            case ("PUT", BlobAccess.Create) when existing is not null:
                return (StatusCodes.Status403Forbidden, null);
            case ("PUT", BlobAccess.Create or BlobAccess.Write):
                if (isStale) return (StatusCodes.Status412PreconditionFailed, null);
                var isBroken = request.Headers.ContentMD5.Count > 0 && request.Headers.ContentMD5 != Hash(body);
                if (isBroken || request.Headers["x-ms-blob-type"] != "BlockBlob") return (StatusCodes.Status400BadRequest, null);
                // The header x-ms-meta-author is stored as "author"; Answer puts the prefix back.
                var metadata = request.Headers.Where(header => header.Key.StartsWith(MetadataPrefix, StringComparison.OrdinalIgnoreCase))
                    .ToDictionary(header => header.Key[MetadataPrefix.Length..], header => header.Value.ToString());
                return (StatusCodes.Status201Created, Store(name, body, request.ContentType ?? "application/octet-stream", metadata));
            case ("DELETE", BlobAccess.Delete):
                if (existing is null) return (StatusCodes.Status404NotFound, null);
                if (isStale) return (StatusCodes.Status412PreconditionFailed, null);
                blobs.Remove(name);
                return (StatusCodes.Status202Accepted, null);
            // The method must fit the permission: PUT with an address for reading ends here.
            default:
                return (StatusCodes.Status403Forbidden, null);
        }
    }

    /// <summary>
    /// The version is a quoted ETag with a hexadecimal number: the first write gets "0x1", the
    /// tenth "0xA". The caller must hold the lock, because the counter is not atomic.
    /// </summary>
    private Blob Store(string name, byte[] bytes, string type, IReadOnlyDictionary<string, string> metadata) =>
        blobs[name] = new Blob(bytes, type, $"\"0x{++version:X}\"", TimeProvider.System.GetUtcNow(), metadata);

    /// <summary>
    /// Sign and Answer must pass the parts in the same form, or no address is accepted.
    /// </summary>
    private string Signature(string name, string access, string end) =>
        Base64UrlEncoder.Encode(HMACSHA256.HashData(key, Encoding.UTF8.GetBytes($"{access}\n{end}\n{name}")));

    private static string Hash(byte[] bytes) => Convert.ToBase64String(MD5.HashData(bytes));
}
