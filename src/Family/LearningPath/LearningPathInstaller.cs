namespace Pawnhollow.Family;

/// <summary>Adds the way to the learning path to what a grown-up can do for a child.</summary>
public sealed class LearningPathInstaller : Installer
{
    protected override void InstallBindings(Container container) =>
        container.Bind(new SettingsLine("trophy", "learning-path", child =>
        {
            LearningPathValuePropositionView.Tell(container.Get<IAnalytics>(), "Click Learning Path Button");
            return container.Get<Screens>().Show(new LearningPathValuePropositionView(child!));
        })
        {
            IsAboutChild = true,
            IsOffered = () => container.Get<AppSwitch>().CanOpen(container.Get<Catalogue>().Get<LaunchpadAppItem>(LearningPathValuePropositionView.KidsApp)),
        });
}
