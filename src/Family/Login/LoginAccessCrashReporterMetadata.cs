namespace Pawnhollow.Family;

/// <summary>Adds the id of the signed-in account to crash reports.</summary>
public sealed class LoginAccessCrashReporterMetadata(CrashReportMetadata metadata, FamilyLoginAccessController login) : IStartable
{
    public void Start()
    {
        login.CurrentUserChanged += SetUser;
        SetUser(login.CurrentUser);
    }

    private void SetUser(IUserInfo? user) => metadata.Set("userid", user?.Id ?? "");
}
