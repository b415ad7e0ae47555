namespace Pawnhollow.Sync;

/// <summary>The notes of a file.</summary>
public sealed record MetadataResult(IReadOnlyDictionary<string, string> Metadata) : IMetadataHolder;
