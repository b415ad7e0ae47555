namespace Pawnhollow.Shell;

/// <summary>Binds what the game tells the outside: milestones, play time, and what parents write.</summary>
public sealed class MessagesInstaller : Installer<IFeedbackMessageSender>
{
    protected override void InstallBindings(Container container)
    {
        container.Bind<TivoroEventManager>().AsAll();
        container.Bind<GameTimeTracker>();
        container.Bind<FeedbackMessageSender>().As<IFeedbackMessageSender>();
    }
}
