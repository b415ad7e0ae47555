using System.Security.Cryptography;

namespace Pawnhollow.LocalServices;

/// <summary>Storage of the first kind: files travel inside JSON, and the hash of a file is its version.</summary>
internal sealed class PlainStorage(BlobStore store, StorageOwners owners) : IPart
{
    /// <summary>Whoever replaces a file compares and writes in one go.</summary>
    private readonly SemaphoreSlim gate = new(1);

    public void Map(IEndpointRouteBuilder routes)
    {
        foreach (var product in StorageOwners.Products) Map(routes.MapGroup(product + "/v1/storage"), product);
    }

    private void Map(RouteGroupBuilder routes, string product)
    {
        routes.MapGet("", (HttpContext context, CancellationToken _) => Answer(context, product, null, async (blobs, start) => Results.Ok(new
        {
            inventory = (await Task.WhenAll((await blobs.List(start)).Keys.Select(async name => (name, Blob: await blobs.Find(name)))))
                .Where(found => found.Blob is not null).ToDictionary(found => found.name[start.Length..], found => Notes(found.Blob!)),
        })));
        routes.MapGet("meta/{**path}", (HttpContext context, string path) => Answer(context, product, path, async (blobs, start) =>
            await blobs.Find(start + path) is { } found ? Results.Ok(Notes(found)) : Results.NotFound()));
        routes.MapGet("{**path}", (HttpContext context, string path) => Answer(context, product, path, async (blobs, start) =>
            await blobs.Find(start + path) is { } found ? Results.Ok(new { file = found.Bytes, metadata = Notes(found) }) : Results.NotFound()));
        routes.MapPost("{**path}", (HttpContext context, string path, Writing wish) => Answer(context, product, path, async (blobs, start) =>
        {
            // A new file names its own hash, since there is no other yet.
            var expected = await blobs.Find(start + path) is { } before ? Hash(before.Bytes) : Hash(wish.File);
            if (wish.Md5HashOfFileToReplace != expected) return Results.StatusCode(StatusCodes.Status412PreconditionFailed);
            await blobs.Put(start + path, wish.File, wish.Metadata ?? []);
            return Results.Ok(new { pathtoresource = path, metadata = Notes((await blobs.Find(start + path))!) });
        }));
        routes.MapDelete("{**path}", async (HttpContext context, string path) =>
        {
            var wish = await context.Request.ReadFromJsonAsync<Deleting>();
            return await Answer(context, product, path, async (blobs, start) =>
            {
                if (await blobs.Find(start + path) is not { } before) return Results.NotFound();
                if (wish?.Md5HashOfFileToDelete != Hash(before.Bytes)) return Results.StatusCode(StatusCodes.Status412PreconditionFailed);
                await blobs.Put(start + path, null, before.Notes);
                return Results.Ok();
            });
        });
    }

    private async Task<IResult> Answer(HttpContext context, string product, string? path, Func<IBlobs, string, Task<IResult>> answer)
    {
        if (await owners.Find(context, product) is not { } start) return Results.Unauthorized();
        if (path is not null && !owners.Owns(start, path)) return Results.StatusCode(StatusCodes.Status403Forbidden);
        await gate.WaitAsync();
        try
        {
            return await answer(await store.Open(), start);
        }
        finally
        {
            gate.Release();
        }
    }

    private static Dictionary<string, string> Notes(Blob blob) => new(blob.Notes)
    {
        ["md5hash"] = Hash(blob.Bytes),
        ["last-modified"] = blob.Changed.ToString("R"),
    };

    private static string Hash(byte[] bytes) => Convert.ToBase64String(MD5.HashData(bytes));

    private sealed record Writing(byte[] File, Dictionary<string, string>? Metadata, string? Md5HashOfFileToReplace, string? Identifier);

    private sealed record Deleting(string? Md5HashOfFileToDelete);
}
