namespace Pawnhollow.Sync;

/// <summary>An object with metadata. The keys are those of <see cref="MetadataField"/> or custom ones, all in lower case.</summary>
public interface IMetadataHolder
{
    IReadOnlyDictionary<string, string> Metadata { get; }
}
