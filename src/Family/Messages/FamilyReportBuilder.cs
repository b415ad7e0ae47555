/*
 * Puts the signed-in user, the active profile and the server environment ahead of the metadata
 * that the base builder collects, with a substitute text where there is no user or profile.
 */
namespace Pawnhollow.Family;

/// <summary>Adds the account, the active profile and the server environment to a diagnostic report.</summary>
public sealed class FamilyReportBuilder(DiagnosticsFolderSettings settings, DataFolder folder, BuildEnv build, DeviceInfo device,
    LoginStore store, IProfileManager children, BackendSettings backend) : DiagnosticsFolderReportBuilder(settings, folder, build, device)
{
    private const string NoUser = "none";

    /// <summary>
    /// Reads the login and the profile anew at each call, so a report shows who is signed in at
    /// that moment. Without a user, both user entries are "none".
    /// </summary>
    public override IEnumerable<KeyValuePair<string, string>> GetMetadata() => new KeyValuePair<string, string>[]
    {
        new("userId", store.Data.UserData.User?.Uuid ?? NoUser),
        new("username", store.Data.UserData.User?.UserName ?? NoUser),
        new("profileId", children.Current?.IdInAccount ?? Profile.FallbackId),
        new("backendEnv", backend.Name),
    }.Concat(base.GetMetadata());
}
