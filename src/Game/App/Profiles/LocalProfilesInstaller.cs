using Pawnhollow.Localisation;

namespace Pawnhollow;

/// <summary>Binds the profiles of the standalone product: up to four on a device, without accounts.</summary>
public sealed class LocalProfilesInstaller : Installer<IProfileManager>
{
    protected override void InstallBindings(Container container)
    {
        container.Bind<ProfileListStore>();
        container.Bind<IProfileManager>().From(MakeProfileManager);
        container.Bind<GameSessionManager>().As<IProfileSessionManager>();
        container.Bind<LocalProfileLanguage>().As<IProfileLanguage>();
        container.Bind<ChildrenNames>().As<IChildrenNames>();
        container.Bind<LocalProfileEditor>();
        container.Bind<ParentsService>();
        container.Bind<AccountManager>();
    }

    /// <summary>Creates a first profile if there is none: the first start asks no questions.</summary>
    private static ProfileManager MakeProfileManager(Container container)
    {
        var store = container.Get<ProfileListStore>();
        var state = store.Read();
        container.Create<PreferenceToFileMigrator>().TryMigrate(state);
        if (state.Profiles.Count == 0) state.Profiles.Add(store.MakeFirstChild());
        if (!state.Profiles.Exists(child => child.Id == state.Current)) state.Current = state.Profiles[0].Id;
        // If a new profile were not stored, the next start would create another one, with a new save.
        store.Write(state);
        var children = new ProfileManager(ProfileListStore.MaxChildren);
        children.SetState(state);
        children.Changed += store.Write;
        return children;
    }
}
