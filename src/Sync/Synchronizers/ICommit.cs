namespace Pawnhollow.Sync;

/// <summary>
/// A snapshot of stored data, with metadata by which two of them can be compared. <see cref="IComparable{T}.CompareTo"/> is negative if
/// this snapshot wins, positive if the other one wins, and 0 if they are worth the same.
/// </summary>
public interface ICommit : IMetadataHolder, IComparable<ICommit>
{
    /// <summary>The other snapshot was written by a newer version of the game, so this version can't judge it.</summary>
    const int WrittenByNewerGame = int.MaxValue;

    /// <summary>The two snapshots are different games, and both have to stay.</summary>
    const int OtherGame = int.MaxValue - 1;

    /// <summary>The other snapshot is an earlier version of this one, so it can be replaced without a backup.</summary>
    const int LaterVersionOfOther = int.MinValue;

    /// <summary>The file; empty if only its metadata is known.</summary>
    byte[] Data { get; }
}
