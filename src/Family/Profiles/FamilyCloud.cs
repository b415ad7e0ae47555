/*
 * Decides which profiles have cloud storage and builds their storage and synchronizers anew on
 * each call; ask Knows first, because StorageOf checks nothing itself.
 */
namespace Pawnhollow.Family;

/// <summary>Cloud storage for the progress of the family's profiles. One token opens the storage of all of them.</summary>
public sealed class FamilyCloud(BackendSettings backend, WebRequests web, LoginToken login, FamilyLoginAccessController access, AppInfo app,
    Lazy<IProfileService> service, ISerializer<string> serializer, SynchronizerServices services, Screens screens,
    CloudStorageStub? samples = null) : IChildrenCloud
{
    /// <summary>
    /// Depends on who is signed in now, so the answer for the same profile can change during a
    /// wait.
    /// </summary>
    public bool Knows(IProfile profile) => backend.HasCloud && profile.IsConfirmed && profile.Account == access.CurrentUserId;

    public bool KeepsBothGames => true;

    /// <summary>
    /// Given samples, a stub replaces the web service, but the folder is derived the same way.
    /// </summary>
    public ProfileStorage StorageOf(IProfile profile) => new(
        samples is null
            ? new CloudStorageSasService(web, backend.Addresses.Storage, login)
            : new CloudStorageServiceStub(profile.Account, new CloudNetworkStub(), samples),
        ProfileStorage.FolderOf(profile, app.BundleId ?? ""));

    /// <summary>
    /// The inner synchronizer gets its storage from StorageOf too. The lazy service is first needed
    /// here, not at construction.
    /// </summary>
    public IEnumerable<ISynchronizer> OtherSynchronizersOf(IProfile profile) =>
    [
        new ProfileDataSynchronizer(profile, service.Value,
            new ProfileMetadataCloudSynchronizer(profile, StorageOf(profile), serializer, app.Version ?? "", services), screens.Notices, services),
    ];
}
