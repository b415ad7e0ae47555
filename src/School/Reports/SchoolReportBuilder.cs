/*
 * Puts the user id, user type and profile id in front of the metadata of the base builder, with
 * "none" for a missing id.
 */
using Pawnhollow.Backend;
using Pawnhollow.Core;
using Pawnhollow.Sync;

namespace Pawnhollow.School;

/// <summary>Adds the ids of the signed-in user and of the current profile to problem reports.</summary>
public sealed class SchoolReportBuilder(DiagnosticsFolderSettings settings, DataFolder folder, BuildEnv build, DeviceInfo device,
    ILoginAccessController login, UserTypeManager userTypes, IProfileSessionManager sessions)
    : DiagnosticsFolderReportBuilder(settings, folder, build, device)
{
    private const string None = "none";

    /// <summary>
    /// Login and session are read at each call, so a report describes the moment it is built. The
    /// user type is written even if nobody is signed in.
    /// </summary>
    public override IEnumerable<KeyValuePair<string, string>> GetMetadata() => new KeyValuePair<string, string>[]
    {
        new("userId", login.CurrentUser?.Id ?? None),
        new("userType", userTypes.UserType.ToString()),
        new("currentProfile", sessions.Current?.Profile.Id ?? None),
    }.Concat(base.GetMetadata());
}
