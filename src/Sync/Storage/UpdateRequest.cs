namespace Pawnhollow.Sync;

/// <summary>A file that takes the place of another.</summary>
public sealed class UpdateRequest
{
    /// <summary>The version that is replaced. If there is a newer one by now, the storage refuses.</summary>
    public required string Identifier { get; init; }

    public required byte[] File { get; init; }

    public string ContentType { get; init; } = CreateRequest.UsualContentType;

    /// <inheritdoc cref="CreateRequest.Metadata"/>
    public IReadOnlyDictionary<string, string> Metadata { get; init; } = new Dictionary<string, string>();
}
