/*
 * Maps the storage routes of each product and the route of the blob store itself. A storage
 * request is first tied to a folder by StorageOwners, then Sign either lists that folder or
 * answers with a signed address for one path in it. The bytes travel in a second request, under
 * BlobStore.Root, which the opened store answers.
 */
namespace Pawnhollow.LocalServices;

/// <summary>Storage API v2: returns signed addresses, with which the game reads and writes the files in the blob store directly.</summary>
internal sealed class SignedStorage(BlobStore store, StorageOwners owners) : IServiceModule
{
    /// <summary>
    /// The keys are also the methods that the storage routes accept, so an entry added here is both
    /// routed and signed.
    /// </summary>
    private static readonly Dictionary<string, BlobAccess> Kinds = new()
    {
        ["GET"] = BlobAccess.Read,
        ["POST"] = BlobAccess.Create,
        ["PUT"] = BlobAccess.Write,
        ["DELETE"] = BlobAccess.Delete,
    };

    public void Map(IEndpointRouteBuilder routes)
    {
        foreach (var product in StorageOwners.Products)
            routes.MapMethods(product + "/v2/storage/{**path}", Kinds.Keys, (HttpContext context, string? path) =>
                Sign(context, product, path));
        routes.Map(BlobStore.Root + "/{**path}", async (HttpContext context) => await (await store.Open()).Answer(context));
    }

    private async Task<IResult> Sign(HttpContext context, string product, string? path)
    {
        if (await owners.Find(context, product) is not { } start) return Results.Unauthorized();
        var blobs = await store.Open();
        // Without a path there is no child to check, so the listing comes before Owns.
        if (string.IsNullOrEmpty(path)) return Results.Ok(new { inventory = await List(blobs, start) });
        if (!owners.Owns(start, path)) return Results.StatusCode(StatusCodes.Status403Forbidden);
        var address = $"{context.Request.Scheme}://{context.Request.Host}{blobs.Sign(start + path, Kinds[context.Request.Method])}";
        return Results.Ok(new { Token = address });
    }

    /// <summary>
    /// Keys lose the folder, as "family/parent-eva/child-nora/a" becomes "child-nora/a", the form
    /// that Sign takes. The three fixed entries replace metadata of the same name.
    /// </summary>
    private static async Task<Dictionary<string, Dictionary<string, string>>> List(IBlobs blobs, string start) =>
        (await blobs.List(start))
            .ToDictionary(found => found.Key[start.Length..], found => new Dictionary<string, string>(found.Value.Metadata)
            {
                ["identifier"] = found.Value.Version,
                ["etag"] = found.Value.Version,
                ["last-modified"] = found.Value.LastModified.ToString("R"),
            });
}
