using Pawnhollow.Localisation;

namespace Pawnhollow;

/// <summary>Binds the children of the game alone: up to four who share a device, without accounts.</summary>
public sealed class ChildrenInstaller : Installer<IProfileManager>
{
    protected override void InstallBindings(Container container)
    {
        container.Bind<ChildrenStorer>();
        container.Bind<IProfileManager>().From(Children);
        container.Bind<GameSessionManager>().As<IProfileSessionManager>();
        container.Bind<ChildLanguage>().As<IProfileLanguage>();
        container.Bind<ChildrenNames>().As<IChildrenNames>();
        container.Bind<ChildCare>();
        container.Bind<ParentsService>();
        container.Bind<AccountManager>();
    }

    /// <summary>There is always a child who plays, also at the first start, which asks nothing.</summary>
    private static ProfileManager Children(Container container)
    {
        var storer = container.Get<ChildrenStorer>();
        var state = storer.Read();
        container.Create<PreferenceToFileMigrator>().TryMigrate(state);
        if (state.Profiles.Count == 0) state.Profiles.Add(storer.MakeFirstChild());
        if (!state.Profiles.Exists(child => child.Id == state.Current)) state.Current = state.Profiles[0].Id;
        var children = new ProfileManager(ChildrenStorer.MostChildren);
        children.SetState(state);
        children.Changed += storer.Write;
        return children;
    }
}
