namespace Pawnhollow.Sync;

/// <summary>Operations for callers that don't know whether a file exists.</summary>
public static class CloudStorageServiceExtensions
{
    public static async Task<UpdateResult> CreateOrUpdate(this ICloudStorageService storage, CreateRequest request, string resourcePath,
        IProgress<float>? progress = null, CancellationToken token = default)
    {
        if (await storage.Find(resourcePath, token) is not { } known) return await storage.Create(request, resourcePath, progress, token);
        var update = new UpdateRequest { Identifier = known.GetIdentifier(), File = request.File, Metadata = request.Metadata };
        return await storage.Update(update, resourcePath, progress, token);
    }

    /// <summary>Deletes a file if it exists.</summary>
    public static async Task SafeDelete(this ICloudStorageService storage, string resourcePath, CancellationToken token = default)
    {
        if (await storage.Find(resourcePath, token) is { } known) await storage.Delete(resourcePath, known.GetIdentifier(), token: token);
    }

    /// <summary>Returns the metadata of a file, or null if it does not exist.</summary>
    public static async Task<MetadataResult?> Find(this ICloudStorageService storage, string resourcePath, CancellationToken token = default)
    {
        try
        {
            return await storage.GetMetadata(resourcePath, token: token);
        }
        catch (CloudStorageBackendException exception) when (exception.HasFoundNothing)
        {
            return null;
        }
    }
}
