using Pawnhollow.Scenes;

namespace Pawnhollow.Family;

/// <summary>Binds all that happens with the children of the family: who they are, who plays, and what is changed about them.</summary>
public sealed class ProfileSystemInstaller : Installer<ChildMaker>
{
    protected override void InstallBindings(Container container)
    {
        container.Bind<ChildErrands>();
        container.Bind<ProfileCare>();
        container.Bind<NewBeginning>();
        container.Bind<Newcomers>();
        container.Bind<StandIns>();
        container.Bind<Twins>();
        container.Bind<ChildMaker>();
        container.Bind<ExpectedChildren>();
        container.Bind<LonelyChildren>();
        container.Bind<ForgottenChildren>();
        container.Bind<AccountChange>();
        container.Bind<ChildQuestions>();
        container.Bind<LocalData>();
        container.Bind<QuickGameProfileMenuLauncher>();
        container.StandOutside(nameof(FamilySettings));
    }
}
