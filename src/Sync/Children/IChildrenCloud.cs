namespace Pawnhollow.Sync;

/// <summary>The parts of the cloud that differ between schools and families.</summary>
public interface IChildrenCloud
{
    /// <summary>Whether the cloud stores this profile. If not, <see cref="StorageOf"/> is not called for it.</summary>
    bool Knows(IProfile profile) => true;

    /// <summary>Whether the game here may have begun before this device knew the name, so that siblings may play with the profile on two devices.</summary>
    bool WasUnnamed(IProfile profile) => false;

    /// <summary>Called after a download, if this device had no save of the profile, or one of a game that was begun separately.</summary>
    void OnOtherGameReceived(IProfile profile)
    {
    }

    /// <summary>The client for the storage of a profile, and its folder there.</summary>
    ProfileStorage StorageOf(IProfile profile);

    /// <summary>Synchronisers for other data than the progress, such as the name.</summary>
    IEnumerable<ISynchronizer> OtherSynchronizersOf(IProfile profile) => [];
}
