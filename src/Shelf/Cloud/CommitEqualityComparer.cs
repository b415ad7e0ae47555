namespace Pawnhollow.Shelf;

/// <summary>Compares snapshots by type, data and metadata, including the order of the metadata.</summary>
public sealed class CommitEqualityComparer : IEqualityComparer<ICommit>
{
    public bool Equals(ICommit? one, ICommit? other) => one == other || (one is not null && other is not null && one.GetType() == other.GetType()
        && one.Data.AsSpan().SequenceEqual(other.Data) && one.Metadata.SequenceEqual(other.Metadata));

    public int GetHashCode(ICommit commit)
    {
        var hash = new HashCode();
        hash.AddBytes(commit.Data);
        foreach (var (name, value) in commit.Metadata) hash.Add((name, value));
        return hash.ToHashCode();
    }
}
