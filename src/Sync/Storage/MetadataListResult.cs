namespace Pawnhollow.Sync;

/// <summary>The notes of all files by their paths, which come in small letters.</summary>
public sealed record MetadataListResult(IReadOnlyDictionary<string, MetadataResult> Inventory);
