namespace Pawnhollow.Core;

/// <summary>
/// Binds the analytics service, or one that only writes to the log if the key or the address is missing. Needs the storage of the app.
/// </summary>
public sealed class AnalyticsInstaller(AmplitudeWebSettings settings) : Installer<IAnalytics>
{
    protected override void InstallBindings(Container container)
    {
        if (!settings.CanSend)
        {
            container.Bind<DebugLogAnalytics>().As<IAnalytics>();
            return;
        }
        container.Get<StoredTypes>().Add<UnsentEvents>();
        container.Bind(settings);
        if (!container.Has<WebRequests>()) container.Bind<WebRequests>();
        container.Bind<AmplitudeWebUnsentEventStorer>();
        container.Bind<AmplitudeWebService>();
        container.Bind<AmplitudeWebAnalytics>().As<IAnalytics>();
    }
}
