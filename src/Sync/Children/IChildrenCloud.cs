namespace Pawnhollow.Sync;

/// <summary>The parts of the cloud that differ between schools and families.</summary>
public interface IChildrenCloud
{
    /// <summary>Whether the cloud stores this profile. If not, <see cref="StorageOf"/> is not called for it.</summary>
    bool Knows(IProfile profile) => true;

    /// <summary>
    /// Whether two games stay that were begun with one profile on two devices, each as a profile of its own. If not, the one with more crowns replaces the
    /// other.
    /// </summary>
    bool KeepsBothGames => false;

    /// <summary>The client for the storage of a profile, and its folder there.</summary>
    ProfileStorage StorageOf(IProfile profile);

    /// <summary>Synchronisers for other data than the progress, such as the name.</summary>
    IEnumerable<ISynchronizer> OtherSynchronizersOf(IProfile profile) => [];
}
