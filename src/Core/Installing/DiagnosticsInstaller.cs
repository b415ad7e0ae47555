namespace Pawnhollow.Core;

/// <summary>Binds the sender of problem reports. Keeps a report builder that is already bound.</summary>
public sealed class DiagnosticsInstaller(DiagnosticsReporterSettings settings, DiagnosticsFolderSettings? folder = null)
    : Installer<IDiagnosticsReporter>
{
    protected override void InstallBindings(Container container)
    {
        if (!container.Has<WebRequests>()) container.Bind<WebRequests>();
        if (!container.Has<IDiagnosticReportBuilder>())
            container.Bind<DiagnosticsFolderReportBuilder>().As<IDiagnosticReportBuilder>().With(folder ?? new DiagnosticsFolderSettings());
        container.Bind<DiagnosticsReporter>().As<IDiagnosticsReporter>().With(settings);
    }
}
