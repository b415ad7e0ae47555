namespace Pawnhollow.Sync;

/// <summary>
/// Stores whole files of a user, each with metadata that can be read alone. Each update names the version that it replaces, so that no
/// device overwrites a version that it has not seen. Reading a missing file throws an exception with status 404.
/// </summary>
public interface ICloudStorageService
{
    Task<UpdateResult> Create(
        CreateRequest create, string resourcePath, IProgress<float>? progress = null, CancellationToken token = default);

    Task<ReadResult> Read(string resourcePath, IProgress<float>? progress = null, CancellationToken token = default);

    Task<UpdateResult> Update(
        UpdateRequest update, string resourcePath, IProgress<float>? progress = null, CancellationToken token = default);

    /// <summary>Deletes the file. Throws if <paramref name="identifier"/> is no longer its version.</summary>
    Task Delete(string resourcePath, string identifier, IProgress<float>? progress = null, CancellationToken token = default);

    /// <summary>Reads the metadata without the file.</summary>
    Task<MetadataResult> GetMetadata(string resourcePath, IProgress<float>? progress = null, CancellationToken token = default);

    /// <summary>Reads the metadata of all files that the user may read.</summary>
    Task<MetadataListResult> GetMetadataList(IProgress<float>? progress = null, CancellationToken token = default);
}
