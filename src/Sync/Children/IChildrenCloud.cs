namespace Pawnhollow.Sync;

/// <summary>What differs between the clouds of a school and of a family.</summary>
public interface IChildrenCloud
{
    /// <summary>Whether a child is kept there at all. For those who live on this device alone the next question is not asked.</summary>
    bool Knows(IProfile profile) => true;

    /// <summary>Where the files of a child lie, and what opens them.</summary>
    ProfileStorage StorageOf(IProfile profile);

    /// <summary>What else is kept in line beside its progress, such as its name.</summary>
    IEnumerable<ISynchronizer> OtherSynchronizersOf(IProfile profile) => [];
}
