/*
 * Carries a file's metadata without its content, for listings and comparisons.
 */
namespace Pawnhollow.Sync;

public sealed record MetadataResult(IReadOnlyDictionary<string, string> Metadata) : IMetadataHolder;
