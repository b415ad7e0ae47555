namespace Pawnhollow.Family;

/// <summary>Tells which account and which child plays, by their ids and never by their names. What is only tried is counted apart.</summary>
public sealed class FamilyAnalytics(IAnalytics analytics, LoginStore store, IProfileManager children, BackendSettings backend,
    TestSettings tests, ServiceAddresses addresses, AmplitudeWebSettings? sending = null) : IStartable, IDisposable
{
    public void Start()
    {
        // A tester may be in another world than the one to which the settings file leads.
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

    /// <summary>Once a family has signed out, nothing more is counted as its own.</summary>
    private void TellAccount(string id) => analytics.SetUserId(StoredLogin.IsDefaultUserId(id) ? "" : id);
}
