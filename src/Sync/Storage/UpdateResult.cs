namespace Pawnhollow.Sync;

/// <summary>Where a file lies now, and what the storage has noted of it.</summary>
public sealed record UpdateResult(string PathToResource, IReadOnlyDictionary<string, string> Metadata) : IMetadataHolder;
