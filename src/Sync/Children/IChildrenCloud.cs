namespace Pawnhollow.Sync;

/// <summary>The parts of the cloud that differ between schools and families.</summary>
public interface IChildrenCloud
{
    /// <summary>Whether the cloud stores this profile. If not, <see cref="StorageOf"/> is not called for it.</summary>
    bool Knows(IProfile profile) => true;

    /// <summary>Whether two siblings may play with one profile on two devices. If not, the better game always replaces the other one.</summary>
    bool HasSiblings => false;

    /// <summary>Returns whether two games of a profile, begun on two devices, are those of one child. If not, both are kept.</summary>
    /// <param name="here">Code of the name that the profile had on this device at the last crown.</param>
    /// <param name="there">The same for the other device.</param>
    Task<bool> IsSamePlayer(IProfile profile, int here, int there) => Task.FromResult(true);

    /// <summary>Called after a download, if this device had no save of the profile, or one of a game that was begun separately.</summary>
    void OnOtherGameReceived(IProfile profile)
    {
    }

    /// <summary>The client for the storage of a profile, and its folder there.</summary>
    ProfileStorage StorageOf(IProfile profile);

    /// <summary>Synchronisers for other data than the progress, such as the name.</summary>
    IEnumerable<ISynchronizer> OtherSynchronizersOf(IProfile profile) => [];
}
