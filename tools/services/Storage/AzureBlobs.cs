/*
 * Keeps blobs in a child process that runs Azurite. Start launches it, reads its port from the
 * output and creates the container before it returns an instance. Sign makes addresses without a
 * host, so clients send their requests to these services, and Answer forwards them to the child
 * process. List, Find and Put reach the same container directly through the Azure client. The
 * instance owns the process and ends it in DisposeAsync.
 */
using System.Diagnostics;
using System.Security.Cryptography;
using System.Text.RegularExpressions;
using Azure;
using Azure.Storage;
using Azure.Storage.Blobs;
using Azure.Storage.Blobs.Models;
using Azure.Storage.Sas;
using Microsoft.AspNetCore.Http.Features;

namespace Pawnhollow.LocalServices;

/// <summary>
/// Runs the blob store Azurite as a child process on a free port. Requests are forwarded by these services, so that fault injection applies
/// to them too.
/// </summary>
internal sealed partial class AzureBlobs : IBlobs
{
    private const string Container = "profiles";

    /// <summary>
    /// Node module that exits when the standard input closes, so that the store ends with its parent process, even after a crash.
    /// </summary>
    private const string EndWithParent = "data:text/javascript,process.stdin.resume().on('end', () => process.exit())";

    /// <summary>
    /// How long a signed address stays valid.
    /// </summary>
    private static readonly TimeSpan Lifetime = TimeSpan.FromMinutes(5);

    private readonly Process process;
    private readonly BlobContainerClient container;
    /// <summary>
    /// One client serves all callers, so a cookie container would mix their cookies. Without it,
    /// cookie headers pass through like others.
    /// </summary>
    private readonly HttpClient client = new(new SocketsHttpHandler { UseCookies = false });

    private AzureBlobs(Process process, Uri address, string key)
    {
        this.process = process;
        var account = new Uri(address, BlobStore.Root + "/" + Container);
        container = new BlobContainerClient(account, new StorageSharedKeyCredential(BlobStore.Root, key));
    }

    /// <summary>Returns the path of the installed store in the "out" folder of the repository; null if it is not installed.</summary>
    public static string? FindProgram()
    {
        var program = Path.Combine(Repository.Out, "blob-store/node_modules/azurite/dist/src/blob/main.js");
        return File.Exists(program) ? program : null;
    }

    public static async Task<IBlobs> Start(string program, string folder)
    {
        // The key is new at each start, so addresses signed before a restart are no longer valid,
        // while the blobs in the folder remain.
        var key = Convert.ToBase64String(RandomNumberGenerator.GetBytes(32));
        // Port 0 lets the system choose a free port, which is known only from the output. The
        // standard input is redirected because the imported module waits for its end.
        var start = new ProcessStartInfo("node")
        {
            ArgumentList =
            {
                "--import", EndWithParent, program, "--blobPort", "0", "--location", Path.Combine(folder, "blobs"),
                "--silent", "--skipApiVersionCheck", "--disableTelemetry",
            },
            Environment = { ["AZURITE_ACCOUNTS"] = $"{BlobStore.Root}:{key}" },
            RedirectStandardInput = true,
            RedirectStandardOutput = true,
            RedirectStandardError = true,
        };
        var process = Process.Start(start) ?? throw new InvalidOperationException("The blob store does not start.");
        // Reading starts at once, so that a full error pipe cannot block the store and the text is
        // ready for the exception below.
        var errors = process.StandardError.ReadToEndAsync();
        // The loop ends without a match only when the output closes before an address was printed.
        while (await process.StandardOutput.ReadLineAsync() is { } line)
        {
            if (Listens().Match(line) is not { Success: true } match) continue;
            // Keep reading the output: a full pipe would block the store.
            _ = process.StandardOutput.ReadToEndAsync();
            var blobs = new AzureBlobs(process, new Uri(match.Value), key);
            await blobs.container.CreateIfNotExistsAsync();
            return blobs;
        }
        throw new InvalidOperationException($"The blob store ended at once. {await errors}");
    }

