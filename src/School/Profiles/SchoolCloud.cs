/*
 * Decides which profiles have cloud data, and builds for one profile its storage and two
 * synchronisers: one for its metadata in that storage, one for its name and classes at the school.
 * Services come from the container, while the settings and addresses choose the folder and the
 * kind of storage.
 */
using Pawnhollow.Backend;
using Pawnhollow.Core;
using Pawnhollow.Sync;

namespace Pawnhollow.School;

/// <summary>Creates the cloud storages and synchronisers of pupils. Each pupil has its own storage, with the same paths in it.</summary>
public sealed class SchoolCloud(Container services, LoginAccessMode mode, ServiceAddresses addresses, SchoolSettings settings) : IChildrenCloud
{
    public bool Knows(IProfile profile) => !mode.IsOffline && profile.IsOnline;

    public ProfileStorage StorageOf(IProfile profile)
    {
        var folder = settings.CloudFolder ?? services.Get<AppInfo>().BundleId ?? "";
        // Registered samples win: this returns before web requests or a profile token are asked of
        // the container.
        if (services.Find<CloudStorageStub>() is { } samples) return new(new CloudStorageServiceStub(profile.Id, new CloudNetworkStub(), samples), folder);
        var (web, address, token) = (services.Get<WebRequests>(), addresses.School.Storage, services.Create<ProfileToken>(profile));
        // Version 1 uses the proxy; each other number uses the SAS service.
        return new(addresses.School.StorageVersion == 1
            ? new CloudStorageFrontEndProxyService(web, address, token)
            : new CloudStorageSasService(web, address, token), folder);
    }

    /// <summary>
    /// Runs only while it is enumerated, and a second enumeration builds new synchronisers with new
    /// triggers.
    /// </summary>
    public IEnumerable<ISynchronizer> OtherSynchronizersOf(IProfile profile)
    {
        var needs = services.Get<SynchronizerServices>();
        yield return new ProfileMetadataCloudSynchronizer(profile, StorageOf(profile), services.Get<ISerializer<string>>(),
            services.Get<AppInfo>().Version ?? "", needs, [OnResume()]);
        yield return new ProfileUserBackendSynchronizer(profile, services.Get<IStudentService>(), services.Get<IGroupService>(),
            services.Get<LoginAccessController>(), services.Get<LoginToken>(), services.Get<UserTypeManager>(), needs, [OnResume()]);

        // Each synchroniser needs its own trigger, because a trigger remembers just the one last
        // passed to its Initialize.
        SynchronizeOnResumeTrigger OnResume() => services.Create<SynchronizeOnResumeTrigger>(profile, settings.IntervalThreshold);
    }
}
