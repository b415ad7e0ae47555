namespace Pawnhollow.Family;

/// <summary>Registers the services of the launchpad and for opening other games.</summary>
public sealed class LaunchpadInstaller : Installer<AppSwitch>
{
    protected override void InstallBindings(Container container)
    {
        container.Bind<FamilyPrograms>();
        container.Bind<AppSwitch>();
        container.Bind(new SettingsLine("heart", "all-games", _ => container.Get<Screens>().Show(new AllGames())));
    }
}
