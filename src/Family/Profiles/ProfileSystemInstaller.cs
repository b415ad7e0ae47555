namespace Pawnhollow.Family;

/// <summary>Binds the services that create, change, move and delete the family's profiles.</summary>
public sealed class ProfileSystemInstaller : Installer<ProfileCreator>
{
    protected override void InstallBindings(Container container)
    {
        container.Bind<UnnamedProfiles>();
        container.Bind<FamilyProfileEditor>();
        container.Bind<ProgressReset>();
        container.Bind<DefaultProfiles>();
        container.Bind<ProfileCreator>();
        container.Bind<ProfileConnector>();
        container.Bind<AccountProfiles>();
        // After AccountProfiles, so that it logs the profiles that this has restored.
        container.Bind<AccountOverview>();
        container.Bind<OrphanedSaves>();
        container.Bind<Players>();
        container.Bind<ProfileDialogs>();
        container.Bind<LocalData>();
        container.Bind<QuickGameProfileMenuLauncher>();
    }
}
