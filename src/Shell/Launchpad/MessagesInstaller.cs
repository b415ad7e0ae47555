namespace Pawnhollow.Shell;

/// <summary>Binds what the game tells the outside: milestones, play time, problems, and what parents write.</summary>
public sealed class MessagesInstaller : Installer<IFeedbackMessageSender>
{
    protected override void InstallBindings(Container container)
    {
        container.Bind<TivoroEventManager>().AsAll();
        container.Bind<GameTimeTracker>();
        container.Bind<FeedbackMessageSender>().As<IFeedbackMessageSender>();
        container.Bind<FamilyReportBuilder>().As<IDiagnosticReportBuilder>().With(new DiagnosticsFolderSettings());
        var isOffline = container.Get<BackendSettings>().IsOffline;
        new DiagnosticsInstaller(new DiagnosticsReporterSettings(isOffline ? "" : container.Get<ServiceAddresses>().Diagnostics)).Install(container);
        container.Bind<ProblemReport>().With(new ProblemReportTexts
        {
            Title = "send_diagnostics_title",
            Question = "send_diagnostics_message",
            Yes = "ok",
            No = "cancel",
            Ok = "ok",
            Sent = "send_diagnostics_success",
            FailureTitle = "generic_error_unexpected_title",
            NoConnection = "not_connected_to_internet",
            Failure = "generic_error_unexpected_message",
            HasDetails = true,
        });
    }
}
