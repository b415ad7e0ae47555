namespace Pawnhollow.Family;

/// <summary>Reports the account and the active profile to analytics, by ID and never by name. Tests are counted separately.</summary>
public sealed class FamilyAnalytics(IAnalytics analytics, FamilyLoginAccessController login, IProfileManager children, BackendSettings backend,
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
        SetUser(login.CurrentUser);
        login.CurrentUserChanged += SetUser;
    }

    public void Dispose()
    {
        children.Selected -= SetProfileId;
        children.Updated -= SetProfileId;
        login.CurrentUserChanged -= SetUser;
    }

    private void SetProfileId(IProfile? changed) => analytics.SetUserProperty("profile_id", children.Current?.IdInAccount ?? "not_set");

    /// <summary>Clears the user ID after sign-out, so that later events don't count for that account.</summary>
    private void SetUser(IUserInfo? user) => analytics.SetUserId(user?.Id ?? "");
}
