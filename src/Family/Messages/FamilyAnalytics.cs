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
        SetProfileId(children.Current);
        children.Selected += SetProfileId;
        children.Updated += SetProfileId;
        SetUserId(store.UserIdOrDefault);
        store.UserIdChanged += SetUserId;
    }

    public void Dispose()
    {
        children.Selected -= SetProfileId;
        children.Updated -= SetProfileId;
        store.UserIdChanged -= SetUserId;
    }

    private void SetProfileId(IProfile? changed) => analytics.SetUserProperty("profile_id", children.Current?.IdInAccount ?? "not_set");

    /// <summary>Clears the user ID after sign-out, so that later events don't count for that account.</summary>
    private void SetUserId(string id) => analytics.SetUserId(StoredLogin.IsDefaultUserId(id) ? "" : id);
}
