namespace Pawnhollow.Sync;

/// <summary>
/// What was saved at one moment, with notes by which two of them can be compared. Compared with another, it is negative when it goes
/// before that one, positive when the other does, and 0 when both are worth the same.
/// </summary>
public interface ICommit : IMetadataHolder, IComparable<ICommit>
{
    /// <summary>The other one was written by a newer game, which alone knows what is in it.</summary>
    const int WrittenByNewerGame = int.MaxValue;

    /// <summary>The other one is only what this one was before, so it will not be missed.</summary>
    const int GrownFromOther = int.MinValue;

    /// <summary>Empty when only the notes are known.</summary>
    byte[] Data { get; }
}
