/*
 * Assembles the services of the school version in the container that SchoolProduct.Install passes
 * in. It registers the stored types, removes four services of the game alone, and binds the
 * school's own, running the installers for login, cloud and diagnostics on the way. Some steps
 * read the container while it is being filled, so what is already bound there decides values and
 * choices, and the order of the lines matters.
 */
using Pawnhollow.Backend;
using Pawnhollow.Core;
using Pawnhollow.Localisation;
using Pawnhollow.Scenes;
using Pawnhollow.Sync;

namespace Pawnhollow.School;

/// <summary>
/// Binds the services of the school version and replaces those of the game alone: login, the pupils of the signed-in user, and cloud sync.
/// </summary>
public sealed class SchoolInstaller : Installer<UserPlaySessionManager>
{
    protected override void InstallBindings(Container container)
    {
        container.Get<StoredTypes>().Add<ProfileSettings>().Add<ProfileGroupMetadata>().Add<SchoolName>().Add<GroupInfo>()
            .Add<AppVersionState>().Add<AppUpdateNotifierState>();
        // Each of these four interfaces gets its school implementation further down; an interface
        // unbound here without a new binding would leave its users without a service.
        container.Unbind<IProfileManager>();
        container.Unbind<IProfileSessionManager>();
        container.Unbind<IProfileLanguage>();
        container.Unbind<IAppContextServiceLayer>();
        // Created here because the capacity is a plain number from SchoolSettings, which must
        // therefore be bound before this installer runs.
        container.Bind<IProfileManager>().From(new ProfileManager(container.Get<SchoolSettings>().ProfileCapacity));
        container.Bind<ProfileManagerStorer>();
        container.Bind<PupilImport>();
        container.Bind<ClassJoiner>();
        container.Bind<NextPlayMode>();
        container.Bind<ProfileSessionCommandManager>().As<IProfileSessionManager>();
        container.Bind<PlaySessionTimeout>();
        container.Bind<UserPlaySessionManager>();
        container.Bind<SchoolServiceLayer>().As<IAppContextServiceLayer>();
        // Settings that were bound earlier win; the defaults only fill the gap.
        if (!container.Has<MainMenuSettings>()) container.Bind(new MainMenuSettings());
        new LoginInstaller().Install(container);
        container.Bind<SchoolLanguage>().As<IProfileLanguage>();
        container.Bind<ProfileUserService>().As<IProfileService>();
        container.Bind<LoginToken>();
        container.Bind<SchoolCloud>().As<IChildrenCloud>();
        new CloudInstaller().Install(container);
        container.Bind<SyncRetrier>();
        // The stub needs settings with Stub set to true. Missing settings don't match the pattern
        // either, so they lead to the real service.
        if (container.Find<AppReleaseServiceSettings>() is { Stub: true }) container.Bind<AppReleaseServiceStub>().As<IAppReleaseService>();
        else container.Bind<AppReleaseService>().As<IAppReleaseService>();
        container.Bind<AppVersionManager>();
        container.Bind<SchoolAnalytics>();
        container.Bind<CrashReportMetadata>();
        container.Bind<CrashReportMetadataUpdater>();
        container.Bind(new LegalInformation(Path.Combine(AppContext.BaseDirectory, "licences")));
        container.Bind<SchoolReportBuilder>().As<IDiagnosticReportBuilder>();
        new DiagnosticsInstaller(new DiagnosticsReporterSettings(container.Get<ServiceAddresses>().Diagnostics)).Install(container);
        // Title, SentTitle and FailureTitle share one text key, so a change to that text shows in
        // all three places.
        container.Bind<ProblemReport>().With(new ProblemReportTexts
        {
            Title = "Pebblecap.DiagnosticsReporter.ButtonTitle",
            Question = "Pebblecap.DiagnosticsReporter.PopupTitle",
            Yes = "Pebblecap.Yes",
            No = "Pebblecap.No",
            Ok = "Pebblecap.Ok",
            Sent = "Pebblecap.DiagnosticsReporter.Confirm",
            SentTitle = "Pebblecap.DiagnosticsReporter.ButtonTitle",
            FailureTitle = "Pebblecap.DiagnosticsReporter.ButtonTitle",
            NoConnection = "Pebblecap.Dialog.NoConnection.Message",
            Failure = "Pebblecap.Dialog.SomethingWrong.Message",
        });
        // The same list is the default of SchoolSettings.AnalyticsScenes, so a scene added to it
        // also gets its loading logged.
        container.RunWithoutProfile(SchoolProduct.Scenes);
    }
}
