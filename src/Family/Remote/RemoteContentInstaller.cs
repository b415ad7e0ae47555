/*
 * Binds each service by its concrete type, the type by which constructors such as that of
 * RemoteContent ask for the others.
 */
namespace Pawnhollow.Family;

/// <summary>Binds the services for remote content: configuration, season, icons, experiments.</summary>
public sealed class RemoteContentInstaller : Installer<SplitToolService>
{
    protected override void InstallBindings(Container container)
    {
        container.Bind<SplitToolService>();
        container.Bind<RemoteFileService>();
        container.Bind<SeasonalityManager>();
        container.Bind<LaunchpadLook>();
        container.Bind<TivoroAppsIconsHolder>();
        container.Bind<TivoroAppsIconUpdater>();
        container.Bind<ABTestManager>();
        container.Bind<FamilyAnalytics>();
        // Its Load awaits the configuration first, then runs experiments, icons and launchpad
        // together.
        container.Bind<RemoteContent>();
    }
}
