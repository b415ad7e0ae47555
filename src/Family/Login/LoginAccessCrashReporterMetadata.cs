namespace Pawnhollow.Family;

/// <summary>Lets failures be told with the account that was signed in, by its id.</summary>
public sealed class LoginAccessCrashReporterMetadata(CrashReportMetadata metadata, FamilyLoginAccessController login) : IStartable
{
    public void Start()
    {
        login.CurrentUserChanged += Tell;
        Tell(login.CurrentUser);
    }

    private void Tell(IUserInfo? user) => metadata.Set("userid", user?.Id ?? "");
}
