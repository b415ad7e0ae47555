/*
 * Registers what profile sync needs and decides for each child how it is synchronized. The bound
 * ProfileSynchronizerManager calls CreateSynchronizer with a child, which yields a stub or a
 * composite of progress and whatever else the cloud adds.
 */
namespace Pawnhollow;

/// <summary>
/// Binds the cloud sync of profiles. The product must bind an <see cref="IChildrenCloud"/> and an <see cref="IProfileService"/>.
/// </summary>
public sealed class CloudInstaller : Installer<ISyncProfileManager>
{
    protected override void InstallBindings(Container container)
    {
        container.Get<StoredTypes>().Add<ProfileManagerState>().Add<ProfileAccount>().Add<ProfileEditTime>().Add<MissingFromAccount>();
        // An archive that was bound earlier stays in place, so a product that brings its own has
        // to bind it before this runs.
        if (!container.Has<ProfileArchive>()) container.Bind<ProfileArchive>();
        container.Bind<SynchronizerServices>();
        container.Bind<SaveMerger>();
        container.Bind<ProfileStateManager>().As<IProfileStateManager>().AsTransient();
        // The factory looks up the cloud itself, so that one must be bound by the time this
        // manager is made.
        container.Bind<ProfileSynchronizerManager>().From(all =>
            new ProfileSynchronizerManager(all.Get<IProfileManager>(), child => CreateSynchronizer(all, child), all.Get<IChildrenCloud>().Knows));
        container.Bind<BackupStatus>();
        container.Bind<SyncProfileManager>().As<ISyncProfileManager>();
        container.Bind<ProgressReloader>();
        container.Bind<PrePlaySync>().As<Scenes.ISceneRedirect>();
        // Any adult sees the notices from before a parent has logged in.
        container.Get<Screens>().Notices.Account = () => container.Get<IProfileService>() is { IsAnonymous: false } service ? service.Account : "";
    }

    private static ISynchronizer CreateSynchronizer(Container container, IProfile child)
    {
        var (cloud, services) = (container.Get<IChildrenCloud>(), container.Get<SynchronizerServices>());
        // A child that the cloud doesn't know gets no triggers and no storage.
        if (!cloud.Knows(child)) return new ProfileSynchronizerStub(services);
        // The trigger for changed state and the synchronizer below must share this one instance,
        // or the trigger would watch other states than those that are synchronized.
        var states = container.Create<ProfileStateManager>(child);
        ISynchronizationTrigger[] triggers =
        [
            container.Create<ProfileSyncStorageOnStateChanged>(child, states),
            container.Create<ProfileSyncStorageOnResume>(child),
        ];
        var progress = new ProfileStateCloudSynchronizer(
            child, states, cloud.StorageOf(child), container.Get<IProfileManager>(), container.Get<Screens>().Notices, services, triggers);
        // Progress comes first, followed by the cloud's own synchronizers for this child, if there
        // are any.
        return new CompositeSynchronizer([progress, .. cloud.OtherSynchronizersOf(child)]);
    }
}
