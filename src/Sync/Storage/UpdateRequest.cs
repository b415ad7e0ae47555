namespace Pawnhollow.Sync;

/// <summary>A new version of a file in the storage.</summary>
public sealed class UpdateRequest
{
    /// <summary>The version to replace. The storage refuses if the file has a newer one.</summary>
    public required string Identifier { get; init; }

    public required byte[] File { get; init; }

    public string ContentType { get; init; } = CreateRequest.UsualContentType;

    /// <inheritdoc cref="CreateRequest.Metadata"/>
    public IReadOnlyDictionary<string, string> Metadata { get; init; } = new Dictionary<string, string>();
}