    /// <summary>
    /// PathAndQuery drops the host and port of the child process and keeps the path, the
    /// permission, the expiry and the signature.
    /// </summary>
    public string Sign(string name, BlobAccess access)
    {
        var permission = access switch
        {
            BlobAccess.Read => BlobSasPermissions.Read,
            BlobAccess.Create => BlobSasPermissions.Create,
            BlobAccess.Write => BlobSasPermissions.Write,
            _ => BlobSasPermissions.Delete,
        };
        return container.GetBlobClient(name).GenerateSasUri(permission, TimeProvider.System.GetUtcNow() + Lifetime).PathAndQuery;
    }

    /// <summary>Forwards the request with its original path, because the signature covers the path, but not the host.</summary>
    public async Task Answer(HttpContext context)
    {
        // RawTarget still has the percent encoding that the client sent, while Request.Path is
        // decoded and could differ from the signed path. It begins with a slash, so it replaces
        // the whole path of the container address.
        var target = new Uri(container.Uri, context.Features.Get<IHttpRequestFeature>()!.RawTarget);
        using var request = new HttpRequestMessage(new HttpMethod(context.Request.Method), target);
        // The content must exist before the headers are copied, because some of them belong to it.
        if (context.Request.ContentLength is not null) request.Content = new StreamContent(context.Request.Body);
        // Host is left out, so that the client sets the one of the child process.
        foreach (var (name, value) in context.Request.Headers.Where(header => header.Key != "Host"))
        {
            var values = value.AsEnumerable();
            // The request refuses content headers such as Content-Type; these go to the content,
            // or are dropped if there is none.
            if (!request.Headers.TryAddWithoutValidation(name, values)) request.Content?.Headers.TryAddWithoutValidation(name, values);
        }
        // Returns as soon as the headers are there, so that the body is streamed and not held in
        // memory.
        using var answer = await client.SendAsync(request, HttpCompletionOption.ResponseHeadersRead, context.RequestAborted);
        context.Response.StatusCode = (int)answer.StatusCode;
        foreach (var (name, value) in answer.Headers.Concat(answer.Content.Headers))
        {
            // These headers describe a single connection. The server frames its own response to
            // the client.
            if (name is not ("Transfer-Encoding" or "Connection" or "Keep-Alive")) context.Response.Headers[name] = value.ToArray();
        }
        if (context.Request.Method != "HEAD") await answer.Content.CopyToAsync(context.Response.Body, context.RequestAborted);
    }

    /// <summary>
    /// The bytes are left empty, because a listing does not download the files. Callers that need
    /// them use Find.
    /// </summary>
    public async Task<IReadOnlyDictionary<string, Blob>> List(string start)
    {
        var found = new Dictionary<string, Blob>();
        await foreach (var item in container.GetBlobsAsync(new GetBlobsOptions { Traits = BlobTraits.Metadata, Prefix = start }))
            found[item.Name] = new Blob([], item.Properties.ContentType, $"{item.Properties.ETag:H}",
                item.Properties.LastModified!.Value, item.Metadata.AsReadOnly());
        return found;
    }

    /// <summary>
    /// Only a missing blob gives null; other failures reach the caller.
    /// </summary>
    public async Task<Blob?> Find(string name)
    {
        try
        {
            var found = (await container.GetBlobClient(name).DownloadContentAsync()).Value;
            var details = found.Details;
            return new Blob(found.Content.ToArray(), details.ContentType, $"{details.ETag:H}", details.LastModified, details.Metadata.AsReadOnly());
        }
        catch (RequestFailedException exception) when (exception.Status == StatusCodes.Status404NotFound)
        {
            return null;
        }
    }

    /// <summary>
    /// The upload has no condition, so it replaces an existing blob. Deleting a missing blob does
    /// nothing, and a deletion ignores the metadata.
    /// </summary>
    public async Task Put(string name, byte[]? bytes, IReadOnlyDictionary<string, string> metadata)
    {
        var blob = container.GetBlobClient(name);
        if (bytes is null) await blob.DeleteIfExistsAsync();
        else await blob.UploadAsync(new BinaryData(bytes), new BlobUploadOptions { Metadata = metadata.ToDictionary() });
    }

    public async ValueTask DisposeAsync()
    {
        client.Dispose();
        process.Kill(entireProcessTree: true);
        // Waits for the exit, because Kill only requests it and the files could still be open.
        await process.WaitForExitAsync();
        process.Dispose();
    }

    [GeneratedRegex(@"http://127\.0\.0\.1:[1-9]\d*")]
    private static partial Regex Listens();
}
