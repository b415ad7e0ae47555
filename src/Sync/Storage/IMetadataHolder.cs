namespace Pawnhollow.Sync;

/// <summary>Something that has notes, by the names in <see cref="MetadataField"/> or by names of its own. All names are in small letters.</summary>
public interface IMetadataHolder
{
    IReadOnlyDictionary<string, string> Metadata { get; }
}
