namespace Pawnhollow.Sync;

/// <summary>The path of a written file, and the metadata that the storage has for it.</summary>
public sealed record UpdateResult(string PathToResource, IReadOnlyDictionary<string, string> Metadata) : IMetadataHolder;
