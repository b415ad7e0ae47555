namespace Pawnhollow.Sync;

/// <summary>A file from the storage, with its metadata.</summary>
public sealed record ReadResult(byte[] File, IReadOnlyDictionary<string, string> Metadata) : IMetadataHolder;
