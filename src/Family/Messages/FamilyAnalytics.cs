namespace Pawnhollow.Family;

/// <summary>Reports the account and the active profile to analytics, by ID and never by name. Tests are counted separately.</summary>
public sealed class FamilyAnalytics(IAnalytics analytics, LoginStore store, IProfileManager children, BackendSettings backend,
    TestSettings tests, ServiceAddresses addresses, AmplitudeWebSettings? sending = null) : IStartable, IDisposable
{
    public void Start()
    {
        // Send test data also if a tester has selected another server environment than that of the settings file.
        if (sending is not null && (tests.UseTestAnalytics || backend.Name != addresses.Family.Environment))
            sending.ApiKey = backend.IsOffline ? "" : addresses.AnalyticsTestKey;
        TellChild(children.Current);
        children.Selected += TellChild;
        TellAccount(store.UserIdOrDefault);
        store.UserIdChanged += TellAccount;
    }

    public void Dispose()
    {
        children.Selected -= TellChild;
        store.UserIdChanged -= TellAccount;
    }

    private void TellChild(IProfile? child) => analytics.SetUserProperty("profile_id", child?.Id ?? "not_set");

    /// <summary>Clears the user ID after sign-out, so that later events don't count for that account.</summary>
    private void TellAccount(string id) => analytics.SetUserId(StoredLogin.IsDefaultUserId(id) ? "" : id);
}
