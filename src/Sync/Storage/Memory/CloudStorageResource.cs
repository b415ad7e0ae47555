namespace Pawnhollow.Sync;

/// <summary>A file in the in-memory storage. <see cref="AuthToken"/> identifies its owner.</summary>
public sealed class CloudStorageResource : IMetadataHolder
{
    public required string AuthToken { get; init; }

    public required string Path { get; init; }

    public required byte[] Data { get; set; }

    /// <summary>The hash of <see cref="Data"/>.</summary>
    public required string Identifier { get; set; }

    public Dictionary<string, string> Metadata { get; set; } = [];

    IReadOnlyDictionary<string, string> IMetadataHolder.Metadata => Metadata;
}
