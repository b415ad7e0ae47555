namespace Pawnhollow.Sync;

/// <summary>Writes and deletes files for callers that don't know what lies in the storage.</summary>
public static class CloudStorageServiceExtensions
{
    /// <summary>Puts a file there, whether there is one already or not.</summary>
    public static async Task<UpdateResult> CreateOrUpdate(this ICloudStorageService storage, CreateRequest request, string resourcePath,
        IProgress<float>? progress = null, CancellationToken token = default)
    {
        if (await storage.Find(resourcePath, token) is not { } known) return await storage.Create(request, resourcePath, progress, token);
        var update = new UpdateRequest { Identifier = known.GetIdentifier(), File = request.File, Metadata = request.Metadata };
        return await storage.Update(update, resourcePath, progress, token);
    }

    /// <summary>A file that is not there is as good as deleted.</summary>
    public static async Task SafeDelete(this ICloudStorageService storage, string resourcePath, CancellationToken token = default)
    {
        if (await storage.Find(resourcePath, token) is { } known) await storage.Delete(resourcePath, known.GetIdentifier(), token: token);
    }

    /// <summary>The notes of a file; null when it is not there.</summary>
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
