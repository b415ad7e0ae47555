namespace Pawnhollow.Core;

/// <summary>Binds the sender of problem reports. Keeps a report builder and folder settings that are already bound.</summary>
public sealed class DiagnosticsInstaller(DiagnosticsReporterSettings settings) : Installer<IDiagnosticsReporter>
{
    protected override void InstallBindings(Container container)
    {
        if (!container.Has<WebRequests>()) container.Bind<WebRequests>();
        if (!container.Has<DiagnosticsFolderSettings>()) container.Bind(new DiagnosticsFolderSettings());
        if (!container.Has<IDiagnosticReportBuilder>()) container.Bind<DiagnosticsFolderReportBuilder>().As<IDiagnosticReportBuilder>();
        container.Bind<DiagnosticsReporter>().As<IDiagnosticsReporter>().With(settings);
    }
}
