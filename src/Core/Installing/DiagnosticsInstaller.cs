namespace Pawnhollow.Core;

/// <summary>Binds what sends reports. A report builder that is bound already is kept.</summary>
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
