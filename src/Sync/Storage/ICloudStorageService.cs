namespace Pawnhollow.Sync;

/// <summary>
/// Keeps whole files for a user, each with a few notes beside it, which can be read alone. Each write names the version that it
/// replaces, so no device writes over what it has not seen. A file that is not there is told by the status 404.
/// </summary>
public interface ICloudStorageService
{
    Task<UpdateResult> Create(
        CreateRequest create, string resourcePath, IProgress<float>? progress = null, CancellationToken token = default);

    Task<ReadResult> Read(string resourcePath, IProgress<float>? progress = null, CancellationToken token = default);

    Task<UpdateResult> Update(
        UpdateRequest update, string resourcePath, IProgress<float>? progress = null, CancellationToken token = default);

    /// <summary>Deletes the file if this still is its version.</summary>
    Task Delete(string resourcePath, string identifier, IProgress<float>? progress = null, CancellationToken token = default);

    /// <summary>The notes without the file.</summary>
    Task<MetadataResult> GetMetadata(string resourcePath, IProgress<float>? progress = null, CancellationToken token = default);

    /// <summary>The notes of all files that the caller may read.</summary>
    Task<MetadataListResult> GetMetadataList(IProgress<float>? progress = null, CancellationToken token = default);
}
