namespace Pawnhollow.Sync;

/// <summary>A new file for the storage.</summary>
public sealed class CreateRequest
{
    public const string UsualContentType = "application/octet-stream";

    public required byte[] File { get; init; }

    public string ContentType { get; init; } = UsualContentType;

    /// <summary>The keys must be in lower case.</summary>
    public IReadOnlyDictionary<string, string> Metadata { get; init; } = new Dictionary<string, string>();
}
