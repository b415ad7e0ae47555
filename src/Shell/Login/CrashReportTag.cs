namespace Pawnhollow.Shell;

/// <summary>Notes in the log whose account it is, so that those who read of a failure in a report can look into the same account.</summary>
public sealed class CrashReportTag(FamilyLoginAccessController login, Log log) : IStarted
{
    public void Started()
    {
        login.OnCurrentUserChanged += user => Note(user?.Id);
        Note(login.CurrentUser?.Id);
    }

    private void Note(string? id) => log.Info($"userid: {id ?? "none"}");
}
