namespace Pawnhollow.Sync;

/// <summary>The metadata of all files by path. The paths are in lower case.</summary>
public sealed record MetadataListResult(IReadOnlyDictionary<string, MetadataResult> Inventory);
