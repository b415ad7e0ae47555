/*
 * Binds a settings line that logs the click and shows the learning path sheet for the chosen
 * child.
 */
namespace Pawnhollow.Family;

/// <summary>Adds the learning path to a child's settings, which are for adults.</summary>
public sealed class LearningPathInstaller : Installer
{
    protected override void InstallBindings(Container container) =>
        container.Bind(new SettingsLine("trophy", "learning-path", child =>
        {
            LearningPathValuePropositionView.LogEvent(container.Get<IAnalytics>(), "Click Learning Path Button");
            return container.Get<Screens>().Show(new LearningPathValuePropositionView(child!));
        })
        {
            // Evaluated on each call, not at binding: the line is offered only if the app switch
            // can open the game that the sheet leads to.
            IsAboutChild = true,
            IsOffered = () => container.Get<AppSwitch>().CanOpen(container.Get<Catalogue>().Get<LaunchpadAppItem>(LearningPathValuePropositionView.KidsApp)),
        });
}
