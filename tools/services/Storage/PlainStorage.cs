/*
 * Offers the files of a user as JSON, with the same routes for each product. Every request goes
 * through AnswerOwner, which checks the rights, takes the gate, opens the store and passes the
 * full name to the handler. Writes and deletions must name the hash of the current file, so a
 * client with an old copy gets status 412 and overwrites nothing. The hash is computed from the
 * bytes whenever it is needed.
 */
using System.Security.Cryptography;

namespace Pawnhollow.LocalServices;

/// <summary>Storage API v1: files are sent inside JSON, and the MD5 hash of a file is its version.</summary>
internal sealed class PlainStorage(BlobStore store, StorageOwners owners) : IServiceModule
{
    /// <summary>Makes the hash check and the write one atomic operation.</summary>
    private readonly SemaphoreSlim gate = new(1);

    public void Map(IEndpointRouteBuilder routes)
    {
        foreach (var product in StorageOwners.Products) Map(routes.MapGroup(product + "/v1/storage"), product);
    }

    private void Map(RouteGroupBuilder routes, string product)
    {
        Task<IResult> Answer(HttpContext context, string? path, Func<IBlobs, string, Task<IResult>> answer) =>
            AnswerOwner(context, product, path, answer);

        // Without a path, the handler gets the user's folder as the start of the names to list.
        routes.MapGet("", (HttpContext context, CancellationToken _) => Answer(context, null, List));
        // The fixed segment makes this route win over the catch-all below, so a GET for a path
        // under "meta/" returns metadata only.
        routes.MapGet("meta/{**path}", (HttpContext context, string path) => Answer(context, path, async (blobs, name) =>
            await blobs.Find(name) is { } found ? Results.Ok(MetadataOf(found)) : Results.NotFound()));
        // The JSON serializer writes the bytes as Base64 text.
        routes.MapGet("{**path}", (HttpContext context, string path) => Answer(context, path, async (blobs, name) =>
            await blobs.Find(name) is { } found ? Results.Ok(new { file = found.Bytes, metadata = MetadataOf(found) }) : Results.NotFound()));
        routes.MapPost("{**path}", (HttpContext context, string path, Writing request) =>
            Answer(context, path, (blobs, name) => Write(blobs, name, path, request)));
        routes.MapDelete("{**path}", async (HttpContext context, string path) =>
        {
            // Minimal APIs do not bind a body to a DELETE parameter by default, so it is read by
            // hand. A JSON null gives no hash, which Delete refuses for an existing file.
            var request = await context.Request.ReadFromJsonAsync<Deleting>();
            return await Answer(context, path, (blobs, name) => Delete(blobs, name, request?.Md5HashOfFileToDelete));
        });
    }

    /// <summary>
    /// Checks the access rights, then calls <paramref name="answer"/> with the full name of the file, or with the user's folder if there is
    /// no path.
    /// </summary>
    private async Task<IResult> AnswerOwner(HttpContext context, string product, string? path, Func<IBlobs, string, Task<IResult>> answer)
    {
        // An unknown user gets 401 and a foreign path 403, both before the request waits for the
        // gate.
        if (await owners.Find(context, product) is not { } start) return Results.Unauthorized();
        if (path is not null && !owners.Owns(start, path)) return Results.StatusCode(StatusCodes.Status403Forbidden);
        // A semaphore is used because a lock cannot be held across the awaits below. All products
        // share it, so one request at a time works on the files.
        await gate.WaitAsync();
        try
        {
            // A null path adds nothing, so the name is then the folder itself.
            return await answer(await store.Open(), start + path);
        }
        finally
        {
            gate.Release();
        }
    }

    private static async Task<IResult> List(IBlobs blobs, string start)
    {
        var inventory = new Dictionary<string, Dictionary<string, string>>();
        foreach (var name in (await blobs.List(start)).Keys)
        {
            // The listing may lack the bytes that the hash needs, so each file is loaded. One that
            // is gone by then is left out. The keys are names without the user's folder.
            if (await blobs.Find(name) is { } found) inventory[name[start.Length..]] = MetadataOf(found);
        }
        return Results.Ok(new { inventory });
    }

    private static async Task<IResult> Write(IBlobs blobs, string name, string path, Writing request)
    {
        // For a new file, the client sends the hash of the file itself, because there is no old one.
        var expected = await blobs.Find(name) is { } before ? Hash(before.Bytes) : Hash(request.File);
        // A missing hash never matches, so the client must send one for new files too.
        if (request.Md5HashOfFileToReplace != expected) return Results.StatusCode(StatusCodes.Status412PreconditionFailed);
        await blobs.Put(name, request.File, request.Metadata ?? []);
        // The file is read again, because the store sets the time of the change.
        return Results.Ok(new { pathtoresource = path, metadata = MetadataOf((await blobs.Find(name))!) });
    }

    private static async Task<IResult> Delete(IBlobs blobs, string name, string? hash)
    {
        if (await blobs.Find(name) is not { } before) return Results.NotFound();
        if (hash != Hash(before.Bytes)) return Results.StatusCode(StatusCodes.Status412PreconditionFailed);
        await blobs.Put(name, null, before.Metadata);
        return Results.Ok();
    }

    /// <summary>
    /// Works on a copy, so the stored metadata stays as it is. The two computed entries replace
    /// stored ones with the same names.
    /// </summary>
    private static Dictionary<string, string> MetadataOf(Blob blob) => new(blob.Metadata)
    {
        ["md5hash"] = Hash(blob.Bytes),
        ["last-modified"] = blob.LastModified.ToString("R"),
    };

    /// <summary>
    /// The 16 bytes of the MD5 hash become 24 characters of Base64, the form in which clients must
    /// send it back.
    /// </summary>
    private static string Hash(byte[] bytes) => Convert.ToBase64String(MD5.HashData(bytes));

    private sealed record Writing(byte[] File, Dictionary<string, string>? Metadata, string? Md5HashOfFileToReplace);

    private sealed record Deleting(string? Md5HashOfFileToDelete);
}
