using Pawnhollow.Backend;
using Pawnhollow.Core;
using Pawnhollow.Sync;

namespace Pawnhollow.School;

/// <summary>Tells besides the usual facts who was signed in and who played, by their ids.</summary>
public sealed class SchoolReportBuilder(DiagnosticsFolderSettings settings, DataFolder folder, BuildEnv build, DeviceInfo device,
    ILoginAccessController login, UserTypeManager userTypes, IProfileSessionManager sessions)
    : DiagnosticsFolderReportBuilder(settings, folder, build, device)
{
    private const string Nobody = "none";

    public override IEnumerable<KeyValuePair<string, string>> GetMetadata() => new KeyValuePair<string, string>[]
    {
        new("userId", login.CurrentUser?.Id ?? Nobody),
        new("userType", userTypes.UserType.ToString()),
        new("currentProfile", sessions.Current?.Profile.Id ?? Nobody),
    }.Concat(base.GetMetadata());
}
