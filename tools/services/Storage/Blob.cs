namespace Pawnhollow.LocalServices;

/// <summary>A file in the store, with the version that it has now and the notes that came with it.</summary>
internal sealed record Blob(byte[] Bytes, string Type, string Version, DateTimeOffset Changed, IReadOnlyDictionary<string, string> Notes);
