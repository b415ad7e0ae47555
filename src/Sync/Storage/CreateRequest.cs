namespace Pawnhollow.Sync;

/// <summary>A file that is not in the storage yet.</summary>
public sealed class CreateRequest
{
    public const string UsualContentType = "application/octet-stream";

    public required byte[] File { get; init; }

    public string ContentType { get; init; } = UsualContentType;

    /// <summary>Its names have only small letters.</summary>
    public IReadOnlyDictionary<string, string> Metadata { get; init; } = new Dictionary<string, string>();
}
