namespace Pawnhollow.LocalServices;

/// <summary>A stored file with its current version (ETag) and its metadata.</summary>
internal sealed record Blob(byte[] Bytes, string Type, string Version, DateTimeOffset LastModified, IReadOnlyDictionary<string, string> Metadata);
