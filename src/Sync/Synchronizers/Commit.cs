namespace Pawnhollow.Sync;

/// <summary>A snapshot with the metadata that its cloud file has. Of two, the one that was changed last wins.</summary>
public sealed class Commit(byte[] data, IReadOnlyDictionary<string, string> metadata) : ICommit
{
    public Commit(IReadOnlyDictionary<string, string> metadata) : this([], metadata)
    {
    }

    public byte[] Data => data;

    public IReadOnlyDictionary<string, string> Metadata => metadata;

    public int CompareTo(ICommit? other) => other is null ? -1 : other.GetLastModifiedDateTime().CompareTo(this.GetLastModifiedDateTime());
}
