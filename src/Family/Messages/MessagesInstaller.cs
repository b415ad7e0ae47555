/*
 * Registers the services that send data, and sets up diagnostics according to whether there is an
 * address for them. BackendSettings and ServiceAddresses must be available in the container
 * beforehand, since they are read during the installation.
 */
namespace Pawnhollow.Family;

/// <summary>Binds the services that send data: milestones, play time, problem reports and feedback from parents.</summary>
public sealed class MessagesInstaller : Installer<IFeedbackMessageSender>
{
    protected override void InstallBindings(Container container)
    {
        container.Bind<TivoroEventManager>().AsAll();
        container.Bind<GameTimeTracker>();
        container.Bind<FeedbackMessageSender>().As<IFeedbackMessageSender>();
        container.Bind<FeedbackOutbox>();
        container.Bind<RateAppManager>();
        container.Bind<CrashReportMetadata>();
        container.Bind<LoginAccessCrashReporterMetadata>();
        container.Bind<FamilyReportBuilder>().As<IDiagnosticReportBuilder>();
        // An empty address stands for both cases, offline and not configured, so the check below
        // needs to look at nothing else.
        var address = container.Get<BackendSettings>().IsOffline ? "" : container.Get<ServiceAddresses>().Diagnostics;
        new DiagnosticsInstaller(new DiagnosticsReporterSettings(address)).Install(container);
        // The settings page gets its line for sending a report only if there is somewhere to send
        // it. ProblemReport is fetched when the line is used, which is why it can be bound further
        // down.
        if (address.Length > 0)
        {
            container.Bind(new SettingsLine("mail", "Report.Send", _ => container.Get<ProblemReport>().Send("Diagnostics sent from SettingsPage"))
            {
                Order = 40,
            });
        }
        container.Bind<FamilyTesters>();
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
